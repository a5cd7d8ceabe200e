namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>A campaign's map: its background images, and the paths between the missions.</summary>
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

/// <summary>A part of the background. All parts are next to each other, from left to right.</summary>
public sealed class MapBackground : ConfigEntry
{
    public ContentReference ImageRefference;
    public Vector2 Size;
}
