namespace Korvo.Engine;

using System.Numerics;

/// <summary>Clips everything below its object to its rectangle. Pointer events outside are ignored too.</summary>
public sealed class RectMask : Component
{
    Margins _padding;

    /// <summary>Moves the edges of the visible area inwards; negative values move them outwards.</summary>
    public Margins Padding
    {
        get => _padding;
        set
        {
            _padding = value;
            if (Object != null)
                Transform.MarkGraphicsChanged();
        }
    }

    /// <summary>The next mask above this one, which also clips the contents, or null.</summary>
    public RectMask Outer => InheritedState.GetAbove(Object).Mask;

    public Rect Clip
    {
        get
        {
            var r = Object.Rect.LocalRect;
            return new(
                r.X + _padding.Left,
                r.Y + _padding.Bottom,
                r.Width - _padding.Left - _padding.Right,
                r.Height - _padding.Bottom - _padding.Top
            );
        }
    }

    /// <summary>
    /// Whether the area of this mask contains a point, given in pixels of the window. <see cref="Outer"/> can clip it too.
    /// </summary>
    internal bool Contains(Vector2 screenPoint) =>
        Object.Rect.TryGetLocalPoint(screenPoint, out var point) && Clip.Contains(point);

    protected override void OnEnabled() => MarkChanged();

    protected override void OnDisabled() => MarkChanged();

    void MarkChanged()
    {
        Canvas.MarkTreeChanged(); // The objects below it find their masks again.
        Transform.MarkGraphicsChanged();
    }
}
