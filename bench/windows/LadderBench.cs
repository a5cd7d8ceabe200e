namespace Korvo.Bench;

/// <summary>The arena, its leagues and its ranking, and the tower, drawn, in the late game.</summary>
static class LadderBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Watched.Start(pair);
        var windows = new[]
        {
            ("arena", "show_pvp_screen_node"),
            ("leagues", "show_ladder_screen_node"),
            ("ranking", "ShowLeaderboardPopup"),
            ("tower", "show_tower_screen_node"),
        };
        foreach (var (name, message) in windows)
            game.MeasureOpening(name, () => Watched.Send(game, message));
    }
}
