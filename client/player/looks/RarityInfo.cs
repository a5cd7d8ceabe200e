namespace Korvo.Game.Player;

using System.Globalization;
using System.Text;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>The visual effect for the rarity of a model part, and its conversion from and to text.</summary>
public sealed class RarityInfo
{
    const int Values = 18;

    public Rarity Rarity;
    public RaritySetData RaritySetData = new();

    /// <param name="sourceString">The text after "rarity:".</param>
    /// <exception cref="FormatException">The text has too few values, or one is not a number.</exception>
    public static RarityInfo Parse(string sourceString)
    {
        string[] pieces = sourceString.Split(',');
        if (pieces.Length < Values)
            throw new FormatException($"A rarity has {Values} values.");
        float At(int index) => ModelText.Number(pieces[index]);
        return new()
        {
            Rarity = (Rarity)int.Parse(pieces[0], CultureInfo.InvariantCulture),
            RaritySetData = new()
            {
                RimSize = At(1),
                RimBlend = At(2),
                RimScale = At(3),
                RimPower = At(4),
                TextureTiling = new(At(5), At(6)),
                TextureOffset = new(At(7), At(8)),
                RareColorA = new(At(9), At(10), At(11), At(12)),
                RareColorB = new(At(13), At(14), At(15), At(16)),
                RarityTexture = new(pieces[17]),
            },
        };
    }

    public void ToString(StringBuilder stringBuilder)
    {
        var set = RaritySetData;
        var a = set.RareColorA;
        var b = set.RareColorB;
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
