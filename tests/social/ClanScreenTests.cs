/*
 * Drives the clan screen of a running client by taps and typed text and checks both what is shown
 * and what the client's clan storage holds. Each test starts from a prepared session: in the late
 * one the player leads a clan, in the middle one he has none but is invited. Some steps run as
 * turns on the server instead, so the client learns of them by an update and the test has to wait
 * for it. Tests that need a player without a clan in the late session call LeaveClan first.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Sessions with the clan's screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClanScreenTests
{
    /// <summary>
    /// Reads the storage anew on each call and gives null while the player has no clan, so a wait
    /// can poll it for joining as well as for leaving.
    /// </summary>
    static MyClanEntity GetClan(Driver game) => game.GetService<ClansStorage>().PlayerClan;

    /// <summary>Lets the player leave the clan that he leads in the late game, which continues without him.</summary>
    static Driver LeaveClan(Driver game)
    {
        // The request bypasses the screen, so nothing on the client changes until the server's
        // update arrives. Without the wait below, the next tap on "Clan" could still open the old
        // clan.
        game.Pair.RunTurn(turn => turn.ExecuteRequest(RemoteEventName.clan_leave, new SimpleStringDto()));
        return game.WaitUntil(() => GetClan(game) == null, "the update after leaving the clan");
    }

    /// <summary>
    /// Follows one clan from the empty form to leaving it, so each block needs the state that the
    /// block before it left behind.
    /// </summary>
    [Fact]
    public void A_clan_is_founded_changed_and_left() =>
        PlaySession.Late.Run(game =>
        {
            // The form is sent while it is still empty, which must name the gaps instead of
            // founding a clan.
            LeaveClan(game)
                .Tap("Clan")
                .Tap("Create a clan")
                .Tap("Create the clan")
                .ExpectVisible("Missing")
                .CheckScreen("clan form with gaps");
            // "Missing" has to stay after the title is typed, because the other fields are still
            // empty. The initials are typed in small letters and come back as "MERY" below.
            game.Tap("title")
                .TypeText("The Merry Smiths")
                .ExpectVisible("Missing")
                .Tap("initials")
                .TypeText("mery")
                .Tap("conditions")
                .TypeText("We have soup.");
            game.Tap("Change the emblem")
                .Tap("clan-sign-wolf")
                .CheckScreen("clan emblem")
                .Tap("Background")
                .Tap("ClanCrestColor #3")
                .CheckScreen("clan colours")
                .Tap("save");
            // The form must have kept the typed texts while the emblem was being chosen, since
            // nothing is typed again before the clan is created.
            game.CheckScreen("clan form")
                .Tap("Create the clan")
                .ExpectVisible("Your clan has been created!")
                .ExpectVisible("We have soup.")
                .CheckScreen("clan about");
            // This object is kept through the edits below, so the later checks also require that
            // updates change it in place rather than put another in the storage.
            var clan = GetClan(game);
            Assert.Equal("The Merry Smiths", clan.ClanName);
            Assert.Equal("MERY", clan.ClanAlias);
            Assert.Equal("clan-sign-wolf", clan.ClanHeraldic.MainImageKey);
            // No power was entered in the form, so the clan asks for none.
            Assert.Equal(0, clan.FromPower);

            game.Tap("tabs/Edit").Tap("power").TypeText("250").Tap("Save").ExpectVisible("Saved");
            // The emblem is saved by itself after the power. The three checks that follow would
            // fail if this save sent old or empty values for the other fields.
            game.Tap("Change the emblem")
                .Tap("Symbol")
                .Tap("clan-sign-owl")
                .Tap("save")
                .WaitUntil(() => clan.ClanHeraldic.MainImageKey == "clan-sign-owl", "the emblem");
            Assert.Equal("The Merry Smiths", clan.ClanName);
            Assert.Equal(250, clan.FromPower);
            Assert.Equal("We have soup.", clan.Description);

            // The update is sent right after "Yes" without waiting for the client to settle, so
            // news of the clan meets the leaving. The message must appear all the same.
            game.Tap("Members")
                .Tap("ClanMemberRow")
                .CheckScreen("clan members")
                .Tap("Leave the clan")
                .TapWithoutWaiting("Yes")
                .RunTurn(turn => turn.RefreshClan(RemoteEventName.clan_get_member_info)) // as if somebody gave aid
                .Wait(0.5)
                .ExpectVisible("You've left the clan");
            // The form can be opened again at once, which shows that the screen has gone over to
            // the state without a clan.
            game.Tap("Create a clan").ExpectVisible("3 to 24 characters").ReturnToTown();
            Assert.Null(GetClan(game));
        });

    /// <summary>
    /// The text in the search field carries over from step to step, so the counts of Backspace
    /// below depend on what was typed before.
    /// </summary>
    [Fact]
    public void A_clan_can_be_searched_for_and_joined() =>
        PlaySession.Late.Run(game =>
        {
            var clans = game.GetService<ClansStorage>();
            LeaveClan(game).Tap("Clan").CheckScreen("clans");
            // Two letters leave the list as it was, with "The Ninth Anvil" in it. The second "z"
            // is added to the first two, and the search for "zzz" finds nothing.
            game.Tap("finding/name")
                .TypeText("zz")
                .Tap("Search")
                .ExpectVisible("The Ninth Anvil")
                .Tap("finding/name")
                .TypeText("z")
                .Tap("Search");
            // The last tap puts the cursor back into the field, so that it receives the keys
            // below.
            game.ExpectVisible("No clans found").CheckScreen("clans nothing found").Tap("finding/name");
            // Removes the three letters of "zzz". With the field empty, the list has to come back
            // without a tap on "Search".
            for (int i = 0; i < 3; i++)
                game.PressKey(Key.Backspace);
            game.ExpectVisible("The Ninth Anvil")
                .TypeText("raven")
                .PressKey(Key.Enter)
                .ExpectVisible("Copper Ravens")
                .Tap("Copper Ravens")
                .CheckScreen("clan of others");
            // This clan does not take the player in at once, so the request has to be listed until
            // he takes it back.
            game.Tap("Join")
                .GoBack()
                .Tap("Requests")
                .ExpectVisible("Copper Ravens")
                .WaitUntil(() => Screen.Texts.Any(text => text.EndsWith("s ago")), "the waiting time")
                .CheckScreen("clan requests")
                .Tap("take back");
            game.ExpectVisible("You haven't asked to join any clan.");
            // The storage must agree with the text on the screen that no request is left.
            Assert.True(clans.IsShowEmptyRequestsState);

            game.Tap("Find a clan").Tap("finding/name");
            // Five presses for the five letters of "raven", which are still in the field after the
            // visit to the requests.
            for (int i = 0; i < 5; i++)
                game.PressKey(Key.Backspace);
            // Here the same button makes the player a member at once, without a request that
            // waits.
            game.Tap("Salt and Steel")
                .Tap("Join")
                .ExpectVisible("This is your clan")
                .GoBack()
                .Tap("Members")
                .Tap("previous order")
                .ExpectVisible("Invested");
            // The storage keeps the order as a number, hence the cast. One step back from the
            // first order leads to the invested total.
            Assert.Equal((int)MembersSortingEnum.TOTAL_INVESTED, GetClan(game).CurrentMemberSortingIndex);
            game.ReturnToTown();
        });

    [Fact]
    public void An_invited_player_can_join_and_become_leader_on_the_open_screen() =>
        PlaySession.Middle.Run(game =>
        {
            game.Tap("Clan")
                .Tap("Requests")
                .ExpectVisible("Invited by Tilda Oakenshaw")
                .CheckScreen("clan invitation")
                .Tap("accept")
                .ExpectVisible("Whoever honks last cleans the pond.");
            game.Tap("Members").ExpectVisible("Sorted by");
            int player = game.GetService<Player>().ID;
            // The leader's id is read in a turn of the invited player, who belongs to the clan by
            // now. The next turn runs as that leader, because the request to pass on the lead has
            // to come from him.
            int leader = game.Pair.Server.Game.RunTurn(player, turn => turn.FindClan().Leader);
            game.Pair.Server.Game.RunTurn(
                leader,
                turn =>
                    turn.ExecuteRequest(
                        RemoteEventName.clan_change_leader,
                        new ChangeClanLeaderModel { NewLeader = player, ClanId = turn.FindClan().Id }
                    )
            );
            // The members' list was open during the change and must still be there afterwards, not
            // closed or replaced by the update.
            game.WaitUntil(() => GetClan(game).Role == ClanRoles.LEADER, "the lead")
                .WaitForIdle()
                .ExpectVisible("Sorted by");
            // The tab is saved without any change, so the name and alias checked below must come
            // through untouched.
            game.Tap("tabs/Edit").ExpectVisible("Whoever honks last cleans the pond.").Tap("Save");
            game.WaitUntil(() => Screen.FindObjects("Saved").Any(), "the toast").ReturnToTown();
            Assert.Equal("Wild Geese", GetClan(game).ClanName);
            Assert.Equal("GOOSE", GetClan(game).ClanAlias);
        });

    [Fact]
    public void Unsaved_clan_changes_survive_an_update_from_the_server() =>
        PlaySession.Late.Run(game =>
        {
            // Changes the clan on the server and then pushes it to the client, which would not
            // hear of the new language otherwise.
            void UpdateLanguage(string language) =>
                game.Pair.RunTurn(turn =>
                {
                    turn.FindClan().Language = language;
                    turn.RefreshClan(RemoteEventName.clan_get_member_info);
                });
            // The form has to show this code as it stands and must not swap it for another
            // language when it saves.
            const string unlisted = "zh-CN";
            UpdateLanguage(unlisted);
            game.WaitUntil(() => GetClan(game).Language == unlisted, "the language")
                .Tap("Clan")
                .Tap("tabs/Edit")
                .ExpectVisible(unlisted);
            game.Tap("Change the emblem").Tap("clan-sign-wolf");
            // The language is the same as before, so what counts is the update itself: it arrives
            // while the chosen emblem is not yet saved and must not undo the choice.
            UpdateLanguage(unlisted);
            // Two quick taps act like a double tap on the emblem's "save" and must do no harm. The
            // form's own button is "Save", with a capital letter.
            game.WaitForIdle()
                .TapWithoutWaiting("save")
                .TapWithoutWaiting("save")
                .WaitUntil(() => GetClan(game).ClanHeraldic.MainImageKey == "clan-sign-wolf", "the emblem");
            // An earlier toast could satisfy a wait for "Saved", so the test waits for the one
            // that is counted as the second.
            game.WaitForIdle()
                .Tap("Save")
                .WaitUntil(() => Screen.FindObjects("Saved (2)").Any(), "the second toast")
                .ReturnToTown();
            Assert.Equal(unlisted, GetClan(game).Language);
            Assert.Equal("clan-sign-wolf", GetClan(game).ClanHeraldic.MainImageKey);
        });

    [Fact]
    public void A_clan_search_without_a_reply_times_out_without_affecting_the_next() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // With null in place of a reply the search stays unanswered, and the client has to
            // give up by itself within the 6 seconds below.
            game.Pair.Server.FakeReplies[RemoteEventName.clan_search] = null;
            LeaveClan(game)
                .Tap("Clan")
                .Tap("finding/name")
                .TypeText("raven")
                .PressKey(Key.Enter)
                .Wait(6)
                .ExpectVisible("No clans found");
            // After these waits the first search is 6 seconds old but the second only 3. If the
            // first one's timeout ended the second, "No clans found" would show too early.
            game.PressKey(Key.Enter).Wait(3).PressKey(Key.Enter).Wait(3);
            Assert.Empty(Screen.FindObjects("No clans found"));
            game.Pair.Server.FakeReplies.Clear();
            // The unanswered search before this one still has its timeout ahead. Another 6 seconds
            // let it pass, and the clan that was found must stay on the screen.
            game.PressKey(Key.Enter)
                .ExpectVisible("Copper Ravens")
                .Wait(6)
                .ExpectVisible("Copper Ravens")
                .ReturnToTown();
        });
}
