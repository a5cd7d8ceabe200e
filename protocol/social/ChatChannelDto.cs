namespace Korvo.Remote;

/// <summary>A chat channel that the player can read.</summary>
public sealed class ChatChannelDto
{
    public string Id;
    public ChannelTypes ChannelType;

    /// <summary>The shortest time between two of the player's messages, in seconds.</summary>
    public int MessageTimeout;

    /// <summary>The two players of a private channel; empty for all others.</summary>
    public PlayerInfo[] PlayerInfos;
    public ClanShortInfoDto ClanShortInfo;
}

/// <summary>A player in a private channel.</summary>
public sealed class PlayerInfo
{
    public int LoginId;
    public string Avatar;
    public string Name;
    public string Frame;
    public ClanShortInfoDto ClanShortInfo;
}
