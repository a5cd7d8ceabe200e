/*
 * Cleans and checks a player's text before it is sent to a channel, and reads it back from the
 * stored ChatHistory, leaving out lines whose writers the reader has blocked. Opening a private
 * channel refreshes the caller's channel list and returns the id under which later requests can
 * name the channel.
 */
namespace Korvo.LocalServer;

/// <summary>The chat requests of players: sending and reading messages, and opening private channels.</summary>
static class ChatRequests
{
    [Request(RemoteEventName.chat, ChangesOtherPlayers = true)]
    static void SendMessage(Turn turn, SendChatMessageData request)
    {
        // Extra spaces are dropped, so " !adm a  b" runs a command with the words a and b; a null
        // message does not match.
        if (request.Message?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["!adm", .. var words])
        {
            TesterCommands.RunCommand(turn, words); // refused on a production realm
            return;
        }

        // Cleaning comes first, so both checks judge the text that is actually sent.
        string text = ChatText.Clean(request.Message);
        turn.Require(text != "");
        turn.Require(ChatText.IsShortEnough(text), "error_message_too_long");
        turn.SendMessage(request.Channel, new() { Text = text });
    }

    [Request(RemoteEventName.chat_get)]
    static ReceivedChatHistoryData GetHistory(Turn turn, SimpleStringDto request)
    {
        var channel = turn.GetChannel(request.Data);
        // A channel without stored history gives an empty list, not a refusal.
        var lines = turn.GetRecords<ChatHistory>().Find(channel.Id)?.Lines ?? [];
        return new()
        {
            ChannelId = channel.Id,
            Messages =
            [
                .. lines
                    .Where(line => !turn.HasBlocked(line.Writer))
                    .Select(line => turn.CreateMessageData(channel.Id, line)),
            ],
        };
    }

    /// <summary>Opens a private channel. The other player sees it only when the first message is sent.</summary>
    [Request(RemoteEventName.chat_private_open)]
    static ChatOpenChannelResponseModel OpenPrivateChannel(Turn turn, ChatOpenChannelRequestModel request)
    {
        int otherId = request.OtherPlayerId;
        turn.Require(otherId != turn.Account.Id, "error_chat_with_oneself");
        var other = turn.ForPlayer(otherId);
        bool hasData = !other.Account.IsNew; // false for a deleted player
        turn.Require(hasData, "error_player_not_found");
        // Asks from the other player's side, whereas GetHistory asks from the reader's.
        turn.Require(!other.HasBlocked(turn.Account.Id), "error_chat_blocked");

        turn.OpenPrivateChannel(otherId);
        turn.Refresh(RemoteEventName.chat_list);
        return new() { ChannelId = Conversations.GetPrivateChannelId(turn.Account.Id, otherId) };
    }
}
