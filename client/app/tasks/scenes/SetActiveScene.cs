/*
 * Passes the scene name to the scene manager and completes right after the call.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.SceneManagment;

[Unused]
public sealed class SetActiveScene(SceneManager sceneManager, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _sceneName;

    public override string[] TaskParameters => [_sceneName];

    /// <summary>
    /// Must be called before Start, or the name is null.
    /// </summary>
    public SetActiveScene Init(string sceneName)
    {
        _sceneName = sceneName;
        return this;
    }

    public override void Start()
    {
        base.Start();
        sceneManager.SetActiveScene(_sceneName);
        TaskComplete();
    }
}
