/*
 * Produces the client's visual data for offers, events, battle passes and paired offers, followed
 * by the premium bonuses and reminders. In Build, the group of an event-looks row selects the
 * client tables that the row is added to, and passes go to several of them. AddPremiumBonuses
 * works on separate tables and builds its lists with the local function CreateGains.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the visuals of offers and events.</summary>
static class EventVisualsBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // The lookup yields nothing for an absent group, so no group is obligatory. A row with an
        // unlisted group is passed over without output.
        var groups = tables.GetRowsById("event-looks").Values.ToLookup(row => row.Group);
        foreach (var row in groups["offers"])
            game.AddClientRow(
                "OffersConfig",
                "Offers",
                new
                {
                    OfferId = row.Id,
                    row.Icon,
                    ShortcutWidgetKey = "OfferShortcut",
                    PromoPopupMessage = row.GetMessage("popup"),
                    CharacterIcon = row.GetPicture("person"),
                    TimerColor = row.GetText("timer"),
                }
            );
        // Passes are appended to the events because the client treats them as events too. The id
        // of the look must also be an id in the events table, from which the event's currency is
        // read.
        foreach (var row in groups["events"].Concat(groups["passes"]))
            game.AddClientRow(
                "InGameEventsConfig",
                "InGameEvents",
                new
                {
                    EventId = row.Id,
                    ActivityName = row.NameKey,
                    ShortcutWidgetKey = "EventShortcut",
                    DateLocalizationKey = row.DescriptionKey,
                    PromoPopupMessage = row.GetMessage("popup"),
                    ShortcutIcon = row.Icon,
                    ActivityImage = row.RequireContent(
                        row.GetText("card"),
                        "models/maps/ActivityPictures.cs",
                        extension: ""
                    ),
                    Money = tables.GetRow("events", row.Id).GetText("money"),
                }
            );
        // These two entries come on top of the event row added above, and all three carry the same
        // id.
        foreach (var row in groups["passes"])
        {
            game.AddClientRow(
                "LegacyBattlePassesConfig",
                "BattlePasses",
                new { ID = row.Id, PromoPopupMessage = row.GetMessage("popup") }
            );
            game.AddClientRow("eventLinks", "_gameLinks", new { EventId = row.Id, EventURL = "store" });
        }
        // An offer in this group is written to DoubleOffersConfig and not to OffersConfig, which
        // takes rows of the "offers" group alone.
        foreach (var row in groups["pairs"])
            game.AddClientRow(
                "DoubleOffersConfig",
                "Offers",
                new
                {
                    OfferId = row.Id,
                    ShortcutIcon = row.Icon,
                    ShortcutWidgetKey = "OfferShortcut",
                    PromoPopupMessage = row.GetMessage("popup"),
                    TimerColor = row.GetText("timer"),
                }
            );
        AddPremiumBonuses(tables, game);
    }

    /// <summary>Adds the list of premium bonuses, and the times at which players are reminded to renew it.</summary>
    static void AddPremiumBonuses(SourceTables tables, GameTables game)
    {
        var gains = tables.GetRowsById("premium").Values.ToLookup(row => row.Group);
        // The first item is the member in the client config and the second the group in the
        // premium table. Both are plain text, so renaming a group in the table means changing it
        // here.
        var lists = new[]
        {
            ("Bonuses", "premium"),
            ("SuperPremiumBonuses", "super_premium"),
            ("RubiesBonuses", "gems"),
        };
        // Every member receives its value in one call, with the major and the other bonuses
        // together.
        foreach (var (member, group) in lists)
            game.SetClientValue(
                "PremiumBonusesConfig",
                member,
                new
                {
                    MajorBonuses = CreateGains(group, isSmall: false),
                    OtherBonuses = CreateGains(group, isSmall: true),
                }
            );
        // A reminder needs two texts, its description and one under its id with ".super" added.
        foreach (var row in tables.GetRowsById("premium-reminders").Values)
            game.AddClientRow(
                "PremiumPromoCheckpointsConfig",
                "Checkpoints",
                new
                {
                    row.Id,
                    HoursFromExpiration = row.GetInt("hours"),
                    LocalizationKey = row.DescriptionKey,
                    SuperPremimLocalizationKey = row.RequireText(row.Id + ".super"),
                }
            );

        // Reads the lookup captured from the method around it. A row marked small goes to
        // OtherBonuses, an unmarked one to MajorBonuses.
        List<object> CreateGains(string group, bool isSmall) =>
            [
                .. gains[group]
                    .Where(row => row.GetBool("small") == isSmall)
                    .Select(row => new
                    {
                        row.Id,
                        Icon = row.Icon,
                        HeaderKey = row.NameKey,
                        DescriptionKey = row.DescriptionKey,
                    }),
            ];
    }
}
