namespace Korvo.Remote;

/// <summary>A chat channel.</summary>
public sealed class ChatChannelDto
{
    public string Id;
    public ChannelTypes ChannelType;

    /// <summary>The least number of seconds between two messages of the player.</summary>
    public int MessageTimeout;
    public PlayerInfo[] PlayerInfos;
    public ClanShortInfoDto ClanShortInfo;
}

/// <summary>Somebody who takes part in a channel.</summary>
public sealed class PlayerInfo
{
    public int LoginId;
    public string Avatar;
    public string Name;
    public string Frame;
    public ClanShortInfoDto ClanShortInfo;
}
