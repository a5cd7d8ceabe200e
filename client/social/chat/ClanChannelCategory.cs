namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>The tab of the chat in which the player's clan talks.</summary>
public sealed class ClanChannelCategory(string id, ChannelInfo channelInfo, DynamicConfig dynamicConfig) : ChatChannelCategory(id, channelInfo, dynamicConfig)
{
    public override string LocalizedName => _channelInfo.ClanInfo?.ClanName ?? "CLAN TAB";
    public string ClanTag => _channelInfo.ClanInfo?.ClanTag ?? "CLAN TAG";

    public sealed class ClanChannelCategoryFactory : Factory<string, ChannelInfo, ClanChannelCategory>;
}
