/*
 * Presents the handle of a content pack's scene as an ISceneLoadInfo, forwarding its completion
 * and reading the scene from its result.
 */
namespace Korvo.SceneManagment;

using Korvo.Engine;

public sealed class ContentSceneLoadInfo : ISceneLoadInfo
{
    readonly ContentHandle<SceneLoad> _operation;

    public ContentSceneLoadInfo(ContentHandle<SceneLoad> operation)
    {
        _operation = operation;
        operation.Completed += _ => Complete?.Invoke();
    }

    public event Action Complete;

    public float Progress => _operation.Progress;

    [Unused]
    public object AsyncOperation => _operation;
    public Scene Scene => _operation.Result.Scene;

    [Unused]
    public void ActivateScene() => _operation.Result.Show();

    /// <summary>
    /// Drops the subscribers without releasing the handle; UnloadSceneAsync in ContentSceneLoader
    /// does that.
    /// </summary>
    public void Dispose() => Complete = null;
}
