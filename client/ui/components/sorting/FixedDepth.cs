namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Puts a canvas that belongs to no window at one of the windows' depths.</summary>
public sealed class FixedDepth : Component
{
    DepthLevels _depth;

    protected override void Created()
    {
        var canvas = Get<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer) = (true, _depth.SortingLayer());
    }
}
