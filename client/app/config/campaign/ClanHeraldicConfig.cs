/*
 * Holds three independent lists of emblem parts: colours, each with a palette image, crests, each
 * paired with its frame, and logos, which are bare content references.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The colours, shapes and logos for the emblems of clans.</summary>
public sealed class ClanHeraldicConfig
{
    public List<HeraldicColorConfig> Colors = [];
    public List<HeraldicPatternConfig> Patterns = [];
    public List<ContentReference> Logos = [];
}

public sealed class HeraldicColorConfig : ConfigEntry
{
    public Color Color;
    public ContentReference PaletteImage;
}

public sealed class HeraldicPatternConfig : ConfigEntry
{
    public ContentReference Crest;
    public ContentReference CrestFrame;
}
