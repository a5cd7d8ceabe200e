namespace Korvo.Bench;

using static Korvo.Bench.DrawnGame;

/// <summary>Measures the shop, its tabs, and the offers and events that the town advertises.</summary>
static class ShopBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        foreach (string name in new[] { "Shop", "OfferShortcut", "DoubleOfferShortcut", "candy" })
            game.MeasureOpening(name, () => PrepareTap(game, name));
        foreach (string tab in new[] { "Premium", "For the town" })
            game.MeasureOpening("shop, " + tab, () => PrepareTap(game.Tap("Shop"), tab));
        game.MeasureOpening("event map", () => PrepareTap(game.Tap("candy"), "To the fair"));
    }
}
