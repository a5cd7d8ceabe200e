namespace Korvo.PlatformEventService;

using System.Globalization;
using System.Numerics;
using Korvo.Engine;

/// <summary>How large a part of an event's banner is, and where it stands.</summary>
public sealed record RectContainer(Vector2 Size, Vector2 Position);

/// <summary>Reads the places in a banner's manifest, such as "x:12.5;y:-40". What cannot be read counts as 0.</summary>
public static class RectLayoutHelper
{
    public static Vector2 ParseVector2(string text)
    {
        Vector2 place = default;
        foreach (string piece in (text ?? "").Split(';'))
            if (piece.StartsWith("x:", StringComparison.OrdinalIgnoreCase))
                place.X = Number(piece[2..]);
            else if (piece.StartsWith("y:", StringComparison.OrdinalIgnoreCase))
                place.Y = Number(piece[2..]);
        return place;
    }

    [Unused]
    public static Vector2 GetVector2(string text) => ParseVector2(text);

    public static RectContainer GetRectContainer(string position, string size, float sizeFactor) =>
        new(ParseVector2(size) * sizeFactor, ParseVector2(position));

    static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : 0;
}

/// <summary>Reads the colours in a banner's manifest: AARRGGBB. Anything else is white.</summary>
public static class ColorParser
{
    public static Color GetColorFromARGB(string text) =>
        text?.Length == 8 && Color.TryParse(text[2..] + text[..2], out var color) ? color : Color.White;
}
