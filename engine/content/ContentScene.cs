namespace Korvo.Engine;

/// <summary>A scene whose objects come from the template at an address.</summary>
sealed class ContentScene : ISceneContent
{
    readonly ContentAsset _asset;
    Template _template;

    public ContentScene(ContentAsset asset)
    {
        _asset = asset;
        asset.Hold(
            (template, error) =>
            {
                _template = (Template)template;
                Exception = error;
                Arrived?.Invoke();
            }
        );
    }

    /// <summary>The scene could be built now, or never.</summary>
    public event Action Arrived;

    public Exception Exception { get; private set; }
    public string Error => Exception?.Message;
    public float Progress => _template != null ? 1 : 0.9f * _asset.Transfer.Percent;

    public ContentTransfer Transfer() => _asset.Transfer;

    public void Build(Scene scene) => _template.BuildScene();

    public void Dispose()
    {
        _template = null; // Whoever remembers the load must not keep what the scene was made from.
        _asset.LetGo();
    }
}
