/*
 * Draws a random whole number between two serialized bounds at each read of RandomValue.
 */
namespace Korvo.CityTraffic;

using Korvo.Engine;
using Newtonsoft.Json;

/// <summary>A range for random whole numbers. The maximum is exclusive.</summary>
public struct TwoValueRandom(int min, int max)
{
    [Unused]
    public static readonly TwoValueRandom Zero = default;

    [JsonProperty]
    int _min = min;

    [JsonProperty]
    int _max = max;

    [Unused]
    [JsonIgnore]
    public readonly bool IsZero => _min == 0 && _max == 0;

    /// <summary>
    /// (3, 30) gives 3 to 29. An empty or reversed range gives its minimum, so a default value
    /// gives 0.
    /// </summary>
    [JsonIgnore]
    public readonly int RandomValue => _max > _min ? GameRandom.Source.Next(_min, _max) : _min;
}
