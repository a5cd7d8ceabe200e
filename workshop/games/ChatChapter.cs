namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>In the late game two friends have written to the player while he was away, and he has answered one of them.</summary>
sealed class ChatChapter : IChapter
{
    /// <summary>After the friends.</summary>
    public int Order => 65;

    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        var neighbours = turn.Neighbours();
        var (own, ada, bert) = (turn.Account.Id, neighbours[96], neighbours[81]);
        Say(turn.With(ada), own, "Your goose is here again. It has brought luggage.");
        Say(turn, ada, "Please give it back the chair. It calms down then.");
        Say(turn.With(ada), own, "It has the chair. Now it wants the hat.");
        Say(turn.With(bert), own, "Up for a duel? I have been practising on the fence.");
    }

    static void Say(Turn turn, int to, string text)
    {
        var opened = (ChatOpenChannelResponseModel)turn.Ask(RemoteEventName.chat_private_open, new ChatOpenChannelRequestModel { OtherPlayerId = to });
        turn.Ask(RemoteEventName.chat, new SendChatMessageData { Channel = opened.ChannelId, Message = text });
    }
}
