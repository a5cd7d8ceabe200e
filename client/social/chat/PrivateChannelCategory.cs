namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>The tab of a chat with one other player, whose name it bears.</summary>
public sealed class PrivateChannelCategory(string id, ChannelInfo channelInfo, DynamicConfig dynamicConfig, Player player)
    : ChatChannelCategory(id, channelInfo, dynamicConfig)
{
    public override string LocalizedName => _channelInfo.GetOtherPlayerInfo(player.ID)?.Name ?? "";

    public sealed class PrivateChatCategoryFactory : Factory<string, ChannelInfo, PrivateChannelCategory>;
}
