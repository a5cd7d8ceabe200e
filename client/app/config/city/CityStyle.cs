namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>A style of the city, for example for a season, with its own paths, snow and weather.</summary>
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

/// <summary>A type of weather, with its probability and its duration.</summary>
public sealed class CityWeatherConfig : ConfigEntry
{
    public float Weight;
    public float DurationTimeMin;
    public float DurationTimeMax;
    public float HideTime;
    public bool ForceHidePreviousFx;
    public List<WeatherFxSpawnData> FxSpawnData = [];
}

public sealed class WeatherFxSpawnData : ConfigEntry
{
    public ContentReference FxAsset;
    public bool SpawnToCamera;
}
