/*
 * Plays the social side of the game through its real screens: visits, friend requests, duels,
 * renames and the invitation reminder. Each test starts from a PlaySession preset and gets a
 * Driver, on which it chains taps and expected texts; it then often compares client services or
 * server records. Other players act through turns run on the local server under their own ID, with
 * GetOnlineFriends supplying IDs and Challenge sending duel offers. Screen, DialogWindow and Prefs
 * are reached statically, and xunit runs the tests of one collection one after another, so these
 * tests never touch them at the same time.
 */
namespace Korvo.Tests.Social;

using System.Globalization;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>Sessions with the player's friends.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FriendSessionTests
{
    [Fact]
    public void A_player_on_the_leaderboard_can_be_visited_and_befriended() =>
        PlaySession.Late.Run(game =>
        {
            // Taken before the visit and compared at the end: looking at another player's heroes
            // must not change the power of the player's own deck.
            int power = game.GetService<UnitStorage>().UnitsPowerForDeck;
            game.Tap("Battle")
                .Tap("Arena")
                .Tap("Leagues")
                .Tap("Ranking")
                .Tap("Visit")
                .ExpectVisible("Add friend")
                .CheckScreen("other player");
            game.Tap("Heroes").ExpectVisible("Best squad").Wait(1).CheckScreen("other player heroes");
            // The first GoBack leaves the single hero, the second the hero list, so that
            // Investments can be tapped on the profile.
            game.Tap("PublicHeroCard").CheckScreen("other player hero").GoBack().GoBack();
            game.Tap("Investments").ExpectVisible("The Long Wagons").CheckScreen("other player investments").GoBack();
            // No turn in this test answers the request; the button has to change from a pending
            // request to a friendship within the eight seconds.
            game.Tap("Add friend")
                .ExpectVisible("Withdraw request")
                .Wait(8)
                .ExpectVisible("Your friend")
                .ReturnToTown();
            Assert.Equal(power, game.GetService<UnitStorage>().UnitsPowerForDeck);
        });

    [Fact]
    public void A_profile_that_fails_to_load_shows_a_message_and_can_be_reopened() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("error_player_not_found");
            // Only one request fails. The same visit therefore works when it is repeated below,
            // which shows that the failure leaves nothing behind that blocks the profile.
            game.Pair.Server.Game.FailNextRequest(RemoteEventName.friends_statistics, "error_player_not_found");
            game.Tap("Friends").Tap("Visit").ExpectVisible("That player doesn't exist.").Tap("OK").Wait(4);
            game.ExpectVisible("This profile isn't answering.")
                .CheckScreen("other player missing")
                .GoBack()
                .Tap("Visit")
                .ExpectVisible("Your friend");
            // The heroes tab depends on a different request from the profile itself. When it
            // fails, the profile already loaded must stay on screen, and the second tap on the tab
            // must load the heroes.
            game.Pair.Server.Game.FailNextRequest(RemoteEventName.player_public, "error_player_not_found");
            game.Tap("heroes")
                .ExpectVisible("That player doesn't exist.")
                .Tap("OK")
                .ExpectVisible("Your friend")
                .Tap("heroes")
                .ExpectVisible("Best squad")
                .ReturnToTown();
        });

    [Fact]
    public void Friend_requests_can_be_answered_and_other_players_found() =>
        PlaySession.Late.Run(game =>
        {
            var friends = game.GetService<FriendsStorage>();
            // The count goes up by one for the accepted request and back down when a friend is
            // removed at the end. With 5 friends at the start it reads 5, then 6, then 5.
            int before = friends.Friends.Count;
            game.Tap("Friends")
                .CheckScreen("friends")
                .Tap("Requests")
                .ExpectVisible("They'd like to be your friends")
                .CheckScreen("friends requests")
                .Tap("Block")
                .Tap("Yes");
            // Reads the account on the server, so the block must have arrived there and not just
            // changed the screen. Single also requires that nobody was blocked before.
            Assert.Single(game.Pair.RunTurn(turn => turn.Account.FriendLists.Blocked));
            game.Tap("Accept");
            game.ExpectVisible("New friend")
                .Tap("Decline all")
                .Tap("Yes")
                .ExpectVisible("No requests")
                .CheckScreen("friends no requests");
            // One request was blocked, one accepted and the rest declined; just the accepted one
            // may add a friend, and none may stay in the list.
            Assert.Equal(before + 1, friends.Friends.Count);
            Assert.Empty(friends.ReceivedRequests);

            game.Tap("tabs/Friends")
                .Tap("name")
                .TypeText("zzz")
                .Wait(1)
                .ExpectVisible("No player by that name")
                .CheckScreen("friends nobody found");
            // Four lower-case letters from the surname are enough to find the player. The second's
            // wait after typing gives the search time to answer before its result is checked.
            game.Tap("clear")
                .Tap("name")
                .TypeText("ashf")
                .Wait(1)
                .ExpectVisible("Fenna Ashford")
                .CheckScreen("friends found")
                .Tap("Add friend");
            // Withdrawing the request keeps this player out of the friend count, which the last
            // assertion relies on.
            game.ExpectVisible("Withdraw request").Tap("Withdraw request").Wait(3).ExpectVisible("Request removed");
            game.Tap("clear").ExpectVisible("Your friends");
            game.Tap("name")
                .TypeText("petra lark")
                .Wait(1)
                .Tap("Unfriend")
                .Tap("Yes")
                .ExpectVisible("You're no longer friends.")
                .ExpectVisible("Add friend")
                .ReturnToTown();
            Assert.Equal(before, friends.Friends.Count);
        });

    [Fact]
    public void After_a_duel_the_defeated_friend_asks_for_revenge() =>
        PlaySession.Late.Run(game =>
        {
            // The player has to win, since it is the defeated side that asks for revenge.
            game.MakeHeroesUnbeatable();
            // The first friend in the storage must also be the one whose Duel button is tapped
            // first, or the name expected after the battle would be wrong.
            string rival = game.GetService<FriendsStorage>().Friends[0].Name;
            game.Tap("Friends")
                .Tap("Duel")
                .ExpectVisible("Waiting…")
                .CheckScreen("duel proposed")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel");
            game.WaitForPlacement().FightUntilResult().ExpectVisible("Against " + rival).ReturnToTown();
            // The test sends no challenge of its own here: the invitation must follow from the
            // lost duel once the player is back in town.
            game.WaitUntil(() => Screen.CurrentNode == "ShowDuelInvitePopupNode", "the revenge")
                .WaitForIdle()
                .ExpectVisible("A challenge!")
                .CheckScreen("duel invitation")
                .Tap("Decline");
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");
            Assert.True(game.GetService<FriendsDuelController>().IsCanSendDuelInvite);
        });

    [Fact]
    public void The_displayed_power_of_a_friend_ignores_the_players_hero_limit() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The player himself can fight with only two heroes.
            game.RunTurn(turn =>
            {
                // The limit is changed first, because the refresh and the profile event that
                // follow are there to pass on the new value.
                turn.Account.Limits.BattleHeroLimit = 2;
                turn.Refresh(RemoteEventName.player_limit);
                turn.Publish(new PublicProfileChanged());
            });
            // Formatted as the screen shows it, with grouped digits and no decimals: 12345 becomes
            // "12,345". The same text must appear on the profile and on the heroes tab.
            string power = game.GetService<FriendsStorage>()
                .Friends[0]
                .Power.ToString("N0", CultureInfo.InvariantCulture);
            game.Tap("Friends")
                .Tap("Visit")
                .ExpectVisible(power)
                .Tap("heroes")
                .ExpectVisible("Best squad")
                .ExpectVisible(power)
                .ReturnToTown();
        });

    [Fact]
    public void A_changed_player_name_is_shown_everywhere_at_once() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Old Bartholomew")
                .Tap("Rename")
                .TypeText("Ada Lovelock")
                .Tap("Save")
                .ReturnToTown()
                .Tap("Friends");
            // The friend list is already open when the server renames the friend, so the new name
            // must reach a screen that is being displayed. At least one friend has to be online,
            // or the index fails.
            int friend = GetOnlineFriends(game)[0];
            game.Pair.Server.Game.RunTurn(friend, turn => turn.RenamePlayer("Mira Quickstep"));
            game.WaitForIdle()
                .ExpectVisible("Mira Quickstep")
                .ReturnToTown()
                .Tap("Clan")
                .Tap("Members")
                .ExpectVisible("Ada Lovelock");
            // Picks a clan member other than the player, whose own new name was checked just
            // above, and renames them while the member list is open.
            int mate = game.GetService<ClansStorage>()
                .PlayerClan.Members.First(member => !member.IsPlayerMemberEntity)
                .ID;
            game.Pair.Server.Game.RunTurn(mate, turn => turn.RenamePlayer("Tarn Oakhand"));
            game.WaitForIdle().ExpectVisible("Tarn Oakhand");
        });

    [Fact]
    public void A_double_click_on_a_challenge_does_not_withdraw_it() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Friends").WaitForIdle();
            // The position is looked up once, while the button still reads "Duel". The second tap
            // goes to the same point a tenth of a second later, whatever is displayed there by
            // then.
            var place = Driver.GetScreenPoint("Duel");
            game.TapWithoutWaiting(place).Wait(0.1).TapWithoutWaiting(place).ExpectVisible("Waiting…");
            // A deliberate tap one second later must still withdraw the challenge, so only the
            // quick repeat is ignored.
            game.Wait(1).Tap("withdraw").ExpectVisible("Duel").ReturnToTown();
            Assert.True(game.GetService<FriendsDuelController>().IsCanSendDuelInvite);
        });

    [Fact]
    public void A_dialog_of_the_town_closes_when_a_duel_starts() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Tapping without waiting leaves time to open the Unfriend question while the
            // challenge is pending. The question is left unanswered, so it is the start of the
            // duel that has to close it.
            game.Tap("Friends")
                .WaitForIdle()
                .TapWithoutWaiting("Duel")
                .Tap("Unfriend")
                .ExpectVisible("Yes")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
                .WaitForPlacement();
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Fact]
    public void Warnings_about_premium_and_leaving_the_forge_close_when_a_duel_starts() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            const string text = "message.warning";
            var dialog = DialogWindow.Instance;
            Action[] warnings =
            [
                () => dialog.ShowPremiumWarningMessage(text, text, onOk: null, onCancel: null),
                () => dialog.ShowExitMiniGameWarningMessage(text, text, onOk: null, onCancel: null, onClose: null),
            ];
            // Each warning is opened and then met with the signal of a starting duel. The check
            // follows with no wait between, so the dialog must close while the event is being
            // raised. The callbacks can be null because no button is pressed.
            Assert.All(
                warnings,
                show =>
                {
                    show();
                    game.GetService<GameMessenger>().RaiseEvent(new BattleLoadStartSignal(BattleType.DUEL));
                    Assert.False(DialogWindow.IsAnyShowed);
                }
            );
        });

    [Fact]
    public void Declining_a_challenge_affects_only_the_one_in_the_popup() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Two online friends are required; with fewer, the array is shorter and reading the
            // second one throws.
            int[] friends = GetOnlineFriends(game);
            game.WaitForIdle();
            Challenge(game, friends[0]);
            game.WaitUntil(() => Screen.CurrentNode == "ShowDuelInvitePopupNode", "the invitation");
            // Arrives while the popup still shows the first friend's challenge, so Decline must
            // apply to that one and leave this one standing.
            Challenge(game, friends[1]);
            game.WaitForIdle().Tap("Decline").WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");
            Assert.Equal(friends[1], game.GetService<FriendsDuelController>().GetLastDuelData().FriendId);
            // The server must agree with the client. The limit of 9 is well above the single offer
            // expected, so a leftover offer would be returned too and make Single throw.
            Assert.Equal(
                friends[1],
                game.Pair.Server.Game.RunRealmTurn(turn =>
                    turn.GetRecords<DuelOffer>().GetTop(nameof(DuelOffer.From), 9).Single().From
                )
            );
        });

    [Fact]
    public void A_challenge_is_shown_again_if_another_one_closes_its_popup() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            int[] friends = GetOnlineFriends(game);
            game.Tap("Chat");
            Challenge(game, friends[0]);
            game.WaitForIdle().ExpectVisible("A challenge!");

            // The second challenge is withdrawn by its own sender, as the turn runs under that
            // friend's ID. The first friend's offer remains open throughout.
            Challenge(game, friends[1]);
            game.Pair.Server.Game.RunTurn(
                friends[1],
                turn => turn.ExecuteRequest(RemoteEventName.try_cancel_battle_duel, new DuelClientRequestModel())
            );
            // Waiting for the town first matters: the popup is already open, so waiting for it
            // alone could succeed at once without proving that it closed and came back.
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                .WaitUntil(() => Screen.CurrentNode == "ShowDuelInvitePopupNode", "the first challenge")
                .WaitForIdle()
                .Tap("Decline");
            // One challenge was withdrawn and the other declined, so none may be left.
            Assert.Null(game.GetService<FriendsDuelController>().GetLastDuelData());
        });

    [Fact]
    public void A_challenge_opens_a_popup_unless_the_challenger_is_already_visible() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            int friend = GetOnlineFriends(game)[0];
            game.Tap("Friends");
            Challenge(game, friend);
            // With the friend list open, the challenge appears there instead of in a popup. The 70
            // seconds let it run out before the same friend sends another.
            game.WaitForIdle().ExpectVisible("To arms!").Wait(70); // A challenge ends after a minute.

            // The requests tab doesn't show the challenger among the friends, so this time the
            // popup must open.
            game.Tap("Requests");
            Challenge(game, friend);
            game.WaitForIdle()
                .ExpectVisible("A challenge!")
                .Tap("Decline")
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");

            game.Tap("Chat");
            Challenge(game, friend);
            // This popup is left unanswered; when the challenge expires it must close by itself
            // and leave the player in town.
            game.WaitForIdle().ExpectVisible("A challenge!").Wait(70);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // The friend writes in the chat so that the player has a message to tap and can
            // challenge its sender from there.
            game.Pair.Server.Game.RunTurn(
                friend,
                turn => turn.ExecuteRequest(RemoteEventName.chat, new SendChatMessageData { Message = "Afraid?" })
            );
            game.Tap("Chat").Tap("Afraid?").Tap("Duel").WaitForIdle();
            // Once the challenge is sent, the Duel button must be gone; cancelling through the
            // controller, not the screen, must bring it back.
            Assert.Empty(Screen.FindObjects("Duel"));
            game.GetService<FriendsDuelController>().CancelDuel(friend);
            game.WaitForIdle().ExpectVisible("Duel");
        });

    /// <summary>
    /// Asks the server, as the player, for at most two friends who are online, in the order of the
    /// account's list. ToArray runs the lazy query inside the turn, while the turn it reads from is
    /// still in use.
    /// </summary>
    static int[] GetOnlineFriends(Driver game) =>
        game.Pair.Server.Game.RunTurn(
            game.GetService<Player>().ID,
            turn => turn.Account.FriendLists.Friends.Where(id => turn.ForPlayer(id).IsOnline()).Take(2).ToArray()
        );

    /// <summary>
    /// The roles are swapped: the turn runs as the friend, and FriendId names the player as the one
    /// being challenged.
    /// </summary>
    static void Challenge(Driver game, int friend) =>
        game.Pair.Server.Game.RunTurn(
            friend,
            turn =>
                turn.ExecuteRequest(
                    RemoteEventName.try_create_duel_battle,
                    new DuelClientRequestModel { FriendId = game.GetService<Player>().ID }
                )
        );

    [Fact]
    public void The_reminder_to_invite_friends_can_be_turned_off() =>
        PlaySession.New.Run(game =>
        {
            // Answering "Later" must keep the reminder, which the second tap on it proves. It may
            // disappear only after "again" is ticked and the question is confirmed.
            game.Tap("invite")
                .CheckScreen("referrals question")
                .Tap("Later")
                .Tap("invite")
                .Tap("again")
                .Tap("Go ahead");
            game.ExpectVisible("Invite your friends").CheckScreen("referrals").Tap("Close").WaitForIdle();
            Assert.Empty(Screen.FindObjects("invite"));
            game.Tap("links").ExpectVisible("For craftsmen").CheckScreen("social pages").GoBack();
        });

    [Fact]
    public void A_resumed_duel_still_shows_the_opponents_name() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            string rival = game.GetService<FriendsStorage>().Friends[0].Name;
            game.Tap("Friends")
                .Tap("Duel")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
                .WaitForPlacement()
                .PlaceHeroes()
                .StartRound();
            // The round has started before the client is restarted, so the new client must return
            // to the battle itself and not to the placement of heroes.
            game.Pair.RestartClient().Client.Start();
            game.WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the return to the battle")
                .WaitForIdle()
                .ExpectVisible(rival)
                .GiveUp()
                .ExpectVisible("Against " + rival)
                .ReturnToTown();
        });

    [Fact]
    public void The_ranking_in_the_arena_leads_to_profiles_and_back() =>
        PlaySession.Late.Run(game =>
        {
            // Set on the server before the battle, so that neither the outcome nor the count of
            // wins depends on the state of the saved account.
            game.Pair.RunTurn(turn =>
            {
                turn.MakeHeroesUnbeatable();
                turn.GetUpdatedStanding().ChestWins = 0;
            });
            game.WaitForIdle()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the battle")
                .WaitForPlacement()
                .FightUntilResult();
            // Cancelling the next battle leads back to the arena, where the ranking is opened.
            game.Tap("Next battle")
                .Tap("Cancel")
                .Tap("Ranking")
                .Tap("Visit")
                .ExpectVisible("Add friend")
                .CheckScreen("other player in the arena");
            // Going back twice passes from the heroes to the profile and then to the arena. "Find
            // an opponent" shows that the visit returned there and not to the town.
            game.Tap("Heroes")
                .ExpectVisible("Best squad")
                .GoBack()
                .GoBack()
                .ExpectVisible("Find an opponent")
                .ReturnToTown();
        });
}
