namespace Korvo.Workshop;

using Korvo.Battle;

sealed class LadderRoutes : IGalleryRoutes
{
    const int MadeUp = -1;

    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            // Fakes an opponent whose arena is loading, because real ones load too fast to see the window.
            ["PvPLoadingNode"] = game =>
            {
                game.SendMessage("show_pvp_screen_node")
                    .Get<PvPMatchmakingModel>()
                    .EnemyFounded(MadeUp, "Berta Ironside", 18, 2540, 1290, "gold", timeToStart: 3);
                game.WaitForIdle().SendMessage("BattleLoadStart");
            },
            ["RewardDescriptionPopupNode"] = game => game.SendMessage("show_ladder_screen_node").Tap("Gold League"),
        };

    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["PvPLoadingNode"] = game =>
            {
                if (game.Get<PvPMatchmakingModel>() is { EnemyId.Value: MadeUp } search)
                    search.Reset();
                game.GoBack();
            },
        };
}
