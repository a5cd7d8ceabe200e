/*
 * Makes a canvas a link in a chain of ILayerSorting components. It subscribes to a parent, takes
 * over the parent's layer, adds its own steps to the parent's order and then tells its own
 * subscribers, so a change travels down through nested canvases. Created leaves a canvas without
 * OverrideSorting alone, and such a canvas follows no parent.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Keeps a canvas that has its own sorting on the layer of its window, some steps in front of it.</summary>
[Unused]
public sealed class CanvasLayerSynchronizer : Component, ILayerSorting
{
    [Authored("offset")]
    int _orderOffset;
    Canvas _canvas;
    int _originalSortingOrder;
    int _currentSortingLayer;
    int _currentSortingOrder;
    ILayerSorting _parentSortingComponent;
    bool _isSynced;
    Action<ILayerSorting> _onUpdateSorting;

    public bool IsSynced => _isSynced;
    public int SortingLayerId => _currentSortingLayer;
    public int SortingOrderInLayer => _currentSortingOrder;

    public void SubscribeOnLayerChange(Action<ILayerSorting> action) => _onUpdateSorting += action;

    public void UnsubscribeOnLayerChange(Action<ILayerSorting> action) => _onUpdateSorting -= action;

    public string GetObjectName() => Name;

    protected override void Created()
    {
        _canvas = GetComponent<Canvas>();
        if (_canvas is not { OverrideSorting: true })
            return;

        // Must be read before the first sync, because SyncLayer overwrites the canvas's order.
        _originalSortingOrder = _canvas.Order;
        // Follows another component on the same object, or else the nearest one above.
        _parentSortingComponent =
            Object.Components.OfType<ILayerSorting>().FirstOrDefault(owner => owner != this)
            ?? Transform.Parent?.Object.GetComponentInParent<ILayerSorting>();
        _parentSortingComponent?.SubscribeOnLayerChange(SyncLayer);
        // A parent that is already synced may not report again soon, so its values are taken now.
        if (_parentSortingComponent is { IsSynced: true })
            SyncLayer(_parentSortingComponent);
    }

    protected override void Destroyed() => _parentSortingComponent?.UnsubscribeOnLayerChange(SyncLayer);

    public void SyncLayer(ILayerSorting parentSortingComponent)
    {
        _currentSortingLayer = parentSortingComponent.SortingLayerId;
        _canvas.SortingLayer = _currentSortingLayer;
        // Starts from the saved order, so repeated calls do not add up: an original order of 2, an
        // offset of 3 and a parent order of 100 give 105 each time.
        _currentSortingOrder = _originalSortingOrder + _orderOffset + parentSortingComponent.SortingOrderInLayer;
        _canvas.Order = _currentSortingOrder;
        _isSynced = true;
        // Comes last, because subscribers read the layer and order from this object.
        _onUpdateSorting?.Invoke(this);
    }
}
