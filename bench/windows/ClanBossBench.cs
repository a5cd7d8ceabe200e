namespace Korvo.Bench;

/// <summary>The windows around the clan's boss, drawn, in the late game.</summary>
static class ClanBossBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Watched.Start(pair);
        game.MeasureOpening("the clan and its boss", () => Watched.Send(game, "ShowClansScreenView"));
        Measure("before the lair", "ShowClanBossBattleStartWarningPopup");
        Measure("what the chests hold", "ShowClanBossChestPossibleRewardsPopup");
        Measure("a chest", "openClanBossChest");

        // As a player meets them: over the town, its signs and bubbles would be measured too.
        void Measure(string name, string message) =>
            game.MeasureOpening(
                name,
                () =>
                {
                    game.SendMessage("ShowClansScreenView");
                    return Watched.Send(game, message);
                }
            );
    }
}
