namespace Korvo.Engine;

using System.Numerics;

/// <summary>Resizes its own rectangle to the preferred size of the content.</summary>
public sealed class ContentFitter : Component, ILayoutController
{
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; }

    /// <summary>The minimum size of the rectangle, even if the content is smaller.</summary>
    [Authored("least")]
    public Vector2 MinSize { get; set; }

    /// <summary>If true, the rectangle is at least as large as its parent.</summary>
    public bool FillsParent { get; set; }

    Vector2 EffectiveMinSize => FillsParent && Object.Rect.Parent is RectTransform parent ? parent.Size : MinSize;

    /// <summary>The minimum scale for content that is wider than <see cref="MinSize"/> or the parent.</summary>
    [Authored("shrinksTo")]
    public float MinScale { get; set; } = 1;

    public void SetLayoutHorizontal()
    {
        if (Horizontal)
            FitAxis(0);
    }

    public void SetLayoutVertical()
    {
        if (Vertical)
            FitAxis(1);
    }

    void FitAxis(int axis)
    {
        var rect = Object.Rect;
        float length = Math.Max(UiLayout.GetWantedSize(rect, axis).Preferred, EffectiveMinSize[axis]);
        var size = rect.Size;
        size[axis] = length;
        rect.SetSize(size);

        if (axis == 0 && MinScale < 1)
        {
            float scaleToFit = EffectiveMinSize.X / length;
            rect.LocalScale = new(Math.Clamp(scaleToFit, MinScale, 1));
        }
    }

    protected override void OnEnabled() => UiLayout.MarkForLayout(Object.Rect);
}
