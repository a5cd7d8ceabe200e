namespace Korvo.Bench;

using static Korvo.Bench.Watched;

/// <summary>Measures the windows for research, letters and trades with citizens.</summary>
static class CitizenBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        foreach (string message in new[] { "show_technology_screen_node", "show_mail_screen_node" })
            game.MeasureOpening(message, () => Send(game, message));
        game.MeasureOpening("a letter", () => Press(game, "new letter"));
        game.MeasureOpening("a trade", () => Press(game, "trade-bubble-buy"));
        game.MeasureOpening("other offers", () => Press(game.Tap("trade-bubble-buy"), "swap"));
    }
}
