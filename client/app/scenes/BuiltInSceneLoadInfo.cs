/*
 * Presents a built-in SceneLoad as an ISceneLoadInfo by reading its state directly and forwarding
 * its completion.
 */
namespace Korvo.SceneManagment;

using Korvo.Engine;

[Unused]
public sealed class BuiltInSceneLoadInfo : ISceneLoadInfo
{
    readonly SceneLoad _operation;

    public BuiltInSceneLoadInfo(SceneLoad operation)
    {
        _operation = operation;
        operation.Completed += _ => Complete?.Invoke();
    }

    public event Action Complete;

    public float Progress => _operation.Progress;
    /// <summary>
    /// Must remain the SceneLoad itself, because BuiltInSceneLoader casts it back to unload the
    /// scene.
    /// </summary>
    public object AsyncOperation => _operation;
    public Scene Scene => _operation.Scene;

    /// <summary>Does nothing, because a built-in scene becomes active when it is loaded.</summary>
    public void ActivateScene() { }

    /// <summary>
    /// Only drops the subscribers; the load itself goes on.
    /// </summary>
    public void Dispose() => Complete = null;
}
