namespace Korvo.Engine;

/// <summary>Gives its own rectangle the size that its content prefers.</summary>
public sealed class ContentFitter : Component, ILayoutController
{
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; }
    /// <summary>The content may be smaller, the rectangle not.</summary>
    public System.Numerics.Vector2 Least { get; set; }

    public void SetLayoutHorizontal() { if (Horizontal) Fit(0); }
    public void SetLayoutVertical() { if (Vertical) Fit(1); }

    void Fit(int axis)
    {
        var rect = Object.Rect;
        float wish = Math.Max(UiLayout.SizeOf(rect, axis).Preferred, axis == 0 ? Least.X : Least.Y);
        var size = rect.Size;
        rect.SetSize(axis == 0 ? size with { X = wish } : size with { Y = wish });
    }

    protected override void OnEnabled() => UiLayout.MarkForLayout(Object.Rect);
}
