/*
 * Converts the rarity effect of a model part to comma-separated text and back. Parse reads the
 * values by position and the ToString overload with a builder writes them, so a change to the
 * order or number of values must be made in both and in ValueCount. The written text starts with
 * "rarity:", which must be cut off before the rest goes to Parse.
 */
namespace Korvo.Game.Player;

using System.Globalization;
using System.Text;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>The visual effect for the rarity of a model part, and its conversion from and to text.</summary>
public sealed class RarityInfo
{
    /// <summary>
    /// 1 rarity, 4 rim values, 2 for tiling, 2 for offset, 4 for each of the two colours and 1
    /// texture make 18.
    /// </summary>
    const int ValueCount = 18;

    public Rarity Rarity;
    public RaritySetData RaritySetData = new();

    /// <param name="sourceString">The text after "rarity:".</param>
    /// <exception cref="FormatException">The text has too few values, or one is not a number.</exception>
    public static RarityInfo Parse(string sourceString)
    {
        string[] pieces = sourceString.Split(',');
        // Text from ToString ends with a comma and so splits into 19 pieces, the last one empty.
        // That is why extra pieces are accepted and ignored.
        if (pieces.Length < ValueCount)
            throw new FormatException($"A rarity needs {ValueCount} values.");

        int index = 0;
        return new()
        {
            Rarity = (Rarity)int.Parse(pieces[index], CultureInfo.InvariantCulture),
            RaritySetData = new()
            {
                RimSize = ParseNext(),
                RimBlend = ParseNext(),
                RimScale = ParseNext(),
                RimPower = ParseNext(),
                TextureTiling = new(ParseNext(), ParseNext()),
                TextureOffset = new(ParseNext(), ParseNext()),
                RareColorA = new(ParseNext(), ParseNext(), ParseNext(), ParseNext()),
                RareColorB = new(ParseNext(), ParseNext(), ParseNext(), ParseNext()),
                RarityTexture = new(pieces[++index]),
            },
        };

        // Advances before it reads, so the first call takes piece 1, after the rarity in piece 0.
        // The initializers above run in written order, so moving one would shift values between
        // fields; the texture gets piece 17.
        float ParseNext() => ModelText.ParseNumber(pieces[++index]);
    }

    /// <summary>Appends the text, with its prefix "rarity:".</summary>
    public void ToString(StringBuilder stringBuilder)
    {
        var set = RaritySetData;
        var a = set.RareColorA;
        var b = set.RareColorB;
        // Parse expects the same order.
        ReadOnlySpan<float> numbers =
        [
            set.RimSize,
            set.RimBlend,
            set.RimScale,
            set.RimPower,
            set.TextureTiling.X,
            set.TextureTiling.Y,
            set.TextureOffset.X,
            set.TextureOffset.Y,
            a.R,
            a.G,
            a.B,
            a.A,
            b.R,
            b.G,
            b.B,
            b.A,
        ];
        stringBuilder.Append(CultureInfo.InvariantCulture, $"rarity:{(int)Rarity},");
        foreach (float number in numbers)
            stringBuilder.AppendNumber(number).Append(',');
        stringBuilder.Append(set.GetRarityTextureGUID()).Append(',');
    }

    public override string ToString()
    {
        var builder = new StringBuilder();
        ToString(builder);
        return builder.ToString();
    }
}
