/*
 * Passes the scene name to the scene manager and completes right after the call, without checking
 * the result.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.SceneManagment;

/// <summary>Unloads a scene if it is loaded.</summary>
[Unused]
public sealed class CloseSceneTask(SceneManager sceneManager, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _sceneName;

    public override string[] TaskParameters => [_sceneName];

    /// <summary>
    /// Must be called before Start, or the name is null.
    /// </summary>
    public CloseSceneTask Init(string sceneName)
    {
        _sceneName = sceneName;
        return this;
    }

    public override void Start()
    {
        base.Start();
        sceneManager.UnloadScene(_sceneName);
        TaskComplete();
    }
}
