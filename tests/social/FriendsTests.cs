/*
 * Plays friendships, profiles, duels and rankings through the client's screens and compares what
 * appears with the state of client and server. Each test passes a script to Through and receives a
 * Driver, whose chained calls tap, wait and check, so their order is the path through the screens.
 * What other players do is caused on the server with Act, in several duel tests through
 * FriendsAround and Challenge. One test begins with Walk.New, the others with Walk.Late. Scripts
 * that use Undrawn contain no See steps.
 */
namespace Korvo.Tests.Social;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Friends as a player meets them, from the town and by taps.</summary>
[Collection(nameof(OneClient))]
public sealed class FriendsTests
{
    [Fact]
    public void A_rival_on_the_leaderboard_can_be_visited_and_becomes_a_friend() =>
        Walk.Late.Through(game =>
        {
            // The player's own power is noted before the visit and compared at the end, because
            // looking at another player's squad must not change the player's own units.
            int power = game.Get<UnitStorage>().UnitsPowerForDeck;
            game.Tap("Battle")
                .Tap("Arena")
                .Tap("Leagues")
                .Tap("Ranking")
                .Tap("Visit")
                .Expect("Ask for friendship")
                .See("other player");
            game.Tap("Heroes").Expect("Best squad").Wait(1).See("other player heroes");
            // The first Back closes the hero and the second one the list of heroes, so the next
            // tap happens on the profile again.
            game.Tap("PublicHeroCard").See("other player hero").Back().Back();
            game.Tap("Investments").Expect("The Long Wagons").See("other player investments").Back();
            // The request can be taken back until the rival accepts it. The wait gives him the
            // time to do so.
            game.Tap("Ask for friendship").Expect("Take back request").Wait(8).Expect("Your friend").GoHome();
            Assert.Equal(power, game.Get<UnitStorage>().UnitsPowerForDeck);
        });

    [Fact]
    public void A_profile_that_does_not_answer_says_so_and_can_be_opened_again() =>
        Walk.Late.Through(game =>
        {
            // The refusals below are deliberate, so their error must be allowed before it occurs.
            game.AllowErrors("error_player_not_found");
            // Only the next friends_statistics request is refused. That is why the second visit,
            // after Back, shows the profile normally.
            game.Pair.Server.Game.RefuseNext(RemoteEventName.friends_statistics, "error_player_not_found");
            game.Tap("Friends").Tap("Visit").Expect("That player doesn't exist.").Tap("OK").Wait(4);
            game.Expect("This profile does not answer.")
                .See("other player missing")
                .Back()
                .Tap("Visit")
                .Expect("Your friend");
            // Now the profile itself loads, and the request behind its heroes fails. The profile
            // must stay open below the message, and a second tap must succeed.
            game.Pair.Server.Game.RefuseNext(RemoteEventName.player_public, "error_player_not_found");
            game.Tap("heroes")
                .Expect("That player doesn't exist.")
                .Tap("OK")
                .Expect("Your friend")
                .Tap("heroes")
                .Expect("Best squad")
                .GoHome();
        });

    [Fact]
    public void Requests_are_answered_and_strangers_found() =>
        Walk.Late.Through(game =>
        {
            var friends = game.Get<FriendsStorage>();
            // The number of friends at the start is not fixed here, so the later checks are
            // relative to it.
            int before = friends.Friends.Count;
            game.Tap("Friends")
                .See("friends")
                .Tap("Requests")
                .Expect("They would like to be your friends")
                .See("friends requests")
                .Tap("Block")
                .Tap("Yes");
            // Asks the server and not the screen, to make sure that the block was really recorded
            // for the account.
            Assert.Single(game.Pair.Act(turn => turn.Account.Circle.Blocked));
            game.Tap("Accept");
            game.Expect("New friend").Tap("Decline all").Tap("Yes").Expect("No requests").See("friends no requests");
            // Of the requests, only the accepted one may add a friend. The blocked and the
            // declined ones add nobody.
            Assert.Equal(before + 1, friends.Friends.Count);
            Assert.Empty(friends.ReceivedRequests);

            game.Tap("tabs/Friends")
                .Tap("name")
                .Type("zzz")
                .Wait(1)
                .Expect("Nobody found by that name")
                .See("friends nobody found");
            game.Tap("clear")
                .Tap("name")
                .Type("ashf")
                .Wait(1)
                .Expect("Fenna Ashford")
                .See("friends found")
                .Tap("Ask for friendship");
            // The request is withdrawn at once, before the stranger can accept it. Otherwise the
            // final count would be one too high.
            game.Expect("Take back request").Tap("Take back request").Wait(3).Expect("Request removed");
            game.Tap("clear").Expect("Your friends");
            // After the friendship ends, the player remains among the search results and can be
            // asked again.
            game.Tap("name")
                .Type("petra lark")
                .Wait(1)
                .Tap("Unfriend")
                .Tap("Yes")
                .Expect("You are no longer friends.")
                .Expect("Ask for friendship")
                .GoHome();
            // One friend was gained by accepting and one was lost by unfriending, so the count is
            // back where it began.
            Assert.Equal(before, friends.Friends.Count);
        });

