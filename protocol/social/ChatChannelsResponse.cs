namespace Korvo.Remote;

/// <summary>The channels that the player may read, and what the player may do there.</summary>
public sealed class ChatChannelsResponse : RemoteModel
{
    public bool IsChatEnabled = true;
    public ChatRules ChatRules = new();
    public List<ChatChannelDto> ActiveChannels;
}

public sealed class ChatRules
{
    public bool IsCanWrite;
    public bool IsCanRemoveMessage;
    public bool IsCanBanUser;
    public bool IsCanCreatePrivateChannel;
}
