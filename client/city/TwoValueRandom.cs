namespace Korvo.CityTraffic;

using Newtonsoft.Json;

/// <summary>A range of whole numbers to draw from.</summary>
public struct TwoValueRandom
{
    [JsonProperty] int _min;
    [JsonProperty] int _max;
}
