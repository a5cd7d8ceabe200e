namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>The emblem of a clan, ready for display: three images and their colours.</summary>
public sealed class ClanHeraldicEntity
{
    public string BackgroundImageKey;
    public string MainImageKey;
    public string BackgroundFrameImageKey;
    public Color BackgroundFrameColor;
    public Color BackgroundColor;
    public Color MainColor;

    /// <summary>An invalid index means the first entry, because emblems of other clans are not checked.</summary>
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
