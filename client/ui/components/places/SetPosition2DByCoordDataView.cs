namespace Korvo.UI;

using System.Numerics;

/// <summary>Moves its object to the coordinates from the data, such as those of a mission on the map.</summary>
[Unused]
public sealed class SetPosition2DByCoordDataView : AbstractDataView
{
    protected override void SetOutput(object obj)
    {
        if (obj is Vector2 coord)
            Object.Rect.AnchoredPosition = coord;
    }
}
