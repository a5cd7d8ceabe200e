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
    /// Boxes up to this size are rendered by the CPU. On the graphics card, each kind of blur needs its own shader, and
    /// compiling that takes longer.
    /// </summary>
    const int MostPixelsByHand = 120_000;

    /// <summary>
    /// Without mipmaps. A large box is only drawn smaller while its window opens, which is too short to generate them.
    /// </summary>
    static readonly SKSamplingOptions Plain = new(SKFilterMode.Linear);

    readonly record struct Key(Look Look, int Width, int Height, float Scale, GRContext Gpu);

    static readonly PictureCache<Key> Kept = new(keptWindows: 5);

    public static void Draw(in PaintContext to, Look look, SKPaint paint)
    {
        float scale = to.Scale;
        int margin = (int)MathF.Ceiling(look.Outset(Math.Min(to.Box.Width, to.Box.Height)) * scale);
        int width = BoxPainter.PixelsOf(to.Box.Width, scale) + 2 * margin;
        int height = BoxPainter.PixelsOf(to.Box.Height, scale) + 2 * margin;
        var key = new Key(look, width, height, scale, to.Gpu);
        var image = Kept.Find(key) ?? Kept.Add(key, Paint(key, to.Box, margin));
        var place = SKRect.Create(
            to.Box.Left - margin / scale,
            to.Box.Top - margin / scale,
            width / scale,
            height / scale
        );
        BoxPainter.DrawImage(to.Canvas, image, place, scale, paint, image.IsTextureBacked ? Plain : null);
    }

    static SKImage Paint(Key key, SKRect box, int margin)
    {
        var info = new SKImageInfo(key.Width, key.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface =
            key.Gpu == null || key.Width * key.Height <= MostPixelsByHand
                ? SKSurface.Create(info)
                : SKSurface.Create(key.Gpu, true, info);
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Translate(margin, margin);
        surface.Canvas.Scale(key.Scale);
        surface.Canvas.Translate(-box.Left, -box.Top);
        BoxPainter.Draw(surface.Canvas, box, key.Look, key.Scale);
        return surface.Snapshot();
    }

    /// <summary>Removes the images of a graphics context. Must be called before the context is disposed.</summary>
    public static void Clear(GRContext gpu) => Kept.Drop(key => key.Gpu == gpu);
}
