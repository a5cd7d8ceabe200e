namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Puts a rectangle where the data say.</summary>
public sealed class Vector2DataView : AbstractDataView
{
    /// <summary>The own one unless another is named.</summary>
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
