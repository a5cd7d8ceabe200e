namespace Korvo.LocalServer;

/// <summary>
/// A channel of the chat, for somebody who is in it. Whoever is told of a channel can read and write there, and nobody
/// else.
/// </summary>
/// <param name="Id">The game names a public one by the text "chat_channel_" and this.</param>
public sealed record ChatChannel(string Id, ChannelTypes Type)
{
    /// <summary>The least number of seconds between two of his messages.</summary>
    public int MinSecondsBetweenMessages { get; init; }

    /// <summary>The two of a private channel.</summary>
    public int[] Participants { get; init; } = [];

    /// <summary>The clan of a clan's channel, which gives it its name.</summary>
    public ClanShortInfoDto? Clan { get; init; }
}

/// <summary>
/// Marks the static method that names the channels which its subsystem opens for a player:
/// <c>IEnumerable&lt;ChatChannel&gt; Name(Turn turn)</c>. When that changes for somebody, refresh his <c>chat_list</c>;
/// what was said there is kept under the channel's id.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ChannelProviderAttribute : Attribute;

/// <summary>What was said last in a channel, the oldest first.</summary>
public sealed class ChatHistory : SharedRecord
{
    internal const int MaxLines = 200;

    public int LastNumber;
    public List<ChatLine> Lines = [];
}

/// <summary>One message. Name and portrait are those that its writer has when it is read.</summary>
public sealed class ChatLine
{
    public int Number;
    public int Time;
    public int Writer;
    public MessageType Type;

    /// <summary>As its writer has written it; null if it is a phrase.</summary>
    public string? Text;
    public Phrase? Phrase;

    /// <summary>Whether somebody has complained about it. The moderators see each message once.</summary>
    public bool IsReported;

    /// <summary>
    /// In the moderators' channel: the channel and number of the message about which somebody has complained.
    /// </summary>
    public string? ReportedChannel;
    public int ReportedNumber;
}
