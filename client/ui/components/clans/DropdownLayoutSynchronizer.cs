namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lifts the list of a drop-down above everything that its window shows, tooltips included.</summary>
public sealed class DropdownLayoutSynchronizer : Component
{
    [Authored("layer")]
    DepthLevels _sortingLayer = DepthLevels.Tooltip;

    protected override void Created()
    {
        if (Get<Canvas>() is { } canvas)
            canvas.SortingLayer = _sortingLayer.SortingLayer();
    }
}
