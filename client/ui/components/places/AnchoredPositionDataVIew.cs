namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Moves a rectangle to the position from the data. Without a value, it stays where it is.</summary>
public sealed class AnchoredPositionDataVIew : AbstractDataView
{
    [Authored("moves")]
    RectTransform rectTransform;

    protected override void SetOutput(object obj)
    {
        if (obj is Vector2 position)
            rectTransform.AnchoredPosition = position;
    }
}
