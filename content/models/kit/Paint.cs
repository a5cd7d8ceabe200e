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
    public static readonly Paint Grass = Hex(0x84B454);
    public static readonly Paint GrassDark = Hex(0x5A9C4A);
    public static readonly Paint GrassSun = Hex(0xA9C95E);
    public static readonly Paint Leaf = Hex(0x5DAA4B);
    public static readonly Paint Pine = Hex(0x3C8A62);
    public static readonly Paint Autumn = Hex(0xF0A03C);
    public static readonly Paint Blossom = Hex(0xF7A6B8);
    public static readonly Paint Path = Hex(0xD6A873);
    public static readonly Paint Cobble = Hex(0xD9CBB8);
    public static readonly Paint Earth = Hex(0xA06C48);
    public static readonly Paint Water = Hex(0x3FB2CC);
    public static readonly Paint Foam = Hex(0xD9F5EE);

    // building
    public static readonly Paint Plaster = Hex(0xFBE8C8);
    public static readonly Paint Timber = Hex(0x8A5230);
    public static readonly Paint TimberDark = Hex(0x5E3826);
    public static readonly Paint Plank = Hex(0xC08850);
    public static readonly Paint Thatch = Hex(0xD2A052);
    public static readonly Paint Stone = Hex(0xB4ACB4);
    public static readonly Paint StoneDark = Hex(0x7F768A);
    public static readonly Paint StoneWarm = Hex(0xD8C8B0);
    public static readonly Paint Brick = Hex(0xB4685A);

    // accents: one for each trade, for its roof, its banner and its people
    public static readonly Paint Red = Hex(0xCE4C42);
    public static readonly Paint Teal = Hex(0x2C9C9C);
    public static readonly Paint Violet = Hex(0x8A5CC0);
    public static readonly Paint Blue = Hex(0x3C78C8);
    public static readonly Paint Ochre = Hex(0xEFAE3A);
    public static readonly Paint Green = Hex(0x4F9E4A);
    public static readonly Paint Wine = Hex(0x7A2E48);
    public static readonly Paint Night = Hex(0x4A4270);

    // metals, cloth, light
    public static readonly Paint White = Hex(0xFFFFFF);
    public static readonly Paint Gold = Hex(0xFFC845);
    public static readonly Paint Steel = Hex(0xB2BFD0);
    public static readonly Paint Iron = Hex(0x6C7488);
    public static readonly Paint Leather = Hex(0xA8693C);
    public static readonly Paint Linen = Hex(0xF4E4C4);
    public static readonly Paint Ink = Hex(0x33263C);
    public static readonly Paint Bone = Hex(0xF3E7CC);
    public static readonly Paint Fire = Hex(0xFF8A2A).Glow(0.9f);
    public static readonly Paint Ember = Hex(0xFFD060).Glow(1);
    public static readonly Paint Lamp = Hex(0xFFD684).Glow(0.85f);
    public static readonly Paint Potion = Hex(0x7CF09A);

    // cells of the arena: reachable, attacked, acting now
    public static readonly Paint Reach = Hex(0x4FB8FF);
    public static readonly Paint Danger = Hex(0xFF5A48);
    public static readonly Paint Turn = Hex(0xFFD24A);

    // people and monsters
    public static readonly Paint Skin1 = Hex(0xFFD0A8);
    public static readonly Paint Skin2 = Hex(0xE0A074);
    public static readonly Paint Skin3 = Hex(0x9C6242);
    public static readonly Paint Goblin = Hex(0x8FBF6A);
    public static readonly Paint Demon = Hex(0xE2543C);
    public static readonly Paint Ginger = Hex(0xE86A32);
    public static readonly Paint Rust = Hex(0xC8482C);

    /// <summary>
    /// The brightness of surfaces that take their colour from the material. It leaves room for both darker and brighter
    /// shades.
    /// </summary>
    const byte TintBase = 160;

    public static Paint Hex(uint rgb) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>Creates the paint of a surface that the material colours at run time.</summary>
    public static Paint Tinted(int tint) => new(TintBase, TintBase, TintBase, 255, (byte)tint);

    /// <summary>
    /// Multiplies the brightness. As painters do, it also shifts darker shades towards violet and brighter ones towards
    /// yellow.
    /// </summary>
    public Paint Shade(float k)
    {
        float cool = k < 1 ? (1 - k) * 0.35f : 0;
        float warm = k > 1 ? (k - 1) * 0.3f : 0;
        return this with { R = Byte(R * k * (1 + warm)), G = Byte(G * k), B = Byte(B * k * (1 + cool - warm)) };
    }

    public Paint Mix(Paint other, float share)
    {
        float Between(float a, float b) => a + (b - a) * share;
        return new(
            Byte(Between(R, other.R)),
            Byte(Between(G, other.G)),
            Byte(Between(B, other.B)),
            Byte(Between(Matte, other.Matte)),
            share < 0.5f ? Tint : other.Tint
        );
    }

    public Paint Glow(float strength) => this with { Matte = Byte(255 * (1 - strength)) };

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
        Paint? Named(string group) => typeof(Paint).GetField(match.Groups[group].Value)?.GetValue(null) as Paint?;
        float Number(string group, float otherwise) =>
            match.Groups[group].Success
                ? float.Parse(match.Groups[group].Value, CultureInfo.InvariantCulture)
                : otherwise;
        if (Named("name") is not { } first || (match.Groups["other"].Success ? Named("other") : first) is not { } other)
            return null;
        var paint = first.Mix(other, Number("share", 0.5f)).Shade(Number("shade", 1));
        return match.Groups["shines"].Success ? paint.Glow(0.6f) : paint;
    }

    static byte Byte(float v) => (byte)Math.Clamp(v, 0, 255);
}
