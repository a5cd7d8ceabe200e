namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>One style of the city, such as a season: its paths, its snow and its weather.</summary>
public sealed class CityStyle : ConfigEntry
{
    public string StyleId;
    public string ContentTag;
    public List<CityWalkingWaypoints> WalkingWaypoints = [];
    public bool ApplyWinterModifications;
    public ContentReference SnowTexture;
    public Vector2 TextureTiling;
    public Vector2 TextureOffset;
    public Color SnowColor;
    public float SnowValue;
    public List<CityWeatherConfig> WeatherConfigs = [];
}

/// <summary>One kind of weather, how often it comes and how long it stays.</summary>
public sealed class CityWeatherConfig : ConfigEntry
{
    public float Weight;
    public float DurationTimeMin;
    public float DurationTimeMax;
    public float HideTime;
    public bool ForceHidePreviousFx;
    public List<WeatherFxSpawnData> FxSpawnData = [];
}

/// <summary>One effect of a kind of weather.</summary>
public sealed class WeatherFxSpawnData : ConfigEntry
{
    public ContentReference FxAsset;
    public bool SpawnToCamera;
}
