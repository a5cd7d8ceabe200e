namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Draws the list of a drop-down in front of the whole window, including tooltips.</summary>
public sealed class DropdownLayoutSynchronizer : Component
{
    [Authored("layer")]
    DepthLevels _sortingLayer = DepthLevels.Tooltip;

    protected override void Created()
    {
        if (GetComponent<Canvas>() is { } canvas)
            canvas.SortingLayer = _sortingLayer.SortingLayer();
    }
}
