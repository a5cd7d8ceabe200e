/*
 * Fills the player's clan with neighbours and then measures the clan screen's pages and the emblem
 * popup. The members join first, in a server turn, so that the pages are measured with long lists.
 * A page is chosen through TabStorage before the message that opens the screen.
 */
namespace Korvo.Bench;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// Measures each page of the clan screen, with as many members as possible, and the popup for the emblem.
/// </summary>
static class ClanBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        pair.RunTurn(turn =>
        {
            // The number to take is worked out once, before anybody joins: with room for 30 and 12
            // members, it is 18. With fewer neighbours who have no clan, the clan stays smaller.
            var candidates = turn.GetNeighbours()
                .Where(id => turn.ForPlayer(id).FindClan() == null)
                .Take(turn.Content.Tables.Clans.Members - turn.FindClan().Members.Count);
            foreach (int id in candidates)
            {
                // Joining takes two requests in this order: the candidate asks to join the clan,
                // then the player lets the candidate in as the inviter.
                turn.ForPlayer(id)
                    .ExecuteRequest(
                        RemoteEventName.clan_join,
                        new ClanJoinRequestModel { Candidate = id, ClanId = turn.FindClan().Id }
                    );
                turn.ExecuteRequest(
                    RemoteEventName.clan_join,
                    new ClanJoinRequestModel { Inviter = turn.Account.Id, Candidate = id }
                );
            }
        });
        string[] pages =
        [
            "AboutClan",
            "Members",
            "AidRequests",
            "category_item_investments",
            "ClanRequests",
            "EditClan",
        ];
        foreach (string page in pages)
            game.MeasureOpening(
                page,
                () =>
                {
                    game.GetService<TabStorage>().ClansData.SelectCategory(page);
                    return DrawnGame.PrepareMessage(game, "ShowClansScreenView");
                }
            );
        game.MeasureOpening(
            "emblem",
            () =>
            {
                // Opens the clan screen during preparation, so that the returned action covers the
                // popup alone.
                game.SendUiMessage("ShowClansScreenView");
                return DrawnGame.PrepareMessage(game, "ShowChangeClanLogoPopupView");
            }
        );
    }
}
