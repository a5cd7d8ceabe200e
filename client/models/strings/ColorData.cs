namespace Korvo.Game.Controllers;

using System.Text;
using Korvo.Engine;

/// <summary>The two colours of one layer of a part.</summary>
public sealed class ColorData
{
    static readonly string[] Properties =
    [
        "_ColorA",
        "_ColorB",
        "_ColorC",
        "_ColorD",
        "_ColorE",
        "_ColorF",
        "_ColorG",
        "_ColorH",
    ];

    public Color Color1;
    public Color Color2;

    /// <summary>Returns the property for a colour. Any invalid layer counts as the last one.</summary>
    public static string GetMaterialPropertyName(int layerIndex, int colorIndex)
    {
        int layer = layerIndex is >= 0 and <= 2 ? layerIndex : 3;
        int color = colorIndex == 0 ? 0 : 1;
        return Properties[layer * 2 + color];
    }

    /// <param name="value">
    /// The text after "c:". Invalid colours become transparent black. If one is missing, this throws an exception, and
    /// the caller leaves out the whole part.
    /// </param>
    public static ColorData Parse(string value)
    {
        string[] colors = value.Split(',');
        return new() { Color1 = ReadColor(colors[0]), Color2 = ReadColor(colors[1]) };
    }

    static Color ReadColor(string text)
    {
        if (text is not ['#', .. var digits])
            return default;
        if (digits.Length is 3 or 4)
            digits = string.Concat(digits.Select(digit => $"{digit}{digit}"));
        return Color.TryParse(digits, out var color) ? color : default;
    }

    /// <summary>Appends the text, with its prefix "c:".</summary>
    public void ToString(StringBuilder builder) => builder.Append(ToString());

    public override string ToString() => $"c:{Color1},{Color2}";
}

/// <summary>The layers, named after their two colour properties in the material.</summary>
public enum ColorChannelNames
{
    Channel_A_B,
    Channel_C_D,
    Channel_E_F,
    Channel_G_H,
}
