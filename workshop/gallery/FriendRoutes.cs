/*
 * Opens the windows about other players. Four of them start from a profile found through the
 * ladder ranking and go deeper by taps. The duel invitation is pushed by the server instead, so
 * its route has to wait for the window.
 */
namespace Korvo.Workshop;

using Korvo.Remote;

sealed class FriendRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["OtherPlayerScreenNode"] = game => OpenProfile(game),
            ["OtherPlayerInvestmentsNode"] = game => OpenProfile(game).Tap("investments"),
            ["PublicBarracksNode"] = game => OpenProfile(game).Tap("heroes"),
            ["ShowDuelInvitePopupNode"] = ReceiveChallenge,
            ["PublicHeroPopupNode"] = game => OpenProfile(game).Tap("heroes").Tap("PublicHeroCard"),
        };

    /// <summary>
    /// Fakes a challenge from a friend. A real one would fail if an earlier route has left the player in a battle.
    /// </summary>
    static void ReceiveChallenge(Driver game)
    {
        // The account needs at least one friend, because the first one is named as the challenger.
        // The invitation ends 60 after the server's present time, so it is still open when it
        // arrives.
        game.Pair.RunTurn(turn =>
            turn.Push(
                RemoteEventName.duel_battle_invite_notification,
                new DuelInviteNotification
                {
                    BattleId = "gallery",
                    EndOfWaiting = turn.UnixNow + 60,
                    FriendId = turn.Account.FriendLists.Friends[0],
                }
            )
        );
        game.WaitUntil(() => Screen.CurrentNode == "ShowDuelInvitePopupNode", "the invitation");
    }

    static Driver OpenProfile(Driver game) => game.SendUiMessage("show_ladder_screen_node").Tap("Ranking").Tap("Visit");
}
