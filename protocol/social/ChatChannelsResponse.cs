namespace Korvo.Remote;

/// <summary>The channels that the player can read, and his rights in them.</summary>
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
