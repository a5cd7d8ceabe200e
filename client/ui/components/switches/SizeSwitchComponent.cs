/*
 * Gives a rectangle one of two sizes, and with _applyAnchorPos also the matching position, and
 * then notifies the optional tracker.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Switches a rectangle between two sizes and, optionally, two positions.</summary>
[Unused]
public sealed class SizeSwitchComponent : Component
{
    RectTransform _targetTransform;
    Vector2 _positiveSize;
    Vector2 _negativeSize;
    bool _applyAnchorPos;
    Vector2 _positiveAnchorPos;
    Vector2 _negativeAnchorPos;

    [Optional]
    LayoutChangeTracker _changeTracker;

    public void SetPositiveSize() => Set(_positiveSize, _positiveAnchorPos);

    public void SetNegativeSize() => Set(_negativeSize, _negativeAnchorPos);

    void Set(Vector2 size, Vector2 position)
    {
        _targetTransform.SizeDelta = size;
        if (_applyAnchorPos)
            _targetTransform.AnchoredPosition = position;
        // Comes after both assignments, so that a tracker reading the rectangle finds the new size
        // and position.
        _changeTracker.OrNull()?.OnLayoutChange();
    }
}
