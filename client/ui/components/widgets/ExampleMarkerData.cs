namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A marker's picture, and whether it is on.</summary>
[Unused]
public sealed class ExampleMarkerData
{
    public bool IsMarkerActive;
    public Image MarkerImage;
}
