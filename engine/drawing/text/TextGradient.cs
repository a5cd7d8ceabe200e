namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Four colours, one for each corner of a line of text.</summary>
public sealed class TextGradient(SKColor topLeft, SKColor topRight, SKColor bottomLeft, SKColor bottomRight)
{
    SKImage _corners;

    public TextGradient(SKColor top, SKColor bottom) : this(top, top, bottom, bottom) { }

    /// <summary>Four pixels, drawn so large that their centres lie in the corners: smooth scaling does the rest.</summary>
    internal SKShader Over(SKRect box)
    {
        _corners ??= MakeCorners();
        var place = SKMatrix.CreateScaleTranslation(box.Width, box.Height, box.Left - box.Width / 2, box.Top - box.Height / 2);
        return _corners.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear), place);
    }

    SKImage MakeCorners()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(2, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        bitmap.SetPixel(0, 0, topLeft);
        bitmap.SetPixel(1, 0, topRight);
        bitmap.SetPixel(0, 1, bottomLeft);
        bitmap.SetPixel(1, 1, bottomRight);
        return SKImage.FromBitmap(bitmap);
    }
}
