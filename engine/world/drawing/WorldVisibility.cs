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

    float _lastAlpha;
    int _lastOverlayCount;

    public bool HidesWorld { get; private set; }

    /// <summary>The visible model views, which must be kept up to date.</summary>
    public List<ModelView> Views { get; } = [];

    public void Update()
    {
        Views.Clear();
        var window = Rect.FromMinMax(
            UiSpace.ToWorld(Vector2.One).AsVector2(),
            UiSpace.ToWorld(new(Device.Width - 1, Device.Height - 1)).AsVector2()
        );
        var order = Canvas.GraphicsInDrawOrder;
        var maxAlpha = 0f;
        var overlayCount = 0;
        for (int i = order.Count - 1; i >= 0; i--)
        {
            var graphic = order[i];
            float alpha = graphic.Inherited.Alpha * graphic.RenderAlpha * graphic.Color.A;
            if (graphic is ModelView view && alpha > 0 && (maxAlpha < 1 || !view.HasPicture) && IsVisible(view, window))
                Views.Add(view);
            else if (
                graphic is Image { Opacity: >= MinOverlayOpacity, Inherited.Mask: null } overlay
                && Covers(overlay, window)
            )
            {
                maxAlpha = Math.Max(maxAlpha, Math.Min(1, alpha * overlay.Opacity / MinOverlayOpacity));
                overlayCount++;
            }
        }
        // The world stops as soon as an overlay starts to fade in, so that the window that opens gets more time.
        HidesWorld = maxAlpha >= 1 || maxAlpha > _lastAlpha || overlayCount > _lastOverlayCount;
        _lastAlpha = maxAlpha;
        _lastOverlayCount = overlayCount;
    }

    static bool Covers(Graphic graphic, Rect window)
    {
        var bounds = graphic.Object.Rect.GetBoundsIn(null);
        return bounds.Contains(window.Min) && bounds.Contains(window.Max);
    }

    static bool IsVisible(Graphic graphic, Rect window)
    {
        var rect = graphic.Object.Rect;
        for (var mask = graphic.Inherited.Mask; mask != null; mask = mask.Outer)
            if (mask.Enabled && !rect.GetBoundsIn(mask.Transform).Overlaps(mask.Clip))
                return false;
        return rect.GetBoundsIn(null) is { IsEmpty: false } bounds && bounds.Overlaps(window);
    }
}
