namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A technology in the technology tree, and the positions where its connecting lines start and end.</summary>
public sealed class TechnologyNodeWidget : Component
{
    [Authored]
    public RectTransform InputPoint;

    [Authored]
    public RectTransform OtputPoint;
}
