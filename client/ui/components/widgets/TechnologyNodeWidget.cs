namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A technology in the technology tree, with the points where lines end and start.</summary>
public sealed class TechnologyNodeWidget : Component
{
    [Authored]
    public RectTransform InputPoint;

    [Authored]
    public RectTransform OtputPoint;
}
