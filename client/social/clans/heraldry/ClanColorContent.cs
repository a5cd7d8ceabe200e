namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A colour that the player can select for an emblem. The label names the part of the emblem.</summary>
public sealed class ClanColorContent(HeraldicColorConfig config, string label)
{
    public string Label => label;
    public Color Color => config.Color;

    /// <summary>Identifies the colour.</summary>
    public string Code { get; } = config.Color.ToString();
    public string PaletteIcon { get; } = config.PaletteImage?.ToString();
    public ClanColorContent Self => this;
}
