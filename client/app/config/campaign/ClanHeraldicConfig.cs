namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>What clans put their crest together from.</summary>
public sealed class ClanHeraldicConfig
{
    public List<HeraldicColorConfig> Colors = [];
    public List<HeraldicPatternConfig> Patterns = [];
    public List<ContentReference> Logos = [];
}

/// <summary>A colour of crests.</summary>
public sealed class HeraldicColorConfig : ConfigEntry
{
    public Color Color;
    public ContentReference PaletteImage;
}

/// <summary>A shape of crests.</summary>
public sealed class HeraldicPatternConfig : ConfigEntry
{
    public ContentReference Crest;
    public ContentReference CrestFrame;
}
