namespace Korvo.Workshop;

using Korvo.Remote;

sealed class FriendWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["OtherPlayerScreenNode"] = game => Profile(game),
            ["OtherPlayerInvestmentsNode"] = game => Profile(game).Tap("investments"),
            ["PublicBarracksNode"] = game => Profile(game).Tap("heroes"),
            ["ShowDuelInvitePopupNode"] = Challenge,
            ["PublicHeroPopupNode"] = game => Profile(game).Tap("heroes").Tap("PublicHeroCard"),
        };

    /// <summary>
    /// As if a friend had sent it: after some of the other nodes the player is still in a battle, and nobody may
    /// challenge him.
    /// </summary>
    static void Challenge(Driver game)
    {
        game.Pair.Act(turn =>
            turn.Push(
                RemoteEventName.duel_battle_invite_notification,
                new DuelInviteNotification
                {
                    BattleId = "gallery",
                    EndOfWaiting = turn.UnixNow + 60,
                    FriendId = turn.Account.Circle.Friends[0],
                }
            )
        );
        game.Await(() => Sight.Node == "ShowDuelInvitePopupNode", "the invitation");
    }

    static Driver Profile(Driver game) => game.Send("show_ladder_screen_node").Tap("Ranking").Tap("Visit");
}
