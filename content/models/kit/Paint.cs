namespace Korvo.ContentBuilder.Models;

using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

/// <summary>
/// A colour of the game's palette. All models use these colours. Variants are made with <see cref="Shade"/> and
/// <see cref="Mix"/> and not from new numbers, so that all pictures match.
/// </summary>
/// <param name="Matte">255 for an ordinary lit surface, 0 for one that glows.</param>
/// <param name="Tint">The number of the material's colour that multiplies this one, from 1; 0 for none.</param>
public readonly record struct Paint(byte R, byte G, byte B, byte Matte = 255, byte Tint = 0)
{
    // nature
    public static readonly Paint Grass = FromHex(0x84B454);
    public static readonly Paint GrassDark = FromHex(0x5A9C4A);
    public static readonly Paint GrassSun = FromHex(0xA9C95E);
    public static readonly Paint Leaf = FromHex(0x5DAA4B);
    public static readonly Paint Pine = FromHex(0x3C8A62);
    public static readonly Paint Autumn = FromHex(0xF0A03C);
    public static readonly Paint Blossom = FromHex(0xF7A6B8);
    public static readonly Paint Path = FromHex(0xD6A873);
    public static readonly Paint Cobble = FromHex(0xD9CBB8);
    public static readonly Paint Earth = FromHex(0xA06C48);
    public static readonly Paint Water = FromHex(0x3FB2CC);
    public static readonly Paint Foam = FromHex(0xD9F5EE);

    // building
    public static readonly Paint Plaster = FromHex(0xFBE8C8);
    public static readonly Paint Timber = FromHex(0x8A5230);
    public static readonly Paint TimberDark = FromHex(0x5E3826);
    public static readonly Paint Plank = FromHex(0xC08850);
    public static readonly Paint Thatch = FromHex(0xD2A052);
    public static readonly Paint Stone = FromHex(0xB4ACB4);
    public static readonly Paint StoneDark = FromHex(0x7F768A);
    public static readonly Paint StoneWarm = FromHex(0xD8C8B0);
    public static readonly Paint Brick = FromHex(0xB4685A);

    // accents: one for each trade, for its roof, its banner and its people
    public static readonly Paint Red = FromHex(0xCE4C42);
    public static readonly Paint Teal = FromHex(0x2C9C9C);
    public static readonly Paint Violet = FromHex(0x8A5CC0);
    public static readonly Paint Blue = FromHex(0x3C78C8);
    public static readonly Paint Ochre = FromHex(0xEFAE3A);
    public static readonly Paint Green = FromHex(0x4F9E4A);
    public static readonly Paint Wine = FromHex(0x7A2E48);
    public static readonly Paint Night = FromHex(0x4A4270);

    // metals, cloth, light
    public static readonly Paint White = FromHex(0xFFFFFF);
    public static readonly Paint Gold = FromHex(0xFFC845);
    public static readonly Paint Steel = FromHex(0xB2BFD0);
    public static readonly Paint Iron = FromHex(0x6C7488);
    public static readonly Paint Leather = FromHex(0xA8693C);
    public static readonly Paint Linen = FromHex(0xF4E4C4);
    public static readonly Paint Ink = FromHex(0x33263C);
    public static readonly Paint Bone = FromHex(0xF3E7CC);
    public static readonly Paint Fire = FromHex(0xFF8A2A).Glow(0.9f);
    public static readonly Paint Ember = FromHex(0xFFD060).Glow(1);
    public static readonly Paint Lamp = FromHex(0xFFD684).Glow(0.85f);
    public static readonly Paint Potion = FromHex(0x7CF09A);

    // cells of the arena: reachable, attacked, acting now
    public static readonly Paint Reach = FromHex(0x4FB8FF);
    public static readonly Paint Danger = FromHex(0xFF5A48);
    public static readonly Paint Turn = FromHex(0xFFD24A);

    // people and monsters
    public static readonly Paint Skin1 = FromHex(0xFFD0A8);
    public static readonly Paint Skin2 = FromHex(0xE0A074);
    public static readonly Paint Skin3 = FromHex(0x9C6242);
    public static readonly Paint Goblin = FromHex(0x8FBF6A);
    public static readonly Paint Demon = FromHex(0xE2543C);
    public static readonly Paint Ginger = FromHex(0xE86A32);
    public static readonly Paint Rust = FromHex(0xC8482C);

    /// <summary>
    /// The brightness of surfaces that take their colour from the material. It leaves room for both darker and brighter
    /// shades.
    /// </summary>
    const byte TintBase = 160;

    public static Paint FromHex(uint rgb) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>Creates the paint of a surface that the material colours at run time.</summary>
    public static Paint CreateTinted(int tint) => new(TintBase, TintBase, TintBase, 255, (byte)tint);

    /// <summary>
    /// Multiplies the brightness. As painters do, it also shifts darker shades towards violet and brighter ones towards
    /// yellow.
    /// </summary>
    public Paint Shade(float factor)
    {
        float cool = factor < 1 ? (1 - factor) * 0.35f : 0;
        float warm = factor > 1 ? (factor - 1) * 0.3f : 0;
        return this with
        {
            R = ToByte(R * factor * (1 + warm)),
            G = ToByte(G * factor),
            B = ToByte(B * factor * (1 + cool - warm)),
        };
    }

    public Paint Mix(Paint other, float amount)
    {
        float Interpolate(float a, float b) => a + (b - a) * amount;
        return new(
            ToByte(Interpolate(R, other.R)),
            ToByte(Interpolate(G, other.G)),
            ToByte(Interpolate(B, other.B)),
            ToByte(Interpolate(Matte, other.Matte)),
            amount < 0.5f ? Tint : other.Tint
        );
    }

    public Paint Glow(float strength) => this with { Matte = ToByte(255 * (1 - strength)) };

    public Vector3 ToVector() => new Vector3(R, G, B) / 255;

    public override string ToString() => $"#{R:X2}{G:X2}{B:X2}";

    /// <summary>
    /// Parses texts like "Red" or "Red+Ink:0.3*0.8!": a colour of the palette, mixed with another, shaded, and glowing.
    /// Returns null for other texts.
    /// </summary>
    public static Paint? Parse(string text)
    {
        var match = Regex.Match(
            text,
            @"^(?<name>\w+)(\+(?<other>\w+)(:(?<share>\d*\.?\d+))?)?(\*(?<shade>\d*\.?\d+))?(?<shines>!)?$"
        );
        Paint? FindPaint(string group) => typeof(Paint).GetField(match.Groups[group].Value)?.GetValue(null) as Paint?;
        float ParseNumber(string group, float defaultValue) =>
            match.Groups[group].Success
                ? float.Parse(match.Groups[group].Value, CultureInfo.InvariantCulture)
                : defaultValue;
        if (
            FindPaint("name") is not { } first
            || (match.Groups["other"].Success ? FindPaint("other") : first) is not { } other
        )
            return null;
        var paint = first.Mix(other, ParseNumber("share", 0.5f)).Shade(ParseNumber("shade", 1));
        return match.Groups["shines"].Success ? paint.Glow(0.6f) : paint;
    }

    static byte ToByte(float v) => (byte)Math.Clamp(v, 0, 255);
}
