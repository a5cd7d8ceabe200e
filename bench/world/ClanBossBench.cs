/*
 * Opens four windows of the clan's boss in one drawn late game, each through its UI message, and
 * has MeasureOpening time them.
 */
namespace Korvo.Bench;

using Korvo.UI;

/// <summary>The windows around the clan's boss, drawn, in the late game.</summary>
static class ClanBossBench
{
    public static void Run()
    {
        using var pair = SavedGame.Named("late").Load(new Pair(isDrawn: true));
        var game = Watched.Start(pair);
        Measure("the clan and its boss", "ShowClansScreenView");
        Measure("before the lair", "ShowClanBossBattleStartWarningPopup");
        Measure("what the chests hold", "ShowClanBossChestPossibleRewardsPopup");
        Measure("a chest", "openClanBossChest");

        // The outer lambda prepares nothing; it returns the inner one, which raises the message as
        // the measured step.
        void Measure(string name, string message) => game.MeasureOpening(name, () => () => game.Get<UIMessenger>().RaiseEvent(new UIMessage(message)));
    }
}
