/*
 * Holds a colour as four floats and converts it from and to hexadecimal text. Parse, which the
 * type converter also receives, relies on TryParse, and ToString writes a form that TryParse reads
 * back. The arithmetic does not clamp, so channels can leave 0 to 1; only ToString limits them.
 */
namespace Korvo.Engine;

using System.ComponentModel;
using System.Globalization;

/// <summary>An RGBA colour with channels from 0 to 1, without premultiplied alpha.</summary>
[TypeConverter(typeof(Text))]
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    /// <summary>
    /// White rather than black, so that a Lerp from here to White changes only the alpha and shows
    /// no grey.
    /// </summary>
    public static readonly Color Clear = new(1, 1, 1, 0);

    public Color WithAlpha(float a) => this with { A = a };

    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Parse(string text) =>
        TryParse(text, out var color)
            ? color
            : throw new FormatException($"\"{text}\" is not a colour. Write RRGGBB or RRGGBBAA.");

    /// <summary>Parses "RRGGBB" or "RRGGBBAA", with or without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // Callers get White, not a transparent colour, when parsing fails.
        color = White;
        if (text.StartsWith("#"))
            text = text[1..];
        if (
            text.Length is not (6 or 8)
            || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits)
        )
            return false;

        bool hasAlpha = text.Length == 8;
        // Appends an opaque alpha, so that both forms share one layout: FF8000 becomes FF8000FF.
        if (!hasAlpha)
            bits = bits << 8 | 0xFF;
        color = new((bits >> 24) / 255f, (bits >> 16 & 0xFF) / 255f, (bits >> 8 & 0xFF) / 255f, (bits & 0xFF) / 255f);
        return true;
    }

    public override string ToString() => $"#{ToByte(R):X2}{ToByte(G):X2}{ToByte(B):X2}{ToByte(A):X2}";

    /// <summary>
    /// Clamping keeps the result within two hex digits: 0.5 gives 127.5, rounded to 128, or 80.
    /// </summary>
    static int ToByte(float channel) => (int)MathF.Round(Math.Clamp(channel, 0, 1) * 255);

    sealed class Text() : TextConverter<Color>(Parse);
}
