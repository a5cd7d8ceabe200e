/*
 * Opens three quest windows one after another in a single drawn late game, by raising each
 * window's UI message through MeasureOpening, which returns to the town after every opening, so
 * the windows share one running client.
 */
namespace Korvo.Bench;

/// <summary>Measures the quest book and the windows of single quests.</summary>
static class QuestBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        var windows = new[]
        {
            ("quest book", "show_quest_screen_node"),
            ("daily missions", "show_daily_missions_info_node"),
            ("small quest", "show_small_quest_info_node"),
        };
        foreach (var (name, message) in windows)
            game.MeasureOpening(name, () => DrawnGame.PrepareMessage(game, message));
    }
}
