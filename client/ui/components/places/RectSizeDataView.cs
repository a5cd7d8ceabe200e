namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Gives a rectangle the size that the data say.</summary>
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
        var now = _transform.SizeDelta;
        _transform.SizeDelta = _ignoreZeroValue
            ? new(size.X == 0 ? now.X : size.X, size.Y == 0 ? now.Y : size.Y)
            : size;
    }
}
