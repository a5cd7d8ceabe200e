namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Puts a canvas that belongs to no window at one of the windows' depths, or a few steps before or behind it.
/// </summary>
public sealed class FixedDepth : Component
{
    [Authored]
    DepthLevels _depth;

    [Authored]
    int _steps;

    protected override void Created()
    {
        var canvas = Get<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = _depth.SortingLayer();
        canvas.Order = _steps;
    }
}
