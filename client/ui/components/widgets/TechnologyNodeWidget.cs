namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A technology in its tree: where lines end at it, and where they start.</summary>
public sealed class TechnologyNodeWidget : Component
{
    [Authored]
    public RectTransform InputPoint;

    [Authored]
    public RectTransform OtputPoint;
}
