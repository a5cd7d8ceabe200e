namespace Korvo.Game.Controllers;

using System.Globalization;
using System.Text;

/// <summary>
/// The format of model strings. The same appearance must have the same string on all machines, because the strings
/// identify stored portraits.
/// </summary>
public static class ModelText
{
    /// <summary>The start of a complete model string.</summary>
    public const string Prefix = "hmn";
    public const char PartSeparator = '@';

    public static StringBuilder AppendNumber(this StringBuilder text, float number) =>
        text.Append(CultureInfo.InvariantCulture, $"{number:G7}");

    public static float ParseNumber(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    public static StringBuilder AppendParts(this StringBuilder text, IEnumerable<PartData> parts)
    {
        foreach (var part in parts)
        {
            text.Append(PartSeparator);
            part.GetSourceString(text);
        }
        return text;
    }
}
