namespace Korvo.Game.Controllers;

using System.Globalization;
using System.Text;

/// <summary>
/// What all writers and readers of model strings agree on. The same look must always give the same text, on every
/// machine.
/// </summary>
public static class ModelText
{
    /// <summary>What a whole model string begins with.</summary>
    public const string Head = "hmn";
    public const char PartSeparator = '@';

    public static StringBuilder AppendNumber(this StringBuilder text, float number) =>
        text.Append(CultureInfo.InvariantCulture, $"{number:G7}");

    public static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    public static StringBuilder AppendParts(this StringBuilder text, IEnumerable<PartData> parts)
    {
        foreach (var part in parts)
            part.GetSourceString(text.Append(PartSeparator));
        return text;
    }
}
