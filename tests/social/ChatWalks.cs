/*
 * Plays the chat as a user does, by tapping and typing on the running game, from accepting the
 * rules to a private talk. The test drives the game through a Driver, and Say makes another person
 * speak by acting on the server directly.
 */
namespace Korvo.Tests.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Remote.RemoteEventName;

/// <summary>What a player does in the chat, by taps from the town on.</summary>
[Collection(nameof(OneClient))]
public sealed class ChatWalks
{
    /// <summary>
    /// Tap finds the box by this text, so it must match the one on the screen.
    /// </summary>
    const string Accept = "I have read this and will keep to it";

    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3), Chatter = TimeSpan.FromSeconds(40);

    /// <summary>Somebody who is played by no client says something.</summary>
    static int Say(Driver game, string name, string text, bool isPrivate = false)
    {
        int id = 0, own = game.Get<Korvo.Game.Player.Player>().ID;
        game.Pair.Server.Game.Act(0, turn =>
        {
            var somebody = turn.StandIn(name);
            id = somebody.Account.Id;
            var message = new SendChatMessageData { Message = text };
            var alone = new ChatOpenChannelRequestModel { OtherPlayerId = own };
            // Without isPrivate, the message names no channel and the server chooses it.
            if (isPrivate) message.Channel = ((ChatOpenChannelResponseModel)somebody.Ask(chat_private_open, alone)).ChannelId;
            somebody.Ask(chat, message);
        });
        // The client needs this time to receive and show the message.
        game.Wait(Moment);
        return id;
    }

    [Fact]
    public void He_accepts_the_rules_is_answered_and_talks_with_somebody_alone() => Walk.Through("middle", game =>
    {
        // Whoever does not accept them is led out again.
        game.Wait(Chatter).Tap("Chat").See("Chat 1 rules").Tap("Done").Wait(Moment);
        Assert.Equal(Driver.Town, Sight.Node);
        game.Tap("Chat").Tap(Accept).Tap("Done").Wait(Moment).Expect("Market square").See("Chat 2 square");

        // The tags must appear as typed and not as bold text.
        game.Tap("line").Type("Hello <b>everybody</b>!").Press(Key.Enter).Wait(Moment).Expect("Hello <b>everybody</b>!");
        // Counted once his own line is there, so the one more after 20 seconds is the answer, and
        // it comes only once.
        int before = game.Get<ChannelsData>().GetChannel("general").ReceivedMessages.Count;
        game.Wait(Chatter / 2);
        Assert.Equal(before + 1, game.Get<ChannelsData>().GetChannel("general").ReceivedMessages.Count);

        Say(game, "Mira", "Psst! Over here.", isPrivate: true);
        game.Expect("Mira").See("Chat 3 unread").Tap("Mira").Wait(Moment).Expect("Psst! Over here.").See("Chat 4 private");
        Assert.Equal(0, game.Get<ChannelsData>().TotalNewMessagesCount);
        game.Back();
        Assert.Equal(Driver.Town, Sight.Node);
    });
}
