namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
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
        // Both lists of the record contain the index for the crest first, then the one for the logo.
        const int crest = 0;
        const int logo = 1;

        var config = clientConfigs.Value.ClanHeraldicConfig;
        var pattern = GetEntry(config.Patterns, dto?.Patterns, crest);
        if (pattern != null)
        {
            BackgroundImageKey = pattern.Crest.GetKeyOrEmpty();
            BackgroundFrameImageKey = pattern.CrestFrame.GetKeyOrEmpty();
        }
        MainImageKey = GetEntry(config.Logos, dto?.Patterns, logo)?.ToString();

        BackgroundColor = GetEntry(config.Colors, dto?.Colors, crest)?.Color ?? default;
        MainColor = GetEntry(config.Colors, dto?.Colors, logo)?.Color ?? default;
        BackgroundFrameColor = MainColor;
    }

    static T GetEntry<T>(List<T> entries, List<int> indices, int position)
        where T : class
    {
        int index = indices?.ElementAtOrDefault(position) ?? 0;
        return entries.ElementAtOrDefault(index) ?? entries.FirstOrDefault();
    }

    public sealed class Factory : Factory<ClanHeraldicDto, ClanHeraldicEntity>;
}
