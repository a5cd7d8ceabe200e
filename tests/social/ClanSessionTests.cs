/*
 * Plays what happens between members of a clan in a full session: duels, chat, newcomers,
 * invitations and removal. The client is driven by taps, while turns on the server pick a clanmate
 * or take the player out of the clan. The other members act on their own, so the tests wait for a
 * state to appear and not for a reply to a tap. GetClan reads the client's view of the clan, and
 * FindClanmate joins it with the server's knowledge of who is online.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Sessions with other members of the clan, outside the clan's screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClanSessionTests
{
    static MyClanEntity GetClan(Driver game) => game.GetService<ClansStorage>().PlayerClan;

    /// <summary>The strongest member who is online, because he is at the top of the list.</summary>
    static ClanMemberEntity FindClanmate(Driver game)
    {
        // The server picks the member, but only his id leaves the turn, because the client has an
        // object of its own for him. At least one other member must be online, or the turn fails
        // for lack of a result.
        int id = game.Pair.RunTurn(turn =>
            turn.GetClanMembers()
                .Where(mate => mate != turn && mate.IsOnline())
                .MaxBy(mate => mate.Account.SquadPower)
                .Account.Id
        );
        // Gives null if the client's list does not hold the member yet.
        return GetClan(game).Members.Find(member => member.ID == id);
    }

    [Fact]
    public void Members_challenge_each_other_without_being_friends() =>
        PlaySession.Late.Run(game =>
        {
            game.MakeHeroesUnbeatable();
            string rival = FindClanmate(game).Name;
            // The tap on "Withdraw" comes 0.1 seconds after "Duel", as in a double tap. It must
            // not withdraw the challenge: the button is still there afterwards, and the duel
            // begins.
            game.Tap("Clan")
                .Tap("Members")
                .Tap(rival)
                .Wait(0.5)
                .TapWithoutWaiting("Duel")
                .Wait(0.1)
                .TapWithoutWaiting("Withdraw")
                .ExpectVisible("Withdraw")
                .CheckScreen("clan duel proposed");
            game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
                .WaitForPlacement()
                .CheckScreen("clan emblems in a duel");
            game.FightUntilResult().ExpectVisible("Against " + rival).ReturnToTown();
            // The opponent wants revenge. His name is shown although he is no friend, but the friends' list cannot show
            // his challenge.
            game.Tap("Friends")
                .WaitUntil(() => game.GetService<FriendsDuelController>().GetLastDuelData() != null, "the challenge")
                .GoBack();
            // The invitation pops up after the friends' list has been left, so this wait has to
            // follow the step back.
            game.WaitUntil(() => Screen.CurrentNode == "ShowDuelInvitePopupNode", "the revenge")
                .WaitForIdle()
                .ExpectVisible(rival)
                .CheckScreen("clan duel invitation")
                .Tap("Decline");
        });

    [Fact]
    public void Clan_members_chat_and_greet_a_newcomer_accepted_by_the_leader() =>
        PlaySession.Late.Run(game =>
        {
            // Counted before anybody is accepted, so the newcomer shows as a higher number,
            // whoever he is.
            int members = GetClan(game).Members.Count;
            game.WaitForIdle().Tap("Clan").Tap("tabs/Requests").CheckScreen("clan requests of others").Tap("accept");
            game.WaitUntil(() => GetClan(game).Members.Count > members, "the newcomer");
            // A second request is turned down, which has to be confirmed by a message of its own.
            game.Tap("Decline").WaitUntil(() => Screen.Texts.Contains("Request removed"), "the reply");
            // The chat asks for consent before it opens, so both the tick and "Done" are needed to
            // reach the clan's channel.
            game.ReturnToTown().Wait(12).Tap("Chat").Tap("I have read this and agree to it").Tap("Done").Wait(2);
            game.Tap("The Merry Hammers")
                .Wait(2)
                .CheckScreen("clan chat")
                .Tap("line")
                .TypeText("Hello!")
                .PressKey(Key.Enter);
            // The wait gives others time to answer. The player's own line must still be visible
            // among the answers.
            game.Wait(12).ExpectVisible("Hello!").CheckScreen("clan chat answered").ReturnToTown();
        });

    [Fact]
    public void A_clan_invitation_is_marked_in_the_town_and_can_be_accepted() =>
        PlaySession.Middle.Run(game =>
        {
            game.WaitForIdle()
                .CheckScreen("clan invitation in the town")
                .Tap("Clan")
                .Tap("tabs/Requests")
                .ExpectVisible("Wild Geese")
                .CheckScreen("clan invitation");
            // The player has no clan until the update arrives, so the wait has to bear null while
            // it polls.
            game.Tap("accept").WaitUntil(() => GetClan(game)?.ClanName == "Wild Geese", "the clan").ReturnToTown();
        });

    /// <summary>
    /// Each row is a way of taps from the clan's screen to a place where the removal can surprise
    /// the player, up to an open request for aid with an item chosen.
    /// </summary>
    [Theory]
    [InlineData("fight")]
    [InlineData("tabs/Aid", "Ask for aid")]
    [InlineData("tabs/Aid", "Ask for aid", "wpn_bow_archer_01")]
    [InlineData("tabs/Aid", "Give")]
    public void A_player_removed_from_the_clan_returns_to_the_clan_search(params string[] way) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.WaitForIdle().Tap("Clan");
            foreach (string step in way)
                game.Tap(step);
            // The removal happens on the server without a tap, so the open view has to close
            // because of the update alone.
            game.RunTurn(turn => turn.LeaveClan(turn.FindClan()))
                .Wait(2)
                .WaitForIdle()
                .ExpectVisible("Create a clan")
                .GoBack();
            // A single step back must reach the town. Views that the way had opened and the
            // removal left behind would be in between.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });
}
