namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Converts colours and rectangles to those of Skia, where y points down.</summary>
internal static class SkiaConversion
{
    public static SKRect ToSkia(this Rect r) => new(r.Left, -r.Top, r.Right, -r.Bottom);

    public static SKColor ToSkia(this Color c, float alpha = 1) =>
        new(ToByte(c.R), ToByte(c.G), ToByte(c.B), ToByte(c.A * alpha));

    public static Color ToColor(this SKColor c) => new(c.Red / 255f, c.Green / 255f, c.Blue / 255f, c.Alpha / 255f);

    static byte ToByte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
