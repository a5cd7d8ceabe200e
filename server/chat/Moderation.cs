/*
 * Handles the chat requests that act on a message or its writer. A report puts a copy into the
 * moderators' channel that keeps the channel and number of the message, and a removal uses these
 * two values to get from the copy to the message. A mute is only a point in time on the account,
 * which Conversations compares with the clock when it takes a message or builds the channel list.
 */
namespace Korvo.LocalServer;

/// <summary>Lets players report messages, and moderators delete messages and mute players.</summary>
static class Moderation
{
    static readonly TimeSpan MaxMuteDuration = TimeSpan.FromDays(30);

    /// <summary>
    /// Copies the message to the moderators' channel under the name of its writer, so that moderators can delete the
    /// message or mute the writer there.
    /// </summary>
    [Request(RemoteEventName.chat_message_complaint, ChangesOtherPlayers = true)]
    static void ReportMessage(Turn turn, MessageComplaintRequestModel request)
    {
        var (channel, line) = FindMessage(turn, request);
        // A repeated report ends here without an error, so a message is copied only once.
        if (line.IsReported || channel.Type == ChannelTypes.Moderator)
            return;

        line.IsReported = true;
        turn.AddMessage(
            Conversations.ModeratorChannel,
            new()
            {
                Writer = line.Writer,
                Time = turn.UnixNow,
                Text = line.Text,
                Phrase = line.Phrase,
                ReportedChannel = channel.Id,
                ReportedNumber = line.Number,
            }
        );
    }

    [Request(RemoteEventName.chat_message_remove, ChangesOtherPlayers = true)]
    static void RemoveMessage(Turn turn, MessageComplaintRequestModel request)
    {
        turn.Require(turn.Account.Chat.IsModerator, "error_not_moderator");
        var (channel, line) = FindMessage(turn, request);
        RemoveMessage(turn, channel.Id, line.Number);

        // A line in the moderators' channel is the copy of a reported message. The original is removed too.
        if (line.ReportedChannel != null)
            RemoveMessage(turn, line.ReportedChannel, line.ReportedNumber);
    }

    /// <summary>
    /// Numbers count within one channel, so a message needs both values. This also works for a
    /// channel that the moderator cannot read himself, such as a private one reached through a
    /// report.
    /// </summary>
    static void RemoveMessage(Turn turn, string channelId, int number)
    {
        turn.GetRecords<ChatHistory>().Find(channelId)?.Lines.RemoveAll(line => line.Number == number);
        // Readers are told even if the history has already dropped the line.
        foreach (var reader in turn.GetOnlineMembers(channelId))
        {
            reader.Push(
                RemoteEventName.chat_message_replace,
                new ChatMessageReplaceModel
                {
                    Deleted = true,
                    ChannelId = channelId,
                    MessageId = $"{number}",
                }
            );
        }
    }

    [Request(RemoteEventName.chat_player_ban, ChangesOtherPlayers = true)]
    static void MutePlayer(Turn turn, ChatBanPlayerRequestModel request)
    {
        turn.Require(turn.Account.Chat.IsModerator, "error_not_moderator");
        // With 30 days, 1 to 2,592,000 seconds are accepted.
        turn.Require(request.SecondsToBan > 0 && request.SecondsToBan <= MaxMuteDuration.TotalSeconds);
        var other = turn.ForPlayer(request.PlayerId);
        turn.Require(!other.Account.Chat.IsModerator, "error_silence_moderator");

        var muteEnd = turn.Now.AddSeconds(request.SecondsToBan);
        // Replaces the end of an earlier mute, so a second request can also shorten it.
        other.Account.Chat.SilencedUntil = muteEnd;
        other.Schedule(muteEnd, OnMuteExpired);
        other.Refresh(RemoteEventName.chat_list);
    }

    /// <summary>
    /// Does not lift the mute, which ends by the clock. The new list tells the client that the
    /// player can write again.
    /// </summary>
    [TimerHandler("chat_silence_ends")]
    static void OnMuteExpired(Turn turn) => turn.Refresh(RemoteEventName.chat_list);

    static (ChatChannel Channel, ChatLine Line) FindMessage(Turn turn, MessageComplaintRequestModel request)
    {
        var channel = turn.GetChannel(request.ChannelId);
        // Compares the ids as text, so a malformed id finds nothing and is refused like a deleted
        // message.
        var line = turn.GetRecords<ChatHistory>()
            .Find(channel.Id)
            ?.Lines.Find(line => $"{line.Number}" == request.MessageId);
        return (channel, line ?? throw new Refusal("error_message_gone"));
    }

    /// <summary>"!adm moderator" makes the player a moderator, or an ordinary player again.</summary>
    [Command("moderator")]
    static void ToggleModerator(Turn turn, string[] arguments)
    {
        turn.Account.Chat.IsModerator = !turn.Account.Chat.IsModerator;
        // The moderators' channel and the rights in the list depend on this flag.
        turn.Refresh(RemoteEventName.chat_list);
    }
}
