namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Gives a rectangle the size that the data say.</summary>
[Unused]
public sealed class RectSizeDataView : AbstractDataView
{
    /// <summary>The own one unless another is named.</summary>
    RectTransform _transform;

    /// <summary>A side given as 0 stays as it is.</summary>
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