    [Fact]
    public void A_duel_is_fought_and_the_loser_wants_revenge() =>
        Walk.Late.Through(game =>
        {
            // The rival has to lose, since the second half of the test is about his revenge.
            game.MakeHeroesMighty();
            // The name comes from the first friend in the storage, so the test relies on "Duel"
            // being tapped for that same friend.
            string rival = game.Get<FriendsStorage>().Friends[0].Name;
            game.Tap("Friends")
                .Tap("Duel")
                .Expect("Waiting …")
                .See("duel proposed")
                .Await(() => Sight.Node == "PreBattleScreen", "the duel");
            game.AwaitPlacing().FightToTheEnd().Expect("Against " + rival).GoHome();
            game.Await(() => Sight.Node == "ShowDuelInvitePopupNode", "the revenge")
                .Rest()
                .Expect("A challenge!")
                .See("duel invitation")
                .Tap("Decline");
            game.Await(() => Sight.Node == Driver.Town, "the town");
            // The declined challenge must leave nothing pending that would stop the player from
            // challenging somebody himself.
            Assert.True(game.Get<FriendsDuelController>().IsCanSendDuelInvite);
        });

    [Fact]
    public void A_rivals_squad_is_as_strong_everywhere_however_few_heroes_the_player_can_lead() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The player's own limit is lowered on the server and then passed on to the client.
            // The power is read only afterwards, so a rival's value that wrongly depended on this
            // limit would show up as a difference between the pages.
            game.Act(turn =>
            {
                turn.Account.Limits.BattleHeroLimit = 2;
                turn.Refresh(RemoteEventName.player_limit);
                turn.Announce(new SeenOtherwise());
            });
            // Formatted as the screen shows it, with commas between thousands: 12345 becomes
            // "12,345".
            string power = game.Get<FriendsStorage>().Friends[0].Power.ToString("N0", CultureInfo.InvariantCulture);
            game.Tap("Friends").Tap("Visit").Expect(power).Tap("heroes").Expect("Best squad").Expect(power).GoHome();
        });

    [Fact]
    public void Whoever_calls_himself_otherwise_is_called_so_everywhere_at_once() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Tap("Old Bartholomew").Tap("Rename").Type("Ada Lovelock").Tap("Save").GoHome().Tap("Friends");
            int friend = FriendsAround(game)[0];
            // The friend changes his name while the player is looking at the list, so the new name
            // has to appear without opening the page again.
            game.Pair.Server.Game.Act(friend, turn => turn.Rename("Mira Quickstep"));
            game.Rest().Expect("Mira Quickstep").GoHome().Tap("Clan").Tap("Members").Expect("Ada Lovelock");
            // Skips the player's own entry, because his new name has just been checked in this
            // list.
            int mate = game.Get<ClansStorage>().PlayerClan.Members.First(member => !member.IsPlayerMemberEntity).ID;
            game.Pair.Server.Game.Act(mate, turn => turn.Rename("Tarn Oakhand"));
            game.Rest().Expect("Tarn Oakhand");
        });

    [Fact]
    public void A_double_click_on_a_challenge_does_not_withdraw_it() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Tap("Friends").Rest();
            // The position is stored because the first touch replaces the button. The second touch
            // must hit the same spot, whatever is there by then.
            var place = Driver.PlaceOf("Duel");
            game.Touch(place).Wait(0.1).Touch(place).Expect("Waiting …");
            // After a pause, a tap on the same challenge is intended and does withdraw it.
            game.Wait(1).Tap("withdraw").Expect("Duel").GoHome();
            Assert.True(game.Get<FriendsDuelController>().IsCanSendDuelInvite);
        });

    [Fact]
    public void A_question_of_the_town_does_not_follow_into_a_duel() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The question about unfriending is left open on purpose. The friend accepts the duel
            // meanwhile, and the change of screen has to close the dialog.
            game.Tap("Friends")
                .Rest()
                .Touch("Duel")
                .Tap("Unfriend")
                .Expect("Yes")
                .Await(() => Sight.Node == "PreBattleScreen", "the duel")
                .AwaitPlacing();
            Assert.False(Korvo.UI.DialogWindow.IsAnyShowed);
        });

    [Fact]
    public void The_popup_answers_the_challenge_that_it_shows() =>
        Walk.Late.Undrawn.Through(game =>
        {
            int[] friends = FriendsAround(game);
            game.Rest();
            Challenge(game, friends[0]);
            game.Await(() => Sight.Node == "ShowDuelInvitePopupNode", "the invitation");
            // The second challenge arrives while the popup still shows the first one. Decline must
            // therefore refuse friends[0], not the latest challenger.
            Challenge(game, friends[1]);
            game.Rest().Tap("Decline").Await(() => Sight.Node == Driver.Town, "the town");
            Assert.Equal(friends[1], game.Get<FriendsDuelController>().GetLastDuelData().FriendId);
            // The server must agree with the client: the offer of friends[0] is gone and a single
            // one, from friends[1], is left. Single would fail if both were still returned.
            Assert.Equal(
                friends[1],
                game.Pair.Server.Game.Act(
                    0,
                    turn => turn.All<DuelOffer>().Best(nameof(DuelOffer.From), 9).Single().From
                )
            );
        });

    [Fact]
    public void A_challenge_opens_the_question_in_the_chat_and_among_friends_only_for_who_is_not_in_sight() =>
        Walk.Late.Undrawn.Through(game =>
        {
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
            int friend = FriendsAround(game)[0];
            game.Tap("Friends");
            Challenge(game, friend);
            // In the list of friends the challenger is visible, so his entry shows the challenge
            // and no popup is needed. The long wait lets it run out before the next one. Under
            // "Requests" he is out of sight, and the popup appears.
            game.Rest().Expect("To arms!").Wait(70).Tap("Requests");
            Challenge(game, friend);
            game.Rest().Expect("A challenge!").Tap("Decline").Await(() => Sight.Node == Driver.Town, "the town");

            game.Tap("Chat");
            Challenge(game, friend);
            game.Rest().Expect("A challenge!").Wait(70);
            // Nobody has answered, yet the game is back in the town, so the question went away
            // together with the challenge.
            Assert.Equal(Driver.Town, Sight.Node);
            // A message from the friend gives the chat an entry on which the player can tap to
            // challenge him.
            game.Pair.Server.Game.Act(
                friend,
                turn => turn.Ask(RemoteEventName.chat, new SendChatMessageData { Message = "Afraid?" })
            );
            game.Tap("Chat").Tap("Afraid?").Tap("Duel").Rest();
            Assert.Empty(Sight.Find("Duel"));
            // Cancelling through the controller has to bring the button back while the chat stays
            // open.
            game.Get<FriendsDuelController>().CancelDuel(friend);
            game.Rest().Expect("Duel");
        });

    /// <summary>
    /// Returns at most two ids, in the order of the account's list, and only of friends who are
    /// around at this moment. Callers index the result directly, so they need a state with enough
    /// such friends.
    /// </summary>
    static int[] FriendsAround(Driver game) =>
        game.Pair.Server.Game.Act(
            game.Get<Player>().ID,
            turn => turn.Account.Circle.Friends.Where(id => turn.With(id).IsAround()).Take(2).ToArray()
        );

    /// <summary>
    /// The turn belongs to the friend, so he is the sender, and FriendId names the player whom he
    /// challenges.
    /// </summary>
    static void Challenge(Driver game, int friend) =>
        game.Pair.Server.Game.Act(
            friend,
            turn =>
                turn.Ask(
                    RemoteEventName.try_create_duel_battle,
                    new DuelClientRequestModel { FriendId = game.Get<Player>().ID }
                )
        );

    [Fact]
    public void The_reminder_to_invite_friends_rests_when_asked_to() =>
        Walk.New.Through(game =>
        {
            // "Later" only closes the question, so "invite" can be tapped a second time. With
            // "again" chosen, the button must be gone after the window is closed.
            game.Tap("invite").See("referrals question").Tap("Later").Tap("invite").Tap("again").Tap("Go ahead");
            game.Expect("Invite your friends").See("referrals").Tap("Close").Rest();
            Assert.Empty(Sight.Find("invite"));
            game.Tap("links").Expect("For craftsmen").See("social pages").Back();
        });

    [Fact]
    public void Who_comes_back_into_a_duel_still_knows_whom_he_fights() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The name is read before the restart, because afterwards the client has to find it
            // out anew.
            string rival = game.Get<FriendsStorage>().Friends[0].Name;
            game.Tap("Friends")
                .Tap("Duel")
                .Await(() => Sight.Node == "PreBattleScreen", "the duel")
                .AwaitPlacing()
                .PlaceHeroes()
                .Fight();
            // The battle has already begun, so the restarted client must return to it without the
            // player's help.
            game.Pair.Restart().Client.Start();
            game.Await(() => Sight.Node == "BattleScreenNode", "the way back")
                .Rest()
                .Expect(rival)
                .GiveUp()
                .Expect("Against " + rival)
                .GoHome();
        });

    [Fact]
    public void The_ranking_in_the_arena_leads_to_profiles_and_back() =>
        Walk.Late.Through(game =>
        {
            game.Pair.Act(turn =>
            {
                turn.MakeHeroesMighty();
                turn.Standing().ChestWins = 0;
            });
            game.Rest()
                .Tap("Battle")
                .Tap("Arena")
                .Tap("pay")
                .Await(() => Sight.Node == "PreBattleScreen", "the battle")
                .AwaitPlacing()
                .FightToTheEnd();
            game.Tap("Next battle")
                .Tap("Cancel")
                .Tap("Ranking")
                .Tap("Visit")
                .Expect("Ask for friendship")
                .See("other player in the arena");
            // Back from the heroes leads to the profile, and the next one to the arena, where the
            // visit began, not to the town.
            game.Tap("Heroes").Expect("Best squad").Back().Back().Expect("Find an opponent").GoHome();
        });
}
