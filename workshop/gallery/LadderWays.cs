/*
 * Shows the loading window of an arena and the rewards of a league. The first is reached by
 * feeding a made-up opponent to the matchmaking model, which the way out clears again.
 */
namespace Korvo.Workshop;

using Korvo.Battle;

sealed class LadderWays : IGalleryWays
{
    /// <summary>
    /// Marks the opponent as made up, so that the way out can tell it from others.
    /// </summary>
    const int MadeUp = -1;

    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            // As if an opponent's arena were loading, which it does too fast to look at.
            ["PvPLoadingNode"] = game =>
            {
                game.Send("show_pvp_screen_node")
                    .Get<PvPMatchmakingModel>()
                    .EnemyFounded(MadeUp, "Berta Ironside", 18, 2540, 1290, "gold", timeToStart: 3);
                game.Rest().Send("BattleLoadStart");
            },
            ["RewardDescriptionPopupNode"] = game => game.Send("show_ladder_screen_node").Tap("Gold League"),
        };

    public Dictionary<string, Action<Driver>> WaysOut =>
        new()
        {
            ["PvPLoadingNode"] = game =>
            {
                // Only a search that still holds the made-up opponent is reset. Going back happens
                // in either case.
                if (game.Get<PvPMatchmakingModel>() is { EnemyId.Value: MadeUp } search)
                    search.Reset();
                game.Back();
            },
        };
}
