/*
 * Binds a rarity to a FlagModelLoader and reports its progress through two events. The loader
 * raises its start event when it requests a new flag, and calls Place once that flag is there.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;

/// <summary>Shows the 3D flag of a rarity in a window.</summary>
public sealed class FlagModelDataView : AbstractDataView
{
    const float WindowScale = 500;

    readonly FlagModelLoader _flags;

    [Authored]
    Transform _flagPlaceholder;

    [Unused]
    bool _useSortingLayer;

    [Unused]
    int _sortingOrderInLayer;
    SpecialReactiveProperty<UISettings> _uiSettings;

    public FlagModelDataView()
    {
        _flags = new(Place);
        // The lambda looks up the subscribers when loading starts, so those added after
        // construction are reached too.
        _flags.OnLoadingStarted += () => OnLoadingStarted?.Invoke();
    }

    public event Action OnLoadingStarted;
    public event Action OnModelLoaded;

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> uiSettings) => _uiSettings = uiSettings;

    protected override void SetOutput(object obj)
    {
        if (obj is Rarity rarity && _uiSettings != null)
            _flags.Show(rarity, _uiSettings.Value, _flagPlaceholder);
    }

    void Place(SceneObject flag)
    {
        flag.Transform.LocalScale = new(WindowScale);
        flag.SetLayerRecursively(LayerNames.Ui);
        if (_useSortingLayer)
            ModelSorting.Apply(flag, this, _sortingOrderInLayer);
        // Raised last, so that listeners find the flag already scaled, layered and sorted.
        OnModelLoaded?.Invoke();
    }

    /// <summary>
    /// The loader also forgets its address, so the same rarity can be loaded again.
    /// </summary>
    public void DestroyModel() => _flags.DestroyModel();

    protected override void Destroyed()
    {
        DestroyModel();
        base.Destroyed();
    }
}
