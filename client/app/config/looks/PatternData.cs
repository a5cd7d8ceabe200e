/*
 * Carries one pattern between its config and a model string; ToString and the string constructor
 * must keep the same field order and number format.
 */
namespace Korvo.Settings.Content;

using System.Globalization;
using System.Numerics;

/// <summary>A pattern. In a model string, it consists of six values, separated by commas.</summary>
public sealed class PatternData
{
    public string TextureAssetKey;
    public bool IsInverted;
    public Vector2 Tiling;
    public Vector2 Offset;

    public PatternData(PatternConfigData config)
    {
        TextureAssetKey = config.TextureAssetKey;
        IsInverted = config.IsInverted;
        Tiling = config.Tiling;
        Offset = config.Offset;
    }

    /// <summary>
    /// Expects key, inversion, tiling X and Y, then offset X and Y. Fewer than six fields cause an
    /// exception.
    /// </summary>
    public PatternData(string text)
    {
        var fields = text.Split(',');
        TextureAssetKey = fields[0];
        IsInverted = fields[1] == "1";
        Tiling = new(ParseNumber(fields[2]), ParseNumber(fields[3]));
        Offset = new(ParseNumber(fields[4]), ParseNumber(fields[5]));
    }

    /// <summary>
    /// The invariant culture keeps decimal commas from splitting fields. Example: key "a",
    /// inverted, tiling (2, 2) and offset (0.5, 0) give "a,1,2,2,0.5,0".
    /// </summary>
    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{TextureAssetKey},{(IsInverted ? 1 : 0)},{Tiling.X:G7},{Tiling.Y:G7},{Offset.X:G7},{Offset.Y:G7}"
        );

    static float ParseNumber(string field) => float.Parse(field, CultureInfo.InvariantCulture);
}
