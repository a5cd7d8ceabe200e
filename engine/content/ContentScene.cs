namespace Korvo.Engine;

/// <summary>The content of a scene that is built from a template.</summary>
sealed class ContentScene : ISceneContent
{
    readonly ContentAsset _asset;
    Template _template;

    public ContentScene(ContentAsset asset)
    {
        _asset = asset;
        // The callback never runs before this constructor has returned, so LoadingEnded can still get handlers.
        asset.Acquire(
            (template, error) =>
            {
                _template = (Template)template;
                Exception = error;
                LoadingEnded?.Invoke();
            }
        );
    }

    /// <summary>Raised when the scene can be built, or when loading has failed.</summary>
    public event Action LoadingEnded;

    public Exception Exception { get; private set; }
    public string Error => Exception?.Message;
    public float Progress => _template != null ? 1 : 0.9f * _asset.Transfer.Percent;

    public ContentTransfer GetTransfer() => _asset.Transfer;

    public void Build(Scene scene) => _template.BuildScene();

    public void Dispose()
    {
        _template = null; // Otherwise, a reference to the SceneLoad would keep the template in memory.
        _asset.Release();
    }
}
