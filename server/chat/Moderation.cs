namespace Korvo.LocalServer;

/// <summary>What players can do against bad messages, and what only moderators can.</summary>
static class Moderation
{
    static readonly TimeSpan LongestSilence = TimeSpan.FromDays(30);

    /// <summary>
    /// The moderators get the message into their own channel, as its writer's, so that they can act on it right there.
    /// </summary>
    [Request(RemoteEventName.chat_message_complaint, ReachesOthers = true)]
    static void Complain(Turn turn, MessageComplaintRequestModel request)
    {
        var (channel, line) = Find(turn, request);
        if (line.IsReported || channel.Type == ChannelTypes.Moderator)
            return;
        line.IsReported = true;
        turn.Write(
            Conversations.Moderators,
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

    [Request(RemoteEventName.chat_message_remove, ReachesOthers = true)]
    static void Remove(Turn turn, MessageComplaintRequestModel request)
    {
        turn.Require(turn.Account.Talk.IsModerator, "error_not_moderator");
        var (channel, line) = Find(turn, request);
        Remove(turn, channel.Id, line.Number);
        if (line.ReportedChannel != null)
            Remove(turn, line.ReportedChannel, line.ReportedNumber);
    }

    static void Remove(Turn turn, string channel, int number)
    {
        turn.All<ChatHistory>().Find(channel)?.Lines.RemoveAll(line => line.Number == number);
        foreach (var listener in turn.ListenersOf(channel))
            listener.Push(
                RemoteEventName.chat_message_replace,
                new ChatMessageReplaceModel
                {
                    Deleted = true,
                    ChannelId = channel,
                    MessageId = $"{number}",
                }
            );
    }

    [Request(RemoteEventName.chat_player_ban, ReachesOthers = true)]
    static void Silence(Turn turn, ChatBanPlayerRequestModel request)
    {
        turn.Require(turn.Account.Talk.IsModerator, "error_not_moderator");
        turn.Require(request.SecondsToBan > 0 && request.SecondsToBan <= LongestSilence.TotalSeconds);
        var other = turn.With(request.PlayerId);
        turn.Require(!other.Account.Talk.IsModerator, "error_silence_moderator");
        other.Account.Talk.SilencedUntil = turn.Now.AddSeconds(request.SecondsToBan);
        other.At(other.Account.Talk.SilencedUntil, Forgive);
        other.Refresh(RemoteEventName.chat_list);
    }

    [Due("chat_silence_ends")]
    static void Forgive(Turn turn) => turn.Refresh(RemoteEventName.chat_list);

    static (ChatChannel Channel, ChatLine Line) Find(Turn turn, MessageComplaintRequestModel request)
    {
        var channel = turn.ChannelCalled(request.ChannelId);
        var line = turn.All<ChatHistory>().Find(channel.Id)?.Lines.Find(line => $"{line.Number}" == request.MessageId);
        return (channel, line ?? throw new Refusal("error_message_gone"));
    }

    /// <summary>"!adm moderator" makes the player a moderator, or an ordinary player again.</summary>
    [Command("moderator")]
    static void Appoint(Turn turn, string[] words)
    {
        turn.Account.Talk.IsModerator = !turn.Account.Talk.IsModerator;
        turn.Refresh(RemoteEventName.chat_list);
    }
}
