namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// In the late game there are messages in the public channel, and two friends have written to the player. He has
/// answered one of them.
/// </summary>
sealed class ChatSeeder : ISeeder
{
    /// <summary>After <see cref="FriendsSeeder"/>.</summary>
    public int Order => 65;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        int own = turn.Account.Id;
        // Three of the friends that FriendsSeeder has added.
        var neighbours = turn.GetNeighbours();
        int ada = neighbours[96];
        int bert = neighbours[81];
        int carl = neighbours[70];

        SendMessage(turn.ForPlayer(ada), "Has anybody seen my hat?");
        SendMessage(turn.ForPlayer(bert), "Brown, with a feather?");
        SendMessage(turn.ForPlayer(carl), "It walked past my window. On a goose.");
        SendMessage(turn.ForPlayer(bert), "Then it is in good company.");

        SendMessage(turn.ForPlayer(ada), own, "Your goose is here again. It has brought luggage.");
        SendMessage(turn, ada, "Please give it back the chair. It calms down then.");
        SendMessage(turn.ForPlayer(ada), own, "It has the chair. Now it wants the hat.");
        SendMessage(turn.ForPlayer(bert), own, "Up for a duel? I have been practising on the fence.");
    }

    static void SendMessage(Turn turn, int receiver, string text)
    {
        var opened = turn.ExecuteRequest<ChatOpenChannelResponseModel>(
            RemoteEventName.chat_private_open,
            new ChatOpenChannelRequestModel { OtherPlayerId = receiver }
        );
        SendMessage(turn, text, opened.ChannelId);
    }

    static void SendMessage(Turn turn, string text, string channel = "general") =>
        turn.ExecuteRequest(RemoteEventName.chat, new SendChatMessageData { Channel = channel, Message = text });
}
