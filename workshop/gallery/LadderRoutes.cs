/*
 * Opens the arena's loading window and a league's reward description. The loading window needs an
 * opponent, so its route puts a fake one into the matchmaking model, and its exit route removes it
 * again.
 */
namespace Korvo.Workshop;

using Korvo.Battle;

sealed class LadderRoutes : IGalleryRoutes
{
    /// <summary>
    /// The exit route recognizes the fake opponent by this id, so both routes must use the same
    /// value.
    /// </summary>
    const int FakeEnemyId = -1;

    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            // Fakes an opponent whose arena is loading, because real ones load too fast to see the window.
            ["PvPLoadingNode"] = game =>
            {
                game.SendUiMessage("show_pvp_screen_node")
                    .GetService<PvPMatchmakingModel>()
                    .EnemyFounded(
                        FakeEnemyId,
                        "Berta Ironside",
                        level: 18,
                        power: 2540,
                        rating: 1290,
                        tierId: "gold",
                        timeToStart: 3
                    );
                // The arena screen has to settle with its opponent before the loading starts.
                game.WaitForIdle().SendUiMessage("BattleLoadStart");
            },
            ["RewardDescriptionPopupNode"] = game => game.SendUiMessage("show_ladder_screen_node").Tap("Gold League"),
        };

    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["PvPLoadingNode"] = game =>
            {
                // The search is reset only while it still holds the fake opponent, so another one
                // stays untouched. The pattern also fails on a null model.
                if (game.GetService<PvPMatchmakingModel>() is { EnemyId.Value: FakeEnemyId } search)
                    search.Reset();
                game.GoBack();
            },
        };
}
