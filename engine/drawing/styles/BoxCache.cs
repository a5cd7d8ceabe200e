namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Caches images of boxes that take long to draw. Boxes with blur or with several faded layers cost more than
/// everything else together, and many of them look the same, such as the slots of a list. Pointed boxes are cached
/// because their path would be built again each time.
/// </summary>
internal static class BoxCache
{
    /// <summary>
    /// Boxes up to this size are rendered by the CPU. On the graphics card, each kind of blur needs its own shader,
    /// which takes longer to compile than the CPU needs for the box.
    /// </summary>
    const int MaxCpuPixels = 120_000;

    /// <summary>
    /// For large boxes, because these are only drawn smaller for the short time while their window opens.
    /// </summary>
    static readonly SKSamplingOptions SamplingWithoutMipmaps = new(SKFilterMode.Linear);

    readonly record struct Key(ComputedStyle Style, int Width, int Height, float Scale, GRContext Gpu);

    static readonly ImageCache<Key> Images = new(windowSizedImages: 5);

    public static void Draw(in PaintContext context, ComputedStyle style, SKPaint paint)
    {
        var box = context.Box;
        float scale = context.Scale;
        int margin = (int)MathF.Ceiling(style.GetOutset(Math.Min(box.Width, box.Height)) * scale);
        int width = ImagePainter.ToPixels(box.Width, scale) + 2 * margin;
        int height = ImagePainter.ToPixels(box.Height, scale) + 2 * margin;
        var key = new Key(style, width, height, scale, context.Gpu);
        var image = Images.Find(key) ?? Images.Add(key, RenderBox(key, box, margin));

        var place = SKRect.Create(box.Left - margin / scale, box.Top - margin / scale, width / scale, height / scale);
        bool isLarge = image.IsTextureBacked; // Only large boxes are rendered on the graphics card.
        ImagePainter.Draw(context.Canvas, image, place, scale, paint, isLarge ? SamplingWithoutMipmaps : null);
    }

    static SKImage RenderBox(Key key, SKRect box, int margin)
    {
        var info = new SKImageInfo(key.Width, key.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        bool isLarge = key.Width * key.Height > MaxCpuPixels; // For other boxes, the CPU is faster.
        using var surface =
            isLarge && key.Gpu != null ? SKSurface.Create(key.Gpu, budgeted: true, info) : SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Translate(margin, margin);
        surface.Canvas.Scale(key.Scale);
        surface.Canvas.Translate(-box.Left, -box.Top);
        BoxPainter.Draw(surface.Canvas, box, key.Style, key.Scale);
        return surface.Snapshot();
    }

    /// <summary>Removes the images of a graphics context. Must be called before the context is disposed.</summary>
    public static void Clear(GRContext gpu) => Images.Remove(key => key.Gpu == gpu);
}
