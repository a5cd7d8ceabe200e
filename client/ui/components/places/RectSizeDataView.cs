namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Gives a rectangle the size from the data.</summary>
[Unused]
public sealed class RectSizeDataView : AbstractDataView
{
    /// <summary>By default the rectangle of this object.</summary>
    RectTransform _transform;

    /// <summary>If true, a width or height of 0 in the data changes nothing.</summary>
    bool _ignoreZeroValue;

    protected override void SetOutput(object obj)
    {
        if (obj is not Vector2 size)
            return;
        _transform ??= Object.Rect;
        if (_ignoreZeroValue && size.X == 0)
            size.X = _transform.SizeDelta.X;
        if (_ignoreZeroValue && size.Y == 0)
            size.Y = _transform.SizeDelta.Y;
        _transform.SizeDelta = size;
    }
}
