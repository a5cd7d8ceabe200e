namespace Korvo.Protocol;

/// <summary>A cell of a battle grid.</summary>
public record struct GridPosition([property: JsonProperty("x")] int X, [property: JsonProperty("y")] int Y)
{
    [JsonProperty("magnitude")]
    public readonly float Magnitude => MathF.Sqrt((float)X * X + (float)Y * Y);
}
