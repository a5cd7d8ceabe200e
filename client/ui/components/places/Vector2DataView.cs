namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Moves a rectangle to the position from the data.</summary>
public sealed class Vector2DataView : AbstractDataView
{
    /// <summary>By default the rectangle of this object.</summary>
    RectTransform _rectTransform;

    protected override void SetOutput(object obj)
    {
        if (obj is Vector2 position)
        {
            _rectTransform ??= Object.Rect;
            _rectTransform.AnchoredPosition = position;
        }
    }
}
