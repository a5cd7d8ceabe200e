namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A colour to choose for an emblem. The label says for which part of it.</summary>
public sealed class ClanColorContent(HeraldicColorConfig config, string label)
{
    public string Label => label;
    public Color Color => config.Color;

    /// <summary>Tells one colour from another.</summary>
    public string Code { get; } = config.Color.ToString();
    public string PaletteIcon { get; } = config.PaletteImage?.ToString();
    public ClanColorContent Self => this;
}
