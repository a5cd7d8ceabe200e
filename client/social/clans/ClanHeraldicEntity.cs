namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>A clan's emblem, ready to be shown: three pictures and their colours.</summary>
public sealed class ClanHeraldicEntity
{
    public string BackgroundImageKey;
    public string MainImageKey;
    public string BackgroundFrameImageKey;
    public Color BackgroundFrameColor;
    public Color BackgroundColor;
    public Color MainColor;

    /// <summary>
    /// Emblems of others come as they are; an index that the configuration lacks means its first entry.
    /// </summary>
    public ClanHeraldicEntity(ClanHeraldicDto dto, SpecialReactiveProperty<ClientConfigs> clientConfigs)
    {
        var config = clientConfigs.Value.ClanHeraldicConfig;
        if (Entry(config.Patterns, dto?.Patterns, 0) is { } pattern)
        {
            BackgroundImageKey = $"{pattern.Crest}";
            BackgroundFrameImageKey = $"{pattern.CrestFrame}";
        }
        if (Entry(config.Logos, dto?.Patterns, 1) is { } logo)
            MainImageKey = $"{logo}";
        BackgroundColor = Entry(config.Colors, dto?.Colors, 0)?.Color ?? default;
        MainColor = Entry(config.Colors, dto?.Colors, 1)?.Color ?? default;
        BackgroundFrameColor = MainColor;
    }

    static T Entry<T>(List<T> entries, List<int> indices, int place)
        where T : class =>
        entries.ElementAtOrDefault(indices?.ElementAtOrDefault(place) ?? 0) ?? entries.FirstOrDefault();

    public sealed class Factory : Factory<ClanHeraldicDto, ClanHeraldicEntity>;
}
