/*
 * Leads a player through the clans' screen: founding, searching, asking, joining, leading and
 * leaving. Taps and keys drive the client, and Clan shows what its storage holds after them.
 * Whatever others do is played by a turn on the server, followed by a wait until the client has
 * heard of it. The late session begins with the player as a leader, so WithoutClan comes first
 * wherever he has to look for a clan or found one.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;

/// <summary>The clans' screen as a player meets it, from the town and by taps.</summary>
[Collection(nameof(OneClient))]
public sealed class ClansTests
{
    /// <summary>
    /// Looks the clan up afresh each time, since it can become null or be another one between two
    /// steps.
    /// </summary>
    static MyClanEntity Clan(Driver game) => game.Get<ClansStorage>().PlayerClan;

    /// <summary>In the late game he leads a clan, which goes on without him.</summary>
    static Driver WithoutClan(Driver game)
    {
        // Leaves on the server without a tap, so the client still shows the old clan until the
        // news comes. Returning the driver after the wait lets callers go on tapping at once.
        game.Pair.Act(turn => turn.Ask(RemoteEventName.clan_leave, new SimpleStringDto()));
        return game.Await(() => Clan(game) == null, "the news that he has left");
    }

    [Fact]
    public void A_clan_is_founded_changed_and_left() =>
        Walk.Late.Through(game =>
        {
            // Nothing has been typed yet, so the attempt has to end with the gaps pointed out and
            // the form still open.
            WithoutClan(game)
                .Tap("Clan")
                .Tap("Create a clan")
                .Tap("Create the clan")
                .Expect("Missing")
                .See("clan form with gaps");
            // One filled field is not enough to clear "Missing". The clan stores the initials in
            // capitals, so "mery" is compared as "MERY" further down.
            game.Tap("title")
                .Type("The Merry Smiths")
                .Expect("Missing")
                .Tap("initials")
                .Type("mery")
                .Tap("conditions")
                .Type("We have soup.");
            game.Tap("Change the emblem")
                .Tap("clan-sign-wolf")
                .See("clan emblem")
                .Tap("Background")
                .Tap("ClanCrestColor #3")
                .See("clan colours")
                .Tap("save");
            // The texts typed before the emblem was chosen must still be in the form, or the clan
            // could not be created here.
            game.See("clan form")
                .Tap("Create the clan")
                .Expect("Your clan has been created!")
                .Expect("We have soup.")
                .See("clan about");
            // Held on to during all the changes below. The wait for the owl ends only if an update
            // alters this very object.
            var clan = Clan(game);
            Assert.Equal("The Merry Smiths", clan.ClanName);
            Assert.Equal("MERY", clan.ClanAlias);
            Assert.Equal("clan-sign-wolf", clan.ClanHeraldic.MainImageKey);
            Assert.Equal(0, clan.FromPower);

            game.Tap("tabs/Edit").Tap("power").Type("250").Tap("Save").Expect("Saved");
            // Saving the emblem must carry nothing else with it: the name, the 250 and the
            // description are compared afterwards.
            game.Tap("Change the emblem")
                .Tap("Symbol")
                .Tap("clan-sign-owl")
                .Tap("save")
                .Await(() => clan.ClanHeraldic.MainImageKey == "clan-sign-owl", "the emblem");
            Assert.Equal("The Merry Smiths", clan.ClanName);
            Assert.Equal(250, clan.FromPower);
            Assert.Equal("We have soup.", clan.Description);

            // The refresh is sent straight after "Yes", while the client is still busy with
            // leaving. It must not bring the clan back or swallow the message.
            game.Tap("Members")
                .Tap("ClanMemberRow")
                .See("clan members")
                .Tap("Leave the clan")
                .Touch("Yes")
                .Act(turn => turn.RefreshClan(RemoteEventName.clan_get_member_info)) // as if somebody gave aid
                .Wait(0.5)
                .Expect("You have left the clan");
            game.Tap("Create a clan").Expect("3 to 24 characters").GoHome();
            Assert.Null(Clan(game));
        });

    /// <summary>
    /// Goes from the search to a request that is taken back, and then to a clan that takes the
    /// player in. The search field keeps its text in between.
    /// </summary>
    [Fact]
    public void A_clan_is_found_asked_and_joined() =>
        Walk.Late.Through(game =>
        {
            var clans = game.Get<ClansStorage>();
            WithoutClan(game).Tap("Clan").See("clans");
            // "zz" does not narrow the list. The next "z" joins the letters already there, and
            // only "zzz" leads to an empty result.
            game.Tap("finding/name")
                .Type("zz")
                .Tap("Search")
                .Expect("The Ninth Anvil")
                .Tap("finding/name")
                .Type("z")
                .Tap("Search");
            game.Expect("No clans found").See("clans nothing found").Tap("finding/name");
            // One press for each letter of "zzz". The full list has to return as soon as the field
            // is empty, since nobody taps "Search" here.
            for (int i = 0; i < 3; i++)
                game.Press(Key.Backspace);
            game.Expect("The Ninth Anvil")
                .Type("raven")
                .Press(Key.Enter)
                .Expect("Copper Ravens")
                .Tap("Copper Ravens")
                .See("clan of others");
            // The request must wait for this clan's answer, and the list tells for how long it has
            // waited.
            game.Tap("Ask to join")
                .Back()
                .Tap("Requests")
                .Expect("Copper Ravens")
                .Await(() => Sight.Texts.Any(text => text.EndsWith("s ago")), "for how long he has waited")
                .See("clan requests")
                .Tap("take back");
            game.Expect("You haven't asked to join any clan.");
            // Compares the stored state with the text above, so that one cannot be right without
            // the other.
            Assert.True(clans.IsShowEmptyRequestsState);

            game.Tap("Find a clan").Tap("finding/name");
            // "raven" is still in the field and has five letters.
            for (int i = 0; i < 5; i++)
                game.Press(Key.Backspace);
            // This clan admits whoever asks, so the player is a member at once and can go on to
            // its list.
            game.Tap("Salt and Steel")
                .Tap("Ask to join")
                .Expect("This is your clan")
                .Back()
                .Tap("Members")
                .Tap("previous order")
                .Expect("Invested");
            // The index is a plain number in the storage. Going back once from the order at the
            // start must give this one.
            Assert.Equal((int)MembersSortingEnum.TOTAL_INVESTED, Clan(game).CurrentMemberSortingIndex);
            game.GoHome();
        });

    [Fact]
    public void Who_was_invited_joins_and_may_come_to_lead_while_he_looks() =>
        Walk.Middle.Through(game =>
        {
            game.Tap("Clan")
                .Tap("Requests")
                .Expect("Invited by Tilda Oakenshaw")
                .See("clan invitation")
                .Tap("accept")
                .Expect("Whoever honks last cleans the pond.");
            game.Tap("Members").Expect("Sorted by");
            int player = game.Get<Player>().ID;
            // The new member's turn can see who leads the clan. The request itself is then made in
            // the leader's turn, with the player named as his successor.
            int leader = game.Pair.Server.Game.Act(player, turn => turn.Clan().Leader);
            game.Pair.Server.Game.Act(
                leader,
                turn =>
                    turn.Ask(
                        RemoteEventName.clan_change_leader,
                        new ChangeClanLeaderModel { NewLeader = player, ClanId = turn.Clan().Id }
                    )
            );
            // The lead arrives while the list of members is open, and the list has to stay open.
            game.Await(() => Clan(game).Role == ClanRoles.LEADER, "the lead").Rest().Expect("Sorted by");
            // The tab for leaders must work at once and show the clan's own text. Saving it
            // unchanged may not alter the name or the alias below.
            game.Tap("tabs/Edit").Expect("Whoever honks last cleans the pond.").Tap("Save");
            game.Await(() => Sight.Find("Saved").Any(), "the toast").GoHome();
            Assert.Equal("Wild Geese", Clan(game).ClanName);
            Assert.Equal("GOOSE", Clan(game).ClanAlias);
        });

    [Fact]
    public void What_a_leader_changes_outlives_news_of_the_clan() =>
        Walk.Late.Through(game =>
        {
            // Sets the language on the server's clan and sends the clan out again. Without the
            // second step the client would keep the old value.
            void Tell(string language) =>
                game.Pair.Act(turn =>
                {
                    turn.Clan().Language = language;
                    turn.RefreshClan(RemoteEventName.clan_get_member_info);
                });
            // The form is expected to show the bare code and to give back the same one on saving.
            const string unlisted = "zh-CN";
            Tell(unlisted);
            game.Await(() => Clan(game).Language == unlisted, "the language")
                .Tap("Clan")
                .Tap("tabs/Edit")
                .Expect(unlisted);
            game.Tap("Change the emblem").Tap("clan-sign-wolf");
            // Brings no new value, but the news itself could reset the form, in which the wolf is
            // chosen but not saved.
            Tell(unlisted);
            // Two touches in a row, without a pause for the first to take effect. The emblem must
            // be saved correctly all the same.
            game.Rest()
                .Touch("save")
                .Touch("save")
                .Await(() => Clan(game).ClanHeraldic.MainImageKey == "clan-sign-wolf", "the emblem");
            // The toast with the number belongs to a later save than the first, so an older toast
            // cannot end this wait too early.
            game.Rest().Tap("Save").Await(() => Sight.Find("Saved (2)").Any(), "the second toast").GoHome();
            Assert.Equal(unlisted, Clan(game).Language);
            Assert.Equal("clan-sign-wolf", Clan(game).ClanHeraldic.MainImageKey);
        });

    [Fact]
    public void A_search_without_an_answer_ends_and_does_not_end_the_next() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // A null here means that no answer comes, so it is the client that has to end the
            // search.
            game.Pair.Server.MadeUp[RemoteEventName.clan_search] = null;
            WithoutClan(game)
                .Tap("Clan")
                .Tap("finding/name")
                .Type("raven")
                .Press(Key.Enter)
                .Wait(6)
                .Expect("No clans found");
            // Six seconds after the first press the second search has run for only three. It has
            // to be waiting still, so the end of the first may not count for it.
            game.Press(Key.Enter).Wait(3).Press(Key.Enter).Wait(3);
            Assert.Empty(Sight.Find("No clans found"));
            game.Pair.Server.MadeUp.Clear();
            // The last unanswered search would run out during this wait. Its end must not wipe the
            // result of the answered one.
            game.Press(Key.Enter).Expect("Copper Ravens").Wait(6).Expect("Copper Ravens").GoHome();
        });
}
