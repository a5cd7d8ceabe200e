namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.SceneManagment;

/// <summary>Activates all scenes that were loaded without activation.</summary>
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
