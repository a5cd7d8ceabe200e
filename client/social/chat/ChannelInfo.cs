namespace Korvo.Social;

using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>One channel of the chat, and who takes part in it.</summary>
public sealed class ChannelInfo(ChatChannelDto dto)
{
    public string Id => dto.Id;
    public ChannelTypes ChannelType => dto.ChannelType;
    /// <summary>Null unless it is the channel of a clan.</summary>
    public ClanShortInfoDto ClanInfo => dto.ClanShortInfo;

    /// <summary>Null if nobody else is there.</summary>
    public PlayerInfo GetOtherPlayerInfo(int loginId) => dto.PlayerInfos?.FirstOrDefault(info => info.LoginId != loginId);
}
