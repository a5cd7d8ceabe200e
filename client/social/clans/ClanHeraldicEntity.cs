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

    /// <summary>
    /// Creates the emblem. An invalid index selects the first entry, because the emblems of other clans are not
    /// checked.
    /// </summary>
    public ClanHeraldicEntity(ClanHeraldicDto dto, SpecialReactiveProperty<ClientConfigs> clientConfigs)
    {
        var config = clientConfigs.Value.ClanHeraldicConfig;
        if (GetEntry(config.Patterns, dto?.Patterns, 0) is { } pattern)
        {
            BackgroundImageKey = $"{pattern.Crest}";
            BackgroundFrameImageKey = $"{pattern.CrestFrame}";
        }
        if (GetEntry(config.Logos, dto?.Patterns, 1) is { } logo)
            MainImageKey = $"{logo}";
        BackgroundColor = GetEntry(config.Colors, dto?.Colors, 0)?.Color ?? default;
        MainColor = GetEntry(config.Colors, dto?.Colors, 1)?.Color ?? default;
        BackgroundFrameColor = MainColor;
    }

    static T GetEntry<T>(List<T> entries, List<int> indices, int position)
        where T : class =>
        entries.ElementAtOrDefault(indices?.ElementAtOrDefault(position) ?? 0) ?? entries.FirstOrDefault();

    public sealed class Factory : Factory<ClanHeraldicDto, ClanHeraldicEntity>;
}
