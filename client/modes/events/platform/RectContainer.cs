namespace Korvo.PlatformEventService;

using System.Globalization;
using System.Numerics;
using Korvo.Engine;

/// <summary>The size and position of a part of a banner.</summary>
public sealed record RectContainer(Vector2 Size, Vector2 Position);

/// <summary>Parses positions and sizes in a banner's manifest, such as "x:12.5;y:-40". Invalid ones become 0.</summary>
public static class RectLayoutHelper
{
    /// <param name="text">For example "x:12.5;y:-40".</param>
    public static Vector2 ParseVector2(string text)
    {
        Vector2 vector = default;
        foreach (string piece in (text ?? "").Split(';'))
        {
            if (piece.StartsWith("x:", StringComparison.OrdinalIgnoreCase))
                vector.X = ParseNumber(piece[2..]);
            else if (piece.StartsWith("y:", StringComparison.OrdinalIgnoreCase))
                vector.Y = ParseNumber(piece[2..]);
        }
        return vector;
    }

    [Unused]
    public static Vector2 GetVector2(string text) => ParseVector2(text);

    public static RectContainer GetRectContainer(string position, string size, float sizeFactor) =>
        new(ParseVector2(size) * sizeFactor, ParseVector2(position));

    static float ParseNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : 0;
}

/// <summary>Parses the colours in a banner's manifest, in the format AARRGGBB. Invalid ones become white.</summary>
public static class ColorParser
{
    public static Color GetColorFromARGB(string text) =>
        text?.Length == 8 && Color.TryParse(text[2..] + text[..2], out var color) ? color : Color.White;
}
