/*
 * Measures four windows of the arena and the tower in one drawn game, each opened by its own
 * message.
 */
namespace Korvo.Bench;

/// <summary>Measures the windows of the arena and of the tower.</summary>
static class LadderBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        var windows = new[]
        {
            ("arena", "show_pvp_screen_node"),
            ("leagues", "show_ladder_screen_node"),
            ("ranking", "ShowLeaderboardPopup"),
            ("tower", "show_tower_screen_node"),
        };
        // The name is just the label of the measurement, while the message decides what opens.
        foreach (var (name, message) in windows)
            game.MeasureOpening(name, () => DrawnGame.PrepareMessage(game, message));
    }
}
