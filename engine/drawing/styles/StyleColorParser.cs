namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Parses the colours in a style: <c>#14182B</c>, <c>ink</c>, <c>ink/60%</c>, <c>mix(ink,white,35%)</c>. To mix more
/// than two colours, give the first mixture a name.
/// </summary>
/// <param name="ownColors">
/// The colours that a style defines itself. They take precedence over white, black and none, and these over the colours
/// of the sheet.
/// </param>
internal readonly struct StyleColorParser(StyleSheet sheet, Dictionary<string, string> ownColors, StyleLine line)
{
    public SKColor Parse(string text)
    {
        if (TryParse(text, out var color))
            return color;
        sheet.AddError(line, $"\"{text}\" is not a colour");
        return SKColors.Magenta;
    }

    /// <param name="depth">How many other colours contain or refer to this one. Each step adds one.</param>
    public bool TryParse(string text, out SKColor color, int depth = 0)
    {
        color = default;
        if (depth > 8)
            return false; // The colours refer to each other in a circle.

        int slash = text.LastIndexOf('/');
        bool isInsideMix = slash > 0 && text.IndexOf(')', slash) > 0;
        if (slash > 0 && !isInsideMix)
        {
            if (
                !TryParsePercentage(text[(slash + 1)..], out float alpha)
                || !TryParse(text[..slash], out color, depth + 1)
            )
                return false;
            color = color.WithAlpha((byte)MathF.Round(color.Alpha * alpha));
            return true;
        }

        if (text.StartsWith('#'))
            return Markup.TryParseHexColor(text, out color);

        if (text.StartsWith("mix(", StringComparison.Ordinal) && text.EndsWith(')'))
        {
            string[] parts = text[4..^1].Split(',');
            if (parts.Length != 3 || !TryParsePercentage(parts[2], out float amount))
                return false;
            if (!TryParse(parts[0], out var a, depth + 1) || !TryParse(parts[1], out var b, depth + 1))
                return false;
            color = Mix(a, b, amount);
            return true;
        }

        if (ownColors != null && ownColors.TryGetValue(text, out string value))
            return TryParse(value, out color, depth + 1);

        switch (text)
        {
            case "white":
                color = SKColors.White;
                return true;
            case "black":
                color = SKColors.Black;
                return true;
            case "none":
                color = SKColors.Transparent;
                return true;
            default:
                return sheet.TryGetColor(text, out color, depth + 1);
        }
    }

    /// <summary>Parses a number from "0%" to "100%" into one from 0 to 1.</summary>
    static bool TryParsePercentage(string text, out float fraction)
    {
        bool isLength = Length.TryParse(text, out var length);
        fraction = length.Value;
        return isLength && length.IsFraction && fraction is >= 0 and <= 1;
    }

    /// <summary>Mixes the red, green and blue of two colours. The result is as opaque as the first one.</summary>
    static SKColor Mix(SKColor a, SKColor b, float t)
    {
        return new(Part(a.Red, b.Red), Part(a.Green, b.Green), Part(a.Blue, b.Blue), a.Alpha);
        byte Part(byte from, byte to) => (byte)(from + (to - from) * t);
    }
}
