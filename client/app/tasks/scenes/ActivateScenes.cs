namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.SceneManagment;

/// <summary>Lets all scenes appear that were loaded to wait.</summary>
[Unused]
public sealed class ActivateScenes(SceneManager sceneManager, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        sceneManager.ActivateAllWaitingScenes();
        TaskComplete();
    }
}
