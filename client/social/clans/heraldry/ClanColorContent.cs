namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A colour that the player can select for a part of an emblem. The label is the name of this part.</summary>
public sealed class ClanColorContent(HeraldicColorConfig config, string label)
{
    public string Label => label;
    public Color Color => config.Color;

    /// <summary>Identifies the colour.</summary>
    public string Code { get; } = config.Color.ToString();
    public string PaletteIcon { get; } = config.PaletteImage?.ToString();
    public ClanColorContent Self => this;
}
