namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>One campaign map: its picture in strips, and the ways drawn on it.</summary>
public sealed class CampaignConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public List<MapBackground> MapImages = [];
    public ContentReference MapFx;
    public Color MapBackgroundColor;
    public CampaignWaysData CampaignWays;
    public MapLinesSettings MapLinesSettings;

    public float MapWidth => GetMapWidth();

    public float GetMapWidth() => MapImages?.Sum(x => x.Size.X) ?? 0;
}

/// <summary>One strip of a map, from left to right.</summary>
public sealed class MapBackground : ConfigEntry
{
    public ContentReference ImageRefference;
    public Vector2 Size;
}
