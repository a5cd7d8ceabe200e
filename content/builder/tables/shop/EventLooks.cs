/*
 * Writes the client rows that describe how offers, events and battle passes look, and the lists of
 * premium bonuses. Build splits the event-looks table by group, and the group of a row decides
 * which configs it reaches. It ends by calling Premium, which reads tables of its own and shares
 * nothing with the looks but the output.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the visuals of offers and events.</summary>
static class EventLooks
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // Rows of a group that is not asked for below produce no output, and a group without rows
        // simply skips its loop.
        var groups = tables.ById("event-looks").Values.ToLookup(row => row.Group);
        foreach (var row in groups["offers"])
            game.Show(
                "OffersConfig",
                "Offers",
                new
                {
                    OfferId = row.Id,
                    row.Icon,
                    ShortcutWidgetKey = "OfferShortcut",
                    PromoPopupMessage = row.Message("popup"),
                    CharacterIcon = row.Picture("person"),
                    TimerColor = row.Text("timer"),
                }
            );
        // A battle pass is also an event, so its look is written here as well as in the loop for
        // passes. The look and its event are joined by id: Money comes from the events row with
        // the same id.
        foreach (var row in groups["events"].Concat(groups["passes"]))
            game.Show(
                "InGameEventsConfig",
                "InGameEvents",
                new
                {
                    EventId = row.Id,
                    ActivityName = row.NameKey,
                    ShortcutWidgetKey = "EventShortcut",
                    DateLocalizationKey = row.TextKey,
                    PromoPopupMessage = row.Message("popup"),
                    ShortcutIcon = row.Icon,
                    ActivityImage = row.Made(row.Text("card"), "models/maps/ActivityArt.cs", ""),
                    Money = tables.Row("events", row.Id).Text("money"),
                }
            );
        // With the row written above, a pass ends up with three entries: the event, the pass
        // itself and a link that opens the store.
        foreach (var row in groups["passes"])
        {
            game.Show(
                "LegacyBattlePassesConfig",
                "BattlePasses",
                new { ID = row.Id, PromoPopupMessage = row.Message("popup") }
            );
            game.Show("eventLinks", "_gameLinks", new { EventId = row.Id, EventURL = "store" });
        }
        // Pairs have a config of their own, where the icon is called ShortcutIcon and no character
        // is shown.
        foreach (var row in groups["pairs"])
            game.Show(
                "DoubleOffersConfig",
                "Offers",
                new
                {
                    OfferId = row.Id,
                    ShortcutIcon = row.Icon,
                    ShortcutWidgetKey = "OfferShortcut",
                    PromoPopupMessage = row.Message("popup"),
                    TimerColor = row.Text("timer"),
                }
            );
        Premium(tables, game);
    }

    /// <summary>Adds the list of premium bonuses, and the times at which players are reminded to renew it.</summary>
    static void Premium(TableFolder tables, GameTables game)
    {
        var gains = tables.ById("premium").Values.ToLookup(row => row.Group);
        // Links each member of the client config to a group of the premium table. The names
        // differ, as with RubiesBonuses and "gems", so a new list needs a pair here.
        var lists = new[]
        {
            ("Bonuses", "premium"),
            ("SuperPremiumBonuses", "super_premium"),
            ("RubiesBonuses", "gems"),
        };
        // A member is set even if its group has no rows, and then holds two empty lists.
        foreach (var (member, group) in lists)
            game.Set(
                "PremiumBonusesConfig",
                member,
                new { MajorBonuses = Told(group, isSmall: false), OtherBonuses = Told(group, isSmall: true) }
            );
        foreach (var row in tables.ById("premium-reminders").Values)
            game.Show(
                "PremiumPromoCheckpointsConfig",
                "Checkpoints",
                new
                {
                    row.Id,
                    HoursFromExpiration = row.Number("hours"),
                    LocalizationKey = row.TextKey,
                    SuperPremimLocalizationKey = row.Key(row.Id + ".super"),
                }
            );

        // Called twice per group with opposite flags, so each bonus lands in exactly one of the
        // two lists.
        List<object> Told(string group, bool isSmall) =>
            [
                .. gains[group]
                    .Where(row => row.Yes("small") == isSmall)
                    .Select(row => new
                    {
                        row.Id,
                        Icon = row.Icon,
                        HeaderKey = row.NameKey,
                        DescriptionKey = row.TextKey,
                    }),
            ];
    }
}
