namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Sets the depth of a canvas that does not belong to a window: one of the levels for windows, or a few steps in front
/// of or behind it.
/// </summary>
public sealed class FixedDepth : Component
{
    [Authored]
    DepthLevels _depth;

    /// <summary>How many steps the canvas is in front of its level; negative if it is behind.</summary>
    [Authored("steps")]
    int _stepsInFront;

    protected override void Created()
    {
        var canvas = GetComponent<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = _depth.SortingLayer();
        canvas.Order = _stepsInFront;
    }
}
