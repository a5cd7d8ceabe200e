namespace Korvo.LocalServer;

/// <summary>
/// A chat channel, for one of its members. Only players who get it from a <see cref="ChannelProviderAttribute"/> method
/// can read and write there.
/// </summary>
/// <param name="Id">A public channel is shown with the text "chat_channel_" + Id as its name.</param>
public sealed record ChatChannel(string Id, ChannelTypes Type)
{
    /// <summary>The minimum time between two messages of the same player.</summary>
    public int MinSecondsBetweenMessages { get; init; }

    /// <summary>The ids of both players in a private channel.</summary>
    public int[] Participants { get; init; } = [];

    /// <summary>The clan that a clan channel belongs to. The channel is shown with the clan's name.</summary>
    public ClanShortInfoDto? Clan { get; init; }
}

/// <summary>
/// Marks a static method that returns the channels of its subsystem for a player:
/// <c>IEnumerable&lt;ChatChannel&gt; Name(Turn turn)</c>. When the result changes, the subsystem refreshes the player's
/// <c>chat_list</c>. The messages are stored under the channel's id.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ChannelProviderAttribute : Attribute;

/// <summary>The latest messages of a channel, oldest first.</summary>
public sealed class ChatHistory : SharedRecord
{
    internal const int MaxLines = 200;

    public int LastNumber;
    public List<ChatLine> Lines = [];
}

/// <summary>One message. The writer's name and portrait are not stored: readers see the current ones.</summary>
public sealed class ChatLine
{
    public int Number;
    public int Time;
    public int Writer;
    public MessageType Type;

    /// <summary>The text as the player wrote it; null for a phrase of a bot.</summary>
    public string? Text;
    public Phrase? Phrase;

    /// <summary>Whether a player has reported the message. It is then not sent to the moderators again.</summary>
    public bool IsReported;

    /// <summary>In the moderators' channel, the channel and number of the message that was reported.</summary>
    public string? ReportedChannel;
    public int ReportedNumber;
}
