namespace Korvo.Engine;

using System.Numerics;
using SkiaSharp;

/// <summary>
/// A rectangle that is painted by its style, such as a window, a button, a slot or a speech bubble. An image in it is
/// clipped to its shape.
/// </summary>
public sealed class Box : Image
{
    Vector2? _target;

    /// <summary>The point that the tail of a speech bubble points at, in the box's own space.</summary>
    public Vector2? Target
    {
        get => _target;
        set => SetField(ref _target, value);
    }

    private protected override SKPoint GetTailTip(SKRect box) =>
        _target is { } t ? new(t.X, -t.Y) : base.GetTailTip(box);

    protected internal override float Outset
    {
        get
        {
            if (_target is not { } t)
                return base.Outset;

            var r = Object.Rect.LocalRect;
            float beyond = Math.Max(Math.Max(r.Left - t.X, t.X - r.Right), Math.Max(r.Bottom - t.Y, t.Y - r.Top));
            return base.Outset + Math.Max(0, beyond);
        }
    }
}
