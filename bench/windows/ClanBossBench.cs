namespace Korvo.Bench;

/// <summary>Measures the windows of the clan boss.</summary>
static class ClanBossBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        game.MeasureOpening("clan with boss", () => DrawnGame.PrepareMessage(game, "ShowClansScreenView"));
        Measure("warning before the fight", "ShowClanBossBattleStartWarningPopup");
        Measure("possible chest rewards", "ShowClanBossChestPossibleRewardsPopup");
        Measure("a chest", "openClanBossChest");

        // Opens the clan screen first, like a player. Over the town, the town's signs and bubbles would be measured
        // too.
        void Measure(string name, string message) =>
            game.MeasureOpening(
                name,
                () =>
                {
                    game.SendUiMessage("ShowClansScreenView");
                    return DrawnGame.PrepareMessage(game, message);
                }
            );
    }
}
