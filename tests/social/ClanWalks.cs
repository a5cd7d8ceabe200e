/*
 * Plays encounters between clanmates in a full session, each starting with taps in the town. Mate
 * asks the server who is there and hands back the client's entry for him, while Clan shows what
 * the client knows of its own clan. Rivals, newcomers and talkers act in their own time, so the
 * tests await a visible or stored result before they go on. The last test removes the player by a
 * turn of the server while he is deep in a view.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>What members of a clan do with each other outside of its screen, by taps from the town on.</summary>
[Collection(nameof(OneClient))]
public sealed class ClanWalks
{
    static MyClanEntity Clan(Driver game) => game.Get<ClansStorage>().PlayerClan;

    /// <summary>The strongest of those who are there, since he stands at the top of the list.</summary>
    static ClanMemberEntity Mate(Driver game)
    {
        // Presence is judged on the server, but the caller needs the client's entry, so just the
        // id is passed between the two. The turn fails if nobody else is around.
        int id = game.Pair.Act(turn =>
            turn.Clanmates()
                .Where(mate => mate != turn && mate.IsAround())
                .MaxBy(mate => mate.Account.SquadPower)
                .Account.Id
        );
        return Clan(game).Members.Find(member => member.ID == id);
    }

    [Fact]
    public void Members_challenge_each_other_without_being_friends() =>
        Walk.Late.Through(game =>
        {
            game.MakeHeroesMighty();
            string rival = Mate(game).Name;
            // "Withdraw" is touched a tenth of a second after "Duel", where a hasty second touch
            // would land. It must have no effect, since the button stays and the duel follows.
            game.Tap("Clan")
                .Tap("Members")
                .Tap(rival)
                .Wait(0.5)
                .Touch("Duel")
                .Wait(0.1)
                .Touch("Withdraw")
                .Expect("Withdraw")
                .See("clan duel proposed");
            // The rival takes up the challenge by himself, so the test waits for the scene before
            // the battle.
            game.Await(() => Sight.Node == "PreBattleScreen", "the duel").AwaitPlacing().See("clan emblems in a duel");
            game.FightToTheEnd().Expect("Against " + rival).GoHome();
            // He wants revenge, and is known though he is no friend. The friends' list has no place for his
            // challenge.
            game.Tap("Friends")
                .Await(() => game.Get<FriendsDuelController>().GetLastDuelData() != null, "the challenge")
                .Back();
            // The popup is expected after the way back from the friends' list, not on top of it.
            game.Await(() => Sight.Node == "ShowDuelInvitePopupNode", "the revenge")
                .Rest()
                .Expect(rival)
                .See("clan duel invitation")
                .Tap("Decline");
        });

    [Fact]
    public void The_clan_talks_and_welcomes_a_newcomer_whom_its_leader_lets_in() =>
        Walk.Late.Through(game =>
        {
            // The number from before the tap on "accept" is what the wait compares with, so it has
            // to be taken first.
            int members = Clan(game).Members.Count;
            game.Rest().Tap("Clan").Tap("tabs/Requests").See("clan requests of others").Tap("accept");
            game.Await(() => Clan(game).Members.Count > members, "the newcomer");
            // Another request is refused here, and the client has to report that separately.
            game.Tap("Decline").Await(() => Sight.Texts.Contains("Request removed"), "the answer");
            // Agreeing to the rules comes before the first look into the chat, and the channel
            // cannot be tapped until "Done".
            game.GoHome().Wait(12).Tap("Chat").Tap("I have read this and will keep to it").Tap("Done").Wait(2);
            game.Tap("The Merry Hammers").Wait(2).See("clan chat").Tap("line").Type("Hello!").Press(Key.Enter);
            // By now others have had time to speak, and their lines must not displace the player's
            // greeting.
            game.Wait(12).Expect("Hello!").See("clan chat answered").GoHome();
        });

    [Fact]
    public void An_invitation_is_marked_in_the_town_and_leads_into_the_clan() =>
        Walk.Middle.Through(game =>
        {
            game.Rest()
                .See("clan invitation in the town")
                .Tap("Clan")
                .Tap("tabs/Requests")
                .Expect("Wild Geese")
                .See("clan invitation");
            // There is no clan to ask for its name until the update comes, so null has to pass for
            // "not yet".
            game.Tap("accept").Await(() => Clan(game)?.ClanName == "Wild Geese", "the clan").GoHome();
        });

    /// <summary>
    /// The rows differ in how deep the player is when he is removed: before a fight, in the request
    /// for aid, with an item picked in it, or while he gives aid.
    /// </summary>
    [Theory]
    [InlineData("fight")]
    [InlineData("tabs/Aid", "Ask for aid")]
    [InlineData("tabs/Aid", "Ask for aid", "wpn_bow_archer_01")]
    [InlineData("tabs/Aid", "Give")]
    public void Whom_the_leader_removes_meanwhile_finds_himself_before_the_other_clans(params string[] way) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Rest().Tap("Clan");
            foreach (string step in way)
                game.Tap(step);
            // The client has not asked for this, so it must leave the open view when the update
            // tells it that the clan is gone.
            game.Act(turn => turn.LeaveClan(turn.Clan())).Wait(2).Rest().Expect("Create a clan").Back();
            // One step back has to be enough. If a view of the lost clan were still open
            // underneath, the player would land there instead.
            Assert.Equal(Driver.Town, Sight.Node);
        });
}
