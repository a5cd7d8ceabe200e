/*
 * Saves the sorting orders of the renderers below its object, and puts them on top of the order of
 * the nearest ILayerSorting above whenever that one reports a change. Unless
 * _dontHandleEnableStatus is set, it also turns its object on and off with the window's
 * ShowStarted and HideStarted events. Created makes these links and Destroyed removes them.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Draws an effect at the depth of its window, and shows and hides it together with the window.</summary>
[Unused]
public sealed class FxLayerSynchronizer : Component
{
    [Authored("stays")]
    bool _dontHandleEnableStatus;
    List<SortingData> _originalSortingData;
    ILayerSorting _parentSortingComponent;
    BaseWindow _baseWindow;

    protected override void Created()
    {
        // Has to come before the first sync, which overwrites the orders read here.
        _originalSortingData =
        [
            .. Object
                .GetComponentsInChildren<Renderer>()
                .Select(renderer => new SortingData(renderer, renderer.SortingOrder)),
        ];
        _parentSortingComponent = Object.GetComponentInParent<ILayerSorting>();
        _parentSortingComponent?.SubscribeOnLayerChange(OnLayerChanged);
        if (_parentSortingComponent is { IsSynced: true })
            OnLayerChanged(_parentSortingComponent);

        // With the flag set, _baseWindow stays null, and so Destroyed skips the window events too.
        if (!_dontHandleEnableStatus)
            _baseWindow = Object.GetComponentInParent<BaseWindow>();
        if (_baseWindow is null)
            return;
        _baseWindow.ShowStarted += Show;
        _baseWindow.HideStarted += Hide;
    }

    protected override void Destroyed()
    {
        _parentSortingComponent?.UnsubscribeOnLayerChange(OnLayerChanged);
        if (_baseWindow is null)
            return;
        _baseWindow.ShowStarted -= Show;
        _baseWindow.HideStarted -= Hide;
    }

    /// <summary>
    /// The event is an ordinary delegate, so it still reaches this component after Hide has
    /// deactivated the object.
    /// </summary>
    void Show() => Object.SetActive(true);

    void Hide() => Object.SetActive(false);

    void OnLayerChanged(ILayerSorting owner) =>
        UpdateSortingOrder(_originalSortingData, owner.SortingLayerId, owner.SortingOrderInLayer);

    public static void UpdateSortingOrder(
        List<SortingData> originalSortingData,
        string layerName,
        int baseSortingOrder
    ) => UpdateSortingOrder(originalSortingData, LayerNames.GetSortingLayer(layerName), baseSortingOrder);

    public static void UpdateSortingOrder(List<SortingData> originalSortingData, int layerId, int baseSortingOrder)
    {
        foreach (var (renderer, order) in originalSortingData)
        {
            renderer.SortingLayer = layerId;
            // Adding the saved order keeps the renderers in the same order among themselves, and
            // repeated calls do not add up: saved orders 0 and 2 on a base of 50 become 50 and 52.
            renderer.SortingOrder = baseSortingOrder + order;
        }
    }
}

/// <summary>A renderer of an effect, and its sorting order in the template.</summary>
public sealed record SortingData(Renderer Renderer, int InitialSortingOrder);
