namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Draws images as sharp as possible.</summary>
internal static class ImagePainter
{
    static readonly SKSamplingOptions LinearSampling = new(SKFilterMode.Linear);

    /// <summary>Generates mipmaps of the image first, which takes longer than drawing it.</summary>
    public static readonly SKSamplingOptions MipmapSampling = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>An image that is scaled down further than this needs <see cref="MipmapSampling"/>.</summary>
    const float MaxShrinkWithoutMipmaps = 1.7f;

    /// <summary>
    /// How many pixels an image needs for this length, at least 1. A rounding error does not add a pixel.
    /// </summary>
    public static int ToPixels(float length, float scale) => Math.Max(1, (int)MathF.Ceiling(length * scale - 0.01f));

    /// <summary>
    /// Draws an image into a rectangle. If the image has exactly the right size, and the canvas is neither scaled nor
    /// tilted, the image is aligned to whole pixels, which keeps it sharp.
    /// </summary>
    /// <param name="scale">Pixels per unit.</param>
    public static void Draw(
        SKCanvas canvas,
        SKImage image,
        SKRect target,
        float scale,
        SKPaint paint,
        SKSamplingOptions? sampling = null
    )
    {
        if (image == null)
            return;

        // Unless the canvas is tilted, it only differs from this in scale and position.
        var matrix = canvas.TotalMatrix;
        var aligned = new SKMatrix
        {
            ScaleX = Math.Sign(matrix.ScaleX),
            SkewX = Math.Sign(matrix.SkewX),
            SkewY = Math.Sign(matrix.SkewY),
            ScaleY = Math.Sign(matrix.ScaleY),
            Persp2 = 1,
        };
        bool fits =
            Math.Abs(matrix.ScaleX - aligned.ScaleX * scale) < 0.001f
            && Math.Abs(matrix.SkewX - aligned.SkewX * scale) < 0.001f
            && Math.Abs(matrix.SkewY - aligned.SkewY * scale) < 0.001f
            && Math.Abs(matrix.ScaleY - aligned.ScaleY * scale) < 0.001f
            && image.Width == ToPixels(target.Width, scale)
            && image.Height == ToPixels(target.Height, scale);
        if (!fits)
        {
            bool isMuchLarger = image.Width / matrix.MapRadius(target.Width) > MaxShrinkWithoutMipmaps;
            canvas.DrawImage(image, target, sampling ?? (isMuchLarger ? MipmapSampling : LinearSampling), paint);
            return;
        }

        float x = aligned.ScaleX * target.Left + aligned.SkewX * target.Top;
        float y = aligned.SkewY * target.Left + aligned.ScaleY * target.Top;
        aligned.TransX = MathF.Round(matrix.TransX + x * scale);
        aligned.TransY = MathF.Round(matrix.TransY + y * scale);
        canvas.Save();
        canvas.SetMatrix(aligned);
        canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default, paint);
        canvas.Restore();
    }
}
