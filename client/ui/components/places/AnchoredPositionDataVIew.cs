namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Puts a rectangle where the data say; without a value it stays.</summary>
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
