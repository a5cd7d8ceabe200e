namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The image of a marker, and whether the marker is active.</summary>
[Unused]
public sealed class ExampleMarkerData
{
    public bool IsMarkerActive;
    public Image MarkerImage;
}
