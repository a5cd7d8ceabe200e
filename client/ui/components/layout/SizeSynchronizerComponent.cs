/*
 * Checks the watched rectangle in each frame and, separately for each enabled axis, resizes the
 * controlled one only when the watched size differs from the last one seen, so changed paddings or
 * limits wait for that.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Gives a rectangle the size of another one plus paddings, within limits.</summary>
[Unused]
public sealed class SizeSynchronizerComponent : Component
{
    [Authored("sizes")]
    RectTransform _controlledTransform;

    [Authored("like")]
    RectTransform _targetTransform;
    bool _controllXAxis;
    bool _controllYAxis;
    Vector2 _paddingsX;
    Vector2 _paddingsY;
    bool _useMinXSize;
    bool _useMaxXSize;
    bool _useMinYSize;
    bool _useMaxYSize;
    float _minXSize;
    float _maxXSize;
    float _minYSize;
    float _maxYSize;
    /// <summary>
    /// NaN equals no number, so the first check in SyncAxis finds a difference and the size is
    /// copied at once.
    /// </summary>
    float _lastXSize = float.NaN;
    float _lastYSize = float.NaN;

    protected override void Started() => Frame();

    protected override void Frame()
    {
        if (_controllXAxis)
            SyncAxis(
                axis: 0,
                ref _lastXSize,
                _paddingsX,
                _useMinXSize ? _minXSize : float.MinValue,
                _useMaxXSize ? _maxXSize : float.MaxValue
            );
        if (_controllYAxis)
            SyncAxis(
                axis: 1,
                ref _lastYSize,
                _paddingsY,
                _useMinYSize ? _minYSize : float.MinValue,
                _useMaxYSize ? _maxYSize : float.MaxValue
            );
    }

    void SyncAxis(int axis, ref float last, Vector2 paddings, float min, float max)
    {
        if (_targetTransform.Size[axis] == last)
            return;
        last = _targetTransform.Size[axis];
        var size = _controlledTransform.Size;
        // The maximum is applied last, so it wins over a larger minimum. A size of 100 with
        // paddings 8 and 4 and a maximum of 110 gives 110, not 112.
        size[axis] = Math.Min(Math.Max(last + paddings.X + paddings.Y, min), max);
        _controlledTransform.SetSize(size);
    }
}
