/*
 * Measures five openings in one drawn game, the two screens by message and the rest by tapping.
 */
namespace Korvo.Bench;

using static Korvo.Bench.DrawnGame;

/// <summary>Measures the windows for research, letters and trades with citizens.</summary>
static class CitizenBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        foreach (string message in new[] { "show_technology_screen_node", "show_mail_screen_node" })
            game.MeasureOpening(message, () => PrepareMessage(game, message));
        game.MeasureOpening("a letter", () => PrepareTap(game, "new letter"));
        game.MeasureOpening("a trade", () => PrepareTap(game, "trade-bubble-buy"));
        // The trade is opened by the first tap, during preparation. The tap on "swap" is what gets
        // returned and measured.
        game.MeasureOpening("other offers", () => PrepareTap(game.Tap("trade-bubble-buy"), "swap"));
    }
}
