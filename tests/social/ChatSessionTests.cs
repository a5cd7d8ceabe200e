/*
 * Plays the chat as a user would: the Driver taps, types and waits in a running client, and the
 * tests compare what the screen and the chat's models then contain. Say makes bots write on the
 * server that belongs to the same session, so messages arrive from outside while the player does
 * something else. All but the first test set the preference for the accepted rules beforehand,
 * because the chat otherwise opens with the rules. Screen and Prefs are static and thus shared,
 * and the common collection keeps these tests from running at the same time as others in it.
 */
namespace Korvo.Tests.Social;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tasks;
using static Korvo.Remote.RemoteEventName;

/// <summary>Sessions in which the player uses the chat.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ChatSessionTests
{
    const string Accept = "I have read this and agree to it";

    /// <summary>
    /// Time for a request and its answer to show on the screen, and for the pause the chat demands
    /// between two messages.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3);
    /// <summary>
    /// Time for bots to act by themselves. Half of it, 20 seconds, brings one public message in the
    /// first test, and all of it is enough for Mira to accept a friend request.
    /// </summary>
    static readonly TimeSpan Chatter = TimeSpan.FromSeconds(40);

    /// <summary>Lets a bot write a message.</summary>
    static int Say(Driver game, string name, string text, bool isPrivate = false)
    {
        // Assigned inside the turn and returned, so that a test can refer to the author later, for
        // example to mute him.
        int id = 0;
        int own = game.GetService<Player>().ID;
        // The bot acts directly on the server, without a client. If the server refuses the
        // message, the Refusal reaches the caller of Say, which the test for moderators relies on.
        game.Pair.Server.Game.RunRealmTurn(turn =>
        {
            var somebody = turn.GetOrCreateBot(name);
            id = somebody.Account.Id;
            var message = new SendChatMessageData { Message = text };
            var alone = new ChatOpenChannelRequestModel { OtherPlayerId = own };
            // Without a channel, the message goes to the public one. For a private message, the
            // bot first opens the channel with the player and writes to the ID in the reply. This
            // also works if the channel already exists.
            if (isPrivate)
                message.Channel = somebody
                    .ExecuteRequest<ChatOpenChannelResponseModel>(chat_private_open, alone)
                    .ChannelId;
            somebody.ExecuteRequest(chat, message);
        });
        // Lets the client receive and show the message. Each call therefore takes three seconds of
        // game time, which matters in loops: eight messages take 24 seconds.
        game.Wait(Moment);
        return id;
    }

    [Fact]
    public void The_player_accepts_the_rules_and_chats_in_public_and_in_private() =>
        PlaySession.Middle.Run(game =>
        {
            // "Done" works only after the rules were accepted. Otherwise, the player can only leave the chat.
            game.Wait(Chatter)
                .Tap("Chat")
                .CheckScreen("Chat 1 rules")
                .TapWithoutWaiting("Done")
                .Wait(Moment)
                .ExpectVisible("How we talk here");
            // Leaving without agreeing must lead back to the town, and the rules must appear again
            // at the next visit.
            game.GoBack().Wait(Moment);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            game.Tap("Chat")
                .Tap(Accept)
                .Tap("Done")
                .Wait(Moment)
                .ExpectVisible("Market square")
                .CheckScreen("Chat 2 square");

            // The tags must be visible as typed and not turn the word bold.
            game.Tap("line")
                .TypeText("Hello <b>everybody</b>!")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Hello <b>everybody</b>!");
            // Counted after the player's own message has arrived, so the one that is added in the
            // next 20 seconds is someone else's. The test fails if the others are silent, but also
            // if they talk too much.
            int before = game.GetService<ChannelsData>().GetChannel("general").ReceivedMessages.Count;
            game.Wait(Chatter / 2);
            Assert.Equal(before + 1, game.GetService<ChannelsData>().GetChannel("general").ReceivedMessages.Count);

            Say(game, "Mira", "Psst! Over here.", isPrivate: true);
            game.ExpectVisible("Mira").CheckScreen("Chat 3 unread").Tap("Mira").Wait(Moment);
            game.ExpectVisible("Psst! Over here.").CheckScreen("Chat 4 private");
            // Texts of the public channel must not appear in a private one.
            Assert.DoesNotContain("Good to have you here", Screen.Texts);
            // Opening the channel has marked its message as read. The next one arrives while the
            // channel is open and must not count as new at all.
            Assert.Equal(0, game.GetService<ChannelsData>().TotalNewMessagesCount);
            Say(game, "Mira", "Have you seen the goose?", isPrivate: true);
            Assert.Equal(0, game.GetService<ChannelsData>().TotalNewMessagesCount);

            // A message that is sent too soon after the last one stays in the text field.
            game.Tap("Market square")
                .Tap("line")
                .TypeText("Fresh bread!")
                .TapWithoutWaiting("send")
                .TapWithoutWaiting("send");
            // The first Enter comes too soon after "Fresh bread!", so the text must wait in the
            // field. Three seconds later, the second Enter sends it. Had the first one cleared the
            // field, "And cake!" would never appear.
            game.TypeText("And cake!").PressKey(Key.Enter).Wait(Moment).PressKey(Key.Enter).Wait(Moment);
            Assert.Contains(game.GetService<ChatModel>().Messages, line => line.Message == "And cake!");
            game.GoBack();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Tapping_a_message_opens_the_actions_for_its_author() =>
        PlaySession.Middle.Run(game =>
        {
            // Has to be set before the chat is opened, or the rules would cover the messages.
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            int mira = Say(game, "Mira", "Who has seen the goose?");
            Say(game, "Oswin", "Goose? Never heard of it.");
            game.Tap("Chat")
                .Tap("Who has seen the goose?")
                .CheckScreen("Chat 5 writer")
                .Tap("Add friend")
                .ExpectVisible("Withdraw request");
            // The button must work in both directions, so the request is withdrawn and made again.
            // Mira then has 40 seconds to accept it.
            game.Tap("Withdraw request").ExpectVisible("Add friend").Tap("Add friend").Wait(Chatter);
            Assert.True(game.GetService<FriendsController>().IsFriend(mira));
            Assert.Empty(Screen.FindObjects("Withdraw request"));

            // The message isn't tapped again after the visit, so the chat must still know that
            // Mira was selected when "Private message" is tapped.
            game.Tap("Visit").Wait(Moment).ExpectVisible("Mira").GoBack().ExpectVisible("Market square");
            game.Tap("Private message")
                .Wait(Moment)
                .ExpectVisible("Nobody has said anything here yet. The first word is yours.")
                .CheckScreen("Chat 10 empty");
            Assert.Equal(ChannelTypes.Private, game.GetService<ChannelsData>().SelectedChannel.ChannelType);

            game.Tap("line").TypeText("Was it yours?").PressKey(Key.Enter).Wait(Moment).ExpectVisible("Was it yours?");
            // The hint for an empty channel must give way to the first message.
            Assert.Empty(Screen.FindObjects("Nobody has said anything here yet. The first word is yours."));

            game.Tap("Market square").Tap("Goose? Never heard of it.").Tap("Mute");
            // Exactly one message may be muted, which is Oswin's. Mira's in the same channel must
            // stay as it is.
            Assert.Single(
                game.GetService<ChannelsData>().GetChannel("general").ReceivedMessages,
                message => message.IsMuted
            );
            game.Tap("Report message")
                .Wait(Moment)
                .ExpectVisible("You've reported this message. The moderators will look at it.")
                .CheckScreen("Chat 6 reported");
            // A reported message vanishes for the player who reported it, both from the screen and
            // from the model behind it.
            Assert.Empty(Screen.FindObjects("Goose? Never heard of it."));
            Assert.DoesNotContain(
                game.GetService<ChatModel>().Messages,
                line => line.Message == "Goose? Never heard of it."
            );
        });

    [Fact]
    public void A_moderator_can_remove_messages_and_silence_their_authors() =>
        PlaySession.Middle.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            // The chat's text field also takes commands. This one makes the player a moderator,
            // which shows in the additional channel.
            game.Tap("Chat")
                .Tap("line")
                .TypeText("!adm moderator")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Moderators");
            int oswin = Say(game, "Oswin", "Buy my geese!");
            game.Tap("Buy my geese!").CheckScreen("Chat 7 moderator").Tap("Silence").Tap("Yes").Wait(Moment);
            // Say passes on the server's refusal, so the silence is checked on the server and not
            // only in the client.
            Assert.Throws<Refusal>(() => Say(game, "Oswin", "Geese!"));
            // The actions for "Buy my geese!" are still open after the silence, so no second tap
            // on the message is needed. A notice takes the place of the removed text.
            game.Tap("Remove message")
                .Tap("Yes")
                .Wait(Moment)
                .ExpectVisible("A moderator removed this message.")
                .CheckScreen("Chat 8 removed");
        });

    [Fact]
    public void Each_channel_keeps_its_scroll_position_unless_it_was_at_the_end() =>
        PlaySession.Middle.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            // Provides a second channel to switch to and back from.
            Say(game, "Mira", "Psst!", isPrivate: true);
            // All 30 lines are written in one turn. With Say they would take 90 seconds of game
            // time, in which others could write as well.
            game.Pair.Server.Game.RunRealmTurn(turn =>
            {
                for (int line = 1; line <= 30; line++)
                    turn.AddMessage(
                        "general",
                        new() { Writer = turn.GetOrCreateBot("Oswin").Account.Id, Text = $"Line {line}" }
                    );
            });
            game.Wait(Moment)
                .Tap("Chat")
                .Tap("Market square")
                .ExpectVisible("Line 30")
                .Scroll("messages", -4)
                .Scroll("messages", -4)
                .Wait(Moment);
            string[] GetVisibleLines() => [.. Screen.Texts.Where(text => text.StartsWith("Line ")).Order()];
            var seen = GetVisibleLines();
            Assert.DoesNotContain("Line 30", seen);

            // The player is reading further up, so a new message must not move the view.
            Say(game, "Oswin", "Line 31");
            Assert.Equal(seen, GetVisibleLines());
            // The height of the upper rows is estimated by those of the other channel, so a few pixels may differ.
            game.Tap("Mira")
                .ExpectVisible("Psst!")
                .Tap("line")
                .TypeText("Only for you")
                .Tap("Market square")
                .ExpectVisible(seen[3]);
            // The unsent text belongs to Mira's channel. It must be absent here and reappear
            // there, while the position in this channel stays the same.
            Assert.DoesNotContain("Only for you", Screen.Texts);
            game.Tap("Mira").ExpectVisible("Only for you").Tap("Market square").ExpectVisible(seen[3]);
            // The position must also outlast leaving the chat, not only a change of the channel.
            game.ReturnToTown().Tap("Chat").ExpectVisible(seen[3]);

            // The player sees his own message, wherever he was reading.
            game.Tap("line")
                .TypeText("Is it over?")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Is it over?")
                .ExpectVisible("Line 31");
            // His own message took the player to the end, so the view must follow new ones again.
            int oswin = Say(game, "Oswin", "Line 32");
            game.ExpectVisible("Line 32");

            // Messages of a player who was muted must not stop the scrolling.
            game.GetService<ChannelsData>().GetChannel("general").SutMuteStatusForOwner(oswin, true);
            Say(game, "Oswin", "Line 33");
            Say(game, "Mira", "Has anybody seen the goose?");
            game.ExpectVisible("Has anybody seen the goose?");

            // If the player has left the channel at its end, he returns to the newest messages.
            game.ReturnToTown();
            for (int line = 1; line <= 8; line++)
                Say(game, "Mira", $"Goose {line}");
            game.Tap("Chat").ExpectVisible("Goose 8");
            Say(game, "Mira", "Found it.");
            game.ExpectVisible("Found it.");

            // A message that loses the one above it must show the name itself, without moving others out of view.
            Say(game, "Mira", "She sat in the well.");
            // Reporting hides "Found it." and leaves "She sat in the well." as the message that
            // has to show Mira's name.
            game.Tap("Found it.").Wait(Moment).Tap("Report message").Wait(Moment);
            Say(game, "Mira", "Poor goose.");
            // The second text is typed without another tap on the field, so the field must keep
            // the focus when the button is used for sending.
            game.ExpectVisible("Poor goose.").Tap("line").TypeText("Poor well!").Tap("Send").TypeText("Did she sing?");
            game.ExpectVisible("Poor well!").ExpectVisible("Did she sing?");
        });

    [Fact]
    public void A_deleted_channels_draft_never_appears_in_the_next_channel() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The client reports this error when the selected channel vanishes, which this test
            // brings about on purpose.
            game.AllowErrors("Active channel deleted");
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            for (int line = 1; line <= 8; line++)
                Say(game, "Mira", $"Goose {line}");
            // Leaves the public channel at its end, so that "Goose 8" must be visible again when
            // the chat falls back to it.
            game.Tap("Chat").Tap("The Merry Hammers").Tap("Market square").ExpectVisible("Goose 8");
            game.Tap("The Merry Hammers")
                .Tap("line")
                .TypeText("They must not hear this")
                .ExpectVisible("They must not hear this");
            // The clan's channel vanishes while its text field still holds a draft. The wait is
            // short, so that the following keys arrive shortly after the change.
            game.RunTurn(turn => turn.LeaveClan(turn.FindClan()))
                .Wait(0.5)
                .ExpectText("You're no longer part of this group.");
            // This Enter would send the draft if it had moved on to another channel. The next
            // lines try the same with new text, by key and by button.
            game.PressKey(Key.Enter).TypeText("Nor what they must not hear next").PressKey(Key.Enter);
            game.TapWithoutWaiting("send").TypeText("They must not hear the end").PressKey(Key.Enter).Wait(Moment);
            game.ExpectVisible("Goose 8");
            // All three texts contain these words, so one search finds any of them, whether sent
            // or still in a field.
            Assert.DoesNotContain(Screen.Texts, text => text.Contains("must not hear"));
        });

    [Fact]
    public void Text_for_a_private_chat_never_goes_to_the_public_channel() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            // The player can type right after opening the chat, without tapping the field. The
            // steps below check when this must not happen.
            game.Tap("Chat")
                .TypeText("Good evening")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Good evening")
                .ReturnToTown();
            Say(game, "Mira", "Where are you?", isPrivate: true);
            // Mira's message is unread and no channel has been chosen yet, so it's unclear whom
            // the text is for. It must be dropped until the player taps Mira.
            game.Tap("Chat").TypeText("At the well");
            Assert.DoesNotContain("At the well", Screen.Texts);
            game.Tap("Mira").TypeText("At the well").ExpectVisible("At the well");

            // A tap on a message must not interrupt the player's own text.
            game.Tap("Where are you?").TypeText("!").ExpectVisible("At the well!");

            // The text must not appear in the channel of another friend.
            game.ReturnToTown();
            Say(game, "Oswin", "What shall we give Mira?", isPrivate: true);
            game.Tap("Chat").TypeText("A goose");
            // Searches for a part of the text, because it could also have been appended to the
            // draft for Mira, as in "At the well!A goose".
            Assert.DoesNotContain(Screen.Texts, text => text.Contains("A goose"));

            // Nor may it appear elsewhere while a private channel opens slowly.
            game.Tap("Market square").TypeText("Good night");
            Say(game, "Ida", "Who is Mira?");
            // Delays the server only after the actions are open, so the opening of the private
            // channel is what becomes slow.
            game.Tap("Who is Mira?").Pair.Server.Delay = TimeSpan.FromSeconds(2);
            // The text and Enter come within the two seconds in which the new channel isn't there
            // yet. Six seconds are enough for the channel to open, and then the same text must be
            // accepted.
            game.TapWithoutWaiting("Private message").TypeText("My friend").PressKey(Key.Enter).Wait(6);
            Assert.DoesNotContain(game.GetService<ChatModel>().Messages, line => line.Message.Contains("My friend"));
            game.TypeText("My friend").ExpectVisible("My friend");
        });

    [Fact]
    public void A_chat_draft_survives_a_lost_connection() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            game.Tap("Chat").Tap("line").TypeText("Good evening").ExpectVisible("Good evening");
            // The connection is lost right after typing, before the text was sent. Reopening the
            // chat must show the clan's channel with this draft.
            game.Tap("The Merry Hammers").TypeText("Has anybody").Pair.Server.DropConnections();
            game.WaitForRecovery().ReturnToTown().Tap("Chat").ExpectVisible("Has anybody");

            // After a restart, the text for the clan must not appear in the public channel.
            game.GetService<TaskFactory>().Create<RestartTask>().Start();
            game.WaitForRecovery().ReturnToTown().Tap("Chat").TypeText("seen my hat?");
            Assert.DoesNotContain("seen my hat?", Screen.Texts);
            game.Tap("The Merry Hammers").TypeText("seen my hat?").ExpectVisible("seen my hat?");

            // The chat must open with the selected friend, even if others have written, or the rules must be accepted
            // first.
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{false}");
            // The friend is chosen before the rules appear, so the choice must outlast them: "Was
            // it" is typed right after "Done", without a tap on a channel.
            game.ReturnToTown().Tap("Friends").Tap("Corwin Silverlock").Tap("Private message");
            game.Tap(Accept).Tap("Done").TypeText("Was it");
            // Corwin isn't tapped again, and the draft isn't either. The new text must join the
            // old one: "Was it" and " you?" become "Was it you?".
            game.ReturnToTown().Tap("Friends").Tap("Private message").TypeText(" you?").ExpectVisible("Was it you?");
        });

    [Fact]
    public void The_player_can_chat_in_the_arena_without_opening_the_chat_screen() =>
        PlaySession.Late.Run(game =>
        {
            Say(game, "Oswin", "Who is next?");
            game.SendUiMessage("show_pvp_screen_node");
            Assert.Empty(Screen.FindObjects("Oswin: Who is next?")); // He has not accepted the rules of the chat.
            game.ReturnToTown();
            // The arena is opened anew after this, so that it takes the accepted rules into
            // account.
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            game.SendUiMessage("show_pvp_screen_node")
                .ExpectVisible("Oswin: Who is next?")
                .Tap("answer")
                .TypeText("Me!")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Old Bartholomew: Me!")
                .CheckScreen("Chat 9 arena");

            // The newest message is below the others and visible, until the player scrolls up.
            for (int line = 1; line <= 9; line++)
                Say(game, "Oswin", $"Line {line}");
            // Y grows upwards, so a smaller value means further down. Assert.Single also makes
            // sure that the line is on the screen exactly once.
            float HeightOf(string line) =>
                Screen.GetVisibleRect(Assert.Single(Screen.FindObjects("Oswin: " + line))).Center.Y;
            Assert.True(HeightOf("Line 9") < HeightOf("Line 8"));
            // This test never writes that message, so it was there before. New lines must be added
            // behind the older ones and not replace them.
            Assert.Equal("Has anybody seen my hat?", game.GetService<ChatModel>().Lines[0].Message);
            game.Scroll("lines", -3);
            Say(game, "Oswin", "Line 10");
            Assert.Empty(Screen.FindObjects("Oswin: Line 10"));
            game.Tap("answer")
                .TypeText("Here!")
                .PressKey(Key.Enter)
                .Wait(Moment)
                .ExpectVisible("Old Bartholomew: Here!");

            // During the search for an opponent, the chat is beside the button that ends the search.
            game.TapWithoutWaiting("Find an opponent")
                .Wait(Moment)
                .ExpectVisible("Cancel")
                .CheckScreen("Chat 10 search");
        });
}
