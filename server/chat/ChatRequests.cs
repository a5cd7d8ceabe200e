namespace Korvo.LocalServer;

/// <summary>What players ask of the chat: to write and to read, and to open and close channels.</summary>
static class ChatRequests
{
    /// <summary>Each message keeps its writer busy for so long.</summary>
    static readonly TimeSpan TimeForOne = TimeSpan.FromSeconds(2);

    /// <summary>Some messages can come at once. Whoever has got so far ahead is refused.</summary>
    static readonly TimeSpan MostAhead = TimeSpan.FromSeconds(12);

    [Request(RemoteEventName.chat, ReachesOthers = true)]
    static void Write(Turn turn, SendChatMessageData request)
    {
        if (request.Message?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["!adm", .. var words])
        {
            TesterCommands.Obey(turn, words);
            return;
        }
        var channel = turn.ChannelCalled(request.Channel);
        string text = ChatText.Clean(request.Message);
        turn.Require(text != "");
        turn.Require(ChatText.Fits(text), "error_message_too_long");

        var own = turn.Account.Talk;
        turn.Require(own.SilencedUntil <= turn.Now, "error_chat_silenced");
        own.BusyUntil = (own.BusyUntil > turn.Now ? own.BusyUntil : turn.Now) + TimeForOne;
        turn.Require(own.BusyUntil <= turn.Now + MostAhead, "error_chat_too_fast");

        // The other one may have closed the channel, or not know of it yet.
        foreach (int talker in channel.Talkers.Where(talker => talker != turn.Account.Id))
        {
            turn.Require(!turn.With(talker).HasBlocked(turn.Account.Id), "error_chat_blocked");
            turn.Befriend(talker);
            turn.With(talker).Befriend(turn.Account.Id);
        }
        turn.Say(channel, text);
    }

    [Request(RemoteEventName.chat_get)]
    static ReceivedChatHistoryData Read(Turn turn, SimpleStringDto request)
    {
        var channel = turn.ChannelCalled(request.Data);
        var lines = turn.All<ChatHistory>().Find(channel.Id)?.Lines ?? [];
        return new()
        {
            ChannelId = channel.Id,
            Messages =
            [
                .. lines.Where(line => !turn.HasBlocked(line.Writer)).Select(line => turn.Show(channel.Id, line)),
            ],
        };
    }

    /// <summary>The other one sees the channel only when something is said there.</summary>
    [Request(RemoteEventName.chat_private_open)]
    static ChatOpenChannelResponseModel Open(Turn turn, ChatOpenChannelRequestModel request)
    {
        int other = request.OtherPlayerId;
        turn.Require(other != turn.Account.Id, "error_chat_with_oneself");
        turn.Require(!turn.With(other).Account.IsNew, "error_player_not_found");
        turn.Require(!turn.With(other).HasBlocked(turn.Account.Id), "error_chat_blocked");
        turn.Befriend(other);
        turn.Refresh(RemoteEventName.chat_list);
        return new() { ChannelId = Conversations.IdOfPrivate(turn.Account.Id, other) };
    }

    /// <summary>
    /// The game also tells its language before anybody has signed in; the sign-in then says it again.
    /// </summary>
    [Request(RemoteEventName.chat_change_localization, IsOpen = true)]
    static void ChangeLanguage(Turn turn, ChatChangeLocalizationRequestModel request)
    {
        if (turn.Account != null)
            Speak(turn, request.LanguageCode);
    }

    [Hears]
    static void Speak(Turn turn, Arrived arrived) => Speak(turn, arrived.Language);

    static void Speak(Turn turn, string language)
    {
        turn.Account.Talk.Language = turn
            .Content.Rules.Chat.Channels.Find(channel => channel.Language == (language ?? ""))
            ?.Language;
        turn.Refresh(RemoteEventName.chat_list);
    }
}
