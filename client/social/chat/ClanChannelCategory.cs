/*
 * Keeps the clan tab in step with its ChannelInfo: UpdateClan runs once in the constructor and
 * again at each OnChannelDataUpdated, until Dispose.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>The tab for the channel of the player's clan.</summary>
public sealed class ClanChannelCategory : ChatChannelCategory
{
    readonly ClanHeraldicEntity.Factory _heraldicFactory;

    public ClanChannelCategory(
        string id,
        ChannelInfo channelInfo,
        DynamicConfig dynamicConfig,
        ClanHeraldicEntity.Factory heraldicFactory
    )
        : base(id, channelInfo, dynamicConfig)
    {
        _heraldicFactory = heraldicFactory;
        // Needs _heraldicFactory, so it comes after the assignment; this first call covers a clan
        // that is already known.
        UpdateClan();
        channelInfo.OnChannelDataUpdated += UpdateClan;
    }

    /// <summary>The clan's emblem; null until the server has sent the clan.</summary>
    public ClanHeraldicEntity ClanHeraldic { get; private set; }
    public override string LocalizedName => _channelInfo.ClanInfo?.ClanName ?? "CLAN TAB";

    [Unused]
    public string ClanTag => _channelInfo.ClanInfo?.ClanTag ?? "CLAN TAG";

    void UpdateClan() =>
        ClanHeraldic = _channelInfo.ClanInfo is { } clan ? _heraldicFactory.Create(clan.Heraldic) : null;

    /// <summary>
    /// Needed because a known channel stays when CreateChatTabs replaces its tab.
    /// </summary>
    public override void Dispose() => _channelInfo.OnChannelDataUpdated -= UpdateClan;

    public sealed class ClanChannelCategoryFactory : Factory<string, ChannelInfo, ClanChannelCategory>;
}
