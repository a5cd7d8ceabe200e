namespace Korvo.Protocol;

/// <summary>The server's own data for the chat.</summary>
public sealed class ChatTables
{
    public List<PublicChannel> Channels = [];
    public List<BotConversation> Gossip = [];
}

/// <summary>A channel that players do not have to join.</summary>
public sealed class PublicChannel
{
    public string Id;

    /// <summary>Only players with this language are in the channel. Null for all players.</summary>
    public string Language;

    /// <summary>The shortest time between two messages of a player, in seconds.</summary>
    public int Pause;
}

/// <summary>Lines that bots write in the chat.</summary>
public sealed class BotConversation
{
    public string Id;
    public BotConversationTrigger When;

    /// <summary>The key of a word list; null for none. Bots reply to messages that contain one of its words.</summary>
    public string Words;

    /// <summary>The keys of the lines. If there are several, two bots take turns.</summary>
    public List<string> Lines = [];
}

/// <summary>
/// The occasions for bots to write. Puzzled: a bot has not understood a private message. Proud: a player has reached a
/// level.
/// </summary>
public enum BotConversationTrigger
{
    Idle,
    Greeted,
    Asked,
    Puzzled,
    Proud,
    Welcome,
    Newcomer,
}
