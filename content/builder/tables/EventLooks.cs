/*
 * Adds the looks of single and paired offers to two client tables. The rows of "event-looks" are
 * sorted by their group, and each of the two groups goes to its own table.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>How the client shows offers and events.</summary>
static class EventLooks
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // A lookup gives an empty sequence for a group without rows, so neither loop needs a
        // check. Rows of groups other than these two are passed over here.
        var groups = tables.ById("event-looks").Values.ToLookup(row => row.Group);
        foreach (var row in groups["offers"])
            game.Show("OffersConfig", "Offers", new
            {
                OfferId = row.Id, row.Icon, ShortcutWidgetKey = "OfferShortcut", PromoPopupMessage = row.Text("popup"), CharacterIcon = row.Text("person"),
                WidgetTimerIcon = "clock", TimerColor = row.Text("timer"),
            });
        // Pairs name their icon ShortcutIcon instead of Icon and carry no person.
        foreach (var row in groups["pairs"])
            game.Show("DoubleOffersConfig", "Offers", new
            {
                OfferId = row.Id, ShortcutIcon = row.Icon, ShortcutWidgetKey = "OfferShortcut", PromoPopupMessage = row.Text("popup"),
                WidgetTimerIcon = "clock", TimerColor = row.Text("timer"),
            });
    }
}
