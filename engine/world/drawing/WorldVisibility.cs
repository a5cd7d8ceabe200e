namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Finds out how much of the world the interface leaves visible. Behind a graphic that covers or dims the whole window,
/// nothing needs to be updated.
/// </summary>
sealed class WorldVisibility
{
    /// <summary>An overlay that is more transparent than this does not hide the world.</summary>
    const float MinOverlayOpacity = 0.5f;

    /// <summary>How much the overlays of the last frame hid the world, from 0 to 1.</summary>
    float _lastCoverage;
    int _lastOverlayCount;

    public bool HidesWorld { get; private set; }

    /// <summary>The visible model views, which must be kept up to date.</summary>
    public List<ModelView> Views { get; } = [];

    public void Update()
    {
        Views.Clear();
        // Without the outermost pixels, because a rectangle does not contain its own right and upper edges.
        var window = Rect.FromMinMax(
            UiSpace.ToWorld(Vector2.One).AsVector2(),
            UiSpace.ToWorld(new(Device.Width - 1, Device.Height - 1)).AsVector2()
        );
        var order = Canvas.GraphicsInDrawOrder;
        float coverage = 0;
        int overlayCount = 0;
        for (int i = order.Count - 1; i >= 0; i--)
        {
            var graphic = order[i];
            float alpha = graphic.Inherited.Alpha * graphic.RenderAlpha * graphic.Color.A;
            // Behind an overlay, a model view is only drawn if it has no picture yet.
            bool isCovered = coverage >= 1;
            if (
                graphic is ModelView view
                && alpha > 0
                && (!isCovered || !view.HasTargetTexture)
                && IsVisible(view, window)
            )
                Views.Add(view);
            else if (
                graphic is Image { Opacity: >= MinOverlayOpacity, Inherited.Mask: null } overlay
                && Covers(overlay, window)
            )
            {
                float opacity = alpha * overlay.Opacity;
                coverage = Math.Max(coverage, Math.Min(1, opacity / MinOverlayOpacity));
                overlayCount++;
            }
        }
        // The world stops as soon as an overlay starts to fade in, so that the window that opens gets more time.
        bool isFadingIn = coverage > _lastCoverage || overlayCount > _lastOverlayCount;
        HidesWorld = coverage >= 1 || isFadingIn;
        _lastCoverage = coverage;
        _lastOverlayCount = overlayCount;
    }

    static bool Covers(Graphic graphic, Rect window)
    {
        var bounds = graphic.Object.Rect.GetBoundsIn(space: null);
        return bounds.Contains(window.Min) && bounds.Contains(window.Max);
    }

    static bool IsVisible(Graphic graphic, Rect window)
    {
        var rect = graphic.Object.Rect;
        for (var mask = graphic.Inherited.Mask; mask != null; mask = mask.Outer)
            if (mask.Enabled && !rect.GetBoundsIn(mask.Transform).Overlaps(mask.Clip))
                return false;
        var bounds = rect.GetBoundsIn(space: null);
        return !bounds.IsEmpty && bounds.Overlaps(window);
    }
}
