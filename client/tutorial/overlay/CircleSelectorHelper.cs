namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>Resizes a round highlight together with the object that it surrounds.</summary>
public sealed class CircleSelectorHelper : Component
{
    [Authored("parent")]
    RectTransform _parent;

    [Authored]
    bool _updateX;

    [Authored]
    bool _updateY;

    /// <summary>How little the highlight follows the parent's size: 0 for completely, 1 for not at all.</summary>
    [Unused]
    float _offsetMod;
    Vector2 _rectInitialSize;
    Vector2 _parentInitialSize;
    Vector2 _parentSize;

    protected override void Created()
    {
        _rectInitialSize = Object.Rect.Size;
        _parentSize = _parent.Size;
        _parentInitialSize = _parentSize;
    }

    protected override void Frame()
    {
        if (Vector2.DistanceSquared(_parent.Size, _parentSize) < 1e-10f)
            return;
        _parentSize = _parent.Size;

        var scale = _parentSize / _parentInitialSize;
        if (_offsetMod > 0) // The highlight follows the parent's size only in part.
            scale = Vector2.Lerp(scale, Vector2.One, _offsetMod);

        var size = Object.Rect.Size;
        if (_updateX)
            size.X = _rectInitialSize.X * scale.X;
        if (_updateY)
            size.Y = _rectInitialSize.Y * scale.Y;
        Object.Rect.SetSize(size);
    }
}
