namespace Korvo.Battle.WorldSpace;

using System.Globalization;

/// <summary>An object that stands on a cell of a map: its address, its cell, and its rotation in degrees.</summary>
public sealed record PropsData(string PropName, int PropX, int PropY, int PropRotate)
{
    /// <summary>
    /// Reads "prop:prop_stump;x:5;y:2;r:90@prop:…". Entries without a name are left out, and invalid numbers are read
    /// as 0.
    /// </summary>
    public static List<PropsData> Parse(string text) =>
        [.. (text ?? "").Split('@').Select(ParseEntry).Where(prop => prop.PropName != "")];

    static PropsData ParseEntry(string entry)
    {
        var fields = new Dictionary<string, string>();
        foreach (string field in entry.Split(';'))
            if (field.Split(':') is [var key, var value, ..])
                fields[key] = value;
        return new(fields.GetValueOrDefault("prop", ""), ParseNumber("x"), ParseNumber("y"), ParseNumber("r"));

        int ParseNumber(string key) =>
            int.TryParse(fields.GetValueOrDefault(key), CultureInfo.InvariantCulture, out int number) ? number : 0;
    }
}
