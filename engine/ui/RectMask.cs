namespace Korvo.Engine;

/// <summary>Cuts off what lies below its object and outside its rectangle, for the eye and for the pointer.</summary>
public sealed class RectMask : Component
{
    Margins _padding;

    /// <summary>Drawn inwards from the rectangle's edges; negative values let more be seen.</summary>
    public Margins Padding
    {
        get => _padding;
        set
        {
            _padding = value;
            if (Object != null)
                Transform.MarkAppearance();
        }
    }

    /// <summary>The next mask further up, which cuts as well.</summary>
    public RectMask Outer => IgnoresOuter ? null : Transform.Parent?.Object.GetUp<RectMask>();

    /// <summary>The masks further up do not cut what this one shows: for what unfolds out of a list.</summary>
    public bool IgnoresOuter { get; set; }

    public Rect Clip
    {
        get
        {
            var r = Object.Rect.Rect;
            return new(
                r.X + _padding.Left,
                r.Y + _padding.Bottom,
                r.Width - _padding.Left - _padding.Right,
                r.Height - _padding.Bottom - _padding.Top
            );
        }
    }

    protected override void OnEnabled() => Mark();

    protected override void OnDisabled() => Mark();

    void Mark()
    {
        Canvas.MarkOrder(null);
        Transform.MarkAppearance();
    }
}
