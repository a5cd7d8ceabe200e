/*
 * Holds a change of hue, saturation and brightness and converts it to and from its section of a
 * model string, such as "sc:0.5,1,0.25". Static helpers build the matching material property names
 * from a layer index.
 */
namespace Korvo.Game.Controllers;

using System.Text;

/// <summary>A change of the skin colour. A hue of 1 is a full turn of the colour circle.</summary>
public sealed class HSVColorData
{
    const float ToRadians = 0.017453292f;

    public float Hue;
    public float Saturation;
    public float Value;

    /// <summary>
    /// Index 0 and any index outside 1 to 3 give "R". Index 2 gives "B", and so "_B_HUE" as the hue
    /// property.
    /// </summary>
    public static string GetChannelName(int layerIndex) =>
        layerIndex switch
        {
            1 => "G",
            2 => "B",
            3 => "A",
            _ => "R",
        };

    public static string GetHUEMaterialProperty(int layerIndex) => $"_{GetChannelName(layerIndex)}_HUE";

    public static string GetSaturationMaterialProperty(int layerIndex) => $"_{GetChannelName(layerIndex)}_Saturation";

    public static string GetValueMaterialProperty(int layerIndex) => $"_{GetChannelName(layerIndex)}_Brightness";

    /// <summary>
    /// Maps 0 to -180, 0.5 to 0 and 1 to 180 degrees.
    /// </summary>
    [Unused]
    public static float ConvertHueToDegrees(float hue) => hue * 360 - 180;

    [Unused]
    public static float GetCosHue(float hue) => MathF.Cos(ConvertHueToDegrees(hue) * ToRadians);

    [Unused]
    public static float GetSinHue(float hue) => MathF.Sin(ConvertHueToDegrees(hue) * ToRadians);

    /// <param name="value">The text after "sc:".</param>
    public static HSVColorData Parse(string value)
    {
        // Fewer than three numbers, or an invalid one, cause an exception. PartData.GetPartData
        // catches it, logs it and drops the whole part. Further numbers are ignored.
        string[] numbers = value.Split(',');
        return new()
        {
            Hue = ModelText.ParseNumber(numbers[0]),
            Saturation = ModelText.ParseNumber(numbers[1]),
            Value = ModelText.ParseNumber(numbers[2]),
        };
    }

    public void ToString(StringBuilder builder) =>
        builder.Append("sc:").AppendNumber(Hue).Append(',').AppendNumber(Saturation).Append(',').AppendNumber(Value);

    public override string ToString()
    {
        var builder = new StringBuilder();
        ToString(builder);
        return builder.ToString();
    }
}
