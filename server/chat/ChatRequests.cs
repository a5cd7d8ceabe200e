namespace Korvo.LocalServer;

/// <summary>What players ask of the chat: to write and to read, and to open and close channels.</summary>
static class ChatRequests
{
    [Request(RemoteEventName.chat, ReachesOthers = true)]
    static void Write(Turn turn, SendChatMessageData request)
    {
        if (request.Message?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["!adm", .. var words])
        {
            TesterCommands.Obey(turn, words);
            return;
        }
        string text = ChatText.Clean(request.Message);
        turn.Require(text != "");
        turn.Require(ChatText.Fits(text), "error_message_too_long");
        turn.Say(request.Channel, new() { Text = text });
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
}
