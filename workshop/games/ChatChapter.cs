/*
 * Builds the conversations from ordinary chat requests, each sent in the name of the player who
 * speaks, so the order of the calls is the order of the talk. One Say overload opens a private
 * channel and hands its id to the other, which sends the text.
 */
namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// In the late game there is talk on the square; two friends have written to the player, and he has answered one of
/// them.
/// </summary>
sealed class ChatChapter : IChapter
{
    /// <summary>After the friends.</summary>
    public int Order => 65;

    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        // The speakers are picked by index, up to 96, so there must be enough neighbours.
        var neighbours = turn.Neighbours();
        var own = turn.Account.Id;
        var ada = neighbours[96];
        var bert = neighbours[81];
        Say(turn.With(ada), "Has anybody seen my hat?");
        Say(turn.With(bert), "Brown, with a feather?");
        Say(turn.With(neighbours[70]), "It walked past my window. On a goose.");
        Say(turn.With(bert), "Then it is in good company.");
        Say(turn.With(ada), own, "Your goose is here again. It has brought luggage.");
        Say(turn, ada, "Please give it back the chair. It calms down then.");
        Say(turn.With(ada), own, "It has the chair. Now it wants the hat.");
        Say(turn.With(bert), own, "Up for a duel? I have been practising on the fence.");
    }

    /// <summary>
    /// A player id as the second argument selects this private overload; a text in that place goes
    /// to the "general" channel.
    /// </summary>
    static void Say(Turn turn, int to, string text)
    {
        var opened = turn.Ask<ChatOpenChannelResponseModel>(
            RemoteEventName.chat_private_open,
            new ChatOpenChannelRequestModel { OtherPlayerId = to }
        );
        // The channel's id is known only from the reply, so opening comes before sending, and is
        // repeated for each private message.
        Say(turn, text, opened.ChannelId);
    }

    static void Say(Turn turn, string text, string channel = "general") =>
        turn.Ask(RemoteEventName.chat, new SendChatMessageData { Channel = channel, Message = text });
}
