namespace Korvo.Engine;

using SkiaSharp;

/// <summary>A gradient for each line of text, with a colour in each corner.</summary>
public sealed class TextGradient(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight)
{
    readonly SkiaShaderCache _shaders = new();
    SKImage _corners;

    public TextGradient(Color top, Color bottom)
        : this(top, top, bottom, bottom) { }

    /// <summary>
    /// Enlarges an image of four pixels so that their centres are in the corners of the box. Linear filtering creates
    /// the gradient between them.
    /// </summary>
    internal SKShader GetShader(SKRect box)
    {
        if (_shaders.Find(box) is { } cached)
            return cached;

        _corners ??= CreateCornerImage();
        var place = SKMatrix.CreateScaleTranslation(
            box.Width,
            box.Height,
            box.Left - box.Width / 2,
            box.Top - box.Height / 2
        );
        var sampling = new SKSamplingOptions(SKFilterMode.Linear);
        var shader = _corners.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, sampling, place);
        return _shaders.Add(box, shader);
    }

    SKImage CreateCornerImage()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(2, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        bitmap.SetPixel(0, 0, topLeft.ToSkia());
        bitmap.SetPixel(1, 0, topRight.ToSkia());
        bitmap.SetPixel(0, 1, bottomLeft.ToSkia());
        bitmap.SetPixel(1, 1, bottomRight.ToSkia());
        return SKImage.FromBitmap(bitmap);
    }
}
