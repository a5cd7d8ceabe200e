/*
 * Creates the contents of the shop from the source tables: goods for game currencies, timed
 * events, products for real money and offers. Build controls the order, because goods can be tied
 * to events only after both lists exist. FillProduct is shared by plain products and by
 * CreateOffer, which then overrides some of its values. Build also validates events against
 * content, looks and map regions, so game.Config has to be filled earlier. An error is reported on
 * its row and does not stop the loop.
 */
namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using Korvo.ContentBuilder.Models;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Protocol;

/// <summary>Builds the products of the shop, for the game's own currencies and for real money.</summary>
static class ShopBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var shop = game.Server.Shop;
        var goods = tables.GetRowsById("shop-goods").Values;
        foreach (var row in goods)
        {
            // The type follows from the price alone: an empty price list means daily_free, and
            // anything else means purchase.
            shop.Goods.Add(
                new()
                {
                    Limit = row.GetInt("once"),
                    LimitOfDay = row.GetInt("a day"),
                    After = row.GetReference("after", "shop-goods"),
                    Until = row.GetItems("until"),
                    Role = row.GetEnum<ShopRole>("sold by"),
                    Record = new()
                    {
                        StoreKey = row.Id,
                        Icon = ChestModels.GetPictureName(row.Icon),
                        Name = row.NameKey,
                        Description = row.DescriptionKey,
                        VisualId = row.Id,
                        Category = row.GetReference("tab", "tabs"),
                        Reward = new() { DefaultValue = row.GetItems("gives") },
                        BonusReward = [],
                        Price = row.GetItems("price"),
                        Requirements = row.GetItems("needs"),
                        RequirementForce = [],
                        Type =
                            row.GetItems("price").Count == 0
                                ? InGameStoreItemType.daily_free
                                : InGameStoreItemType.purchase,
                        SortOrder = row.GetInt("order"),
                        IsHit = row.GetBool("hit"),
                    },
                }
            );
            // One entry is added per boost, so goods that give two boosts appear twice with the
            // same StoreOfferId. Modifiers that are unknown or of another category are left out.
            foreach (var gift in row.GetItems("gives").Where(gift => gift.Type == ItemType.MODIFIER))
                if (game.Config.GetModifierConfig(gift.Id) is { Category: ModificatorCategory.boost } boost)
                    shop.Boosts.Add(
                        new()
                        {
                            Label = boost.Label,
                            StoreOfferId = row.Id,
                            ModifierId = boost.Id,
                        }
                    );
        }
        foreach (var row in tables.GetRowsById("events").Values)
        {
            // The event is added before it is checked, so an event with errors still takes part in
            // the steps below.
            shop.Events.Add(CreateEvent(row));
            // Reads the kind back from the event just appended, which is the last in the list.
            bool isBanner = shop.Events[^1].Kind == TimedEventKind.Banner;
            if (isBanner && !tables.Content.FileExists($"banners/{row.Id}/manifest.json"))
                row.ReportError($"There is no content/banners/{row.Id}/manifest.json.");
            // Banners are exempt because their visuals come from the manifest checked above.
            if (!isBanner && !tables["event-looks"].Exists(look => look.Id == row.Id))
            {
                row.ReportError($"\"{row.Id}\" is not in event-looks.txt.");
                // The visuals of the event will need these texts.
                row.RequireText(row.Id + ".name");
                row.RequireText(row.Id + ".text");
            }
            // An event without a region passes. A region that is given must match the id of a
            // known map region.
            if (row.GetText("region") is { } region && !game.Config.MapRegions.Exists(known => known.Id == region))
                row.ReportError($"There is no region \"{region}\" in campaigns.txt.");
        }
        // Finds the event during which goods can be paid for, by comparing the currencies in the
        // price with the money of each event. If two events use the same currency, the first in
        // the list wins. Without a match, During is null.
        foreach (var good in shop.Goods)
            good.During = shop.Events.Find(shown => good.Record.Price.Exists(part => part.Id == shown.Money))?.Id;
        foreach (var row in tables.GetRowsById("shop-products").Values)
            shop.Products.Add(FillProduct(row, new PremiumStore()));
        foreach (var row in tables.GetRowsById("shop-offers").Values)
            shop.Offers.Add(CreateOffer(row));
    }

    /// <summary>
    /// The columns "every", "in" and "lasts" are all read as seconds. The region is copied
    /// unchecked because Build tests it afterwards.
    /// </summary>
    static TimedEvent CreateEvent(SourceRow row) =>
        new()
        {
            Id = row.Id,
            Kind = row.GetEnum<TimedEventKind>("kind"),
            Every = row.GetSeconds("every"),
            Begins = row.GetSeconds("in"),
            Lasts = row.GetSeconds("lasts"),
            SortOrder = row.GetInt("order"),
            MoreGems = row.GetInt("gems"),
            Requirements = row.GetItems("needs"),
            Region = row.GetText("region"),
            Money = row.GetReference("money", "currencies"),
            Letter = row.GetReference("letter", "letters"),
        };

    /// <summary>
    /// Writes the common fields into the object it is given, be it a plain PremiumStore or the
    /// derived record of an offer, and returns that object.
    /// </summary>
    static PremiumStore FillProduct(SourceRow row, PremiumStore product)
    {
        // The prefixed key goes to Google, Apple and Steam, while StoreKey and XSollaKey use the
        // bare id. Changing a row's id therefore changes its key in all the stores.
        string key = "com.korvo." + row.Id;
        product.StoreKey = row.Id;
        product.GoogleKey = key;
        product.AppleKey = key;
        product.SteamKey = key;
        product.XSollaKey = row.Id;
        // The first dollar sign inside the quotes is part of the text. A price of 10 gives
        // "$10.00", with a point regardless of the machine's culture.
        product.XsollaPrice = string.Create(CultureInfo.InvariantCulture, $"${row.GetFloat("price"):0.00}");
        // Steam gets a whole number of hundredths: 9.99 gives 999. Without the rounding, a small
        // float error could lose one of them.
        product.SteamPrice = (int)MathF.Round(row.GetFloat("price") * 100);
        product.Icon = row.Icon;
        product.Name = row.NameKey;
        product.Description = row.DescriptionKey;
        product.VisualId = row.Id;
        product.Reward = row.GetItems("gives");
        product.PrimaryReward = row.GetItems("main");
        product.BonusReward = row.GetItems("bonus");
        product.Requirements = row.GetItems("needs");
        product.RequirementForce = [];
        product.Category = row.GetReference("tab", "tabs");
        product.SortOrder = row.GetInt("order");
        product.IsHit = row.GetBool("hit");
        product.OldPriceMulti = 1; // no discount
        if (row.GetBool("step up"))
            product.GroupId = "premium_upgrade"; // The client shows upgrades in another colour.
        return product;
    }

    static ShopOffer CreateOffer(SourceRow row)
    {
        var offer = new OfferPremiumStore();
        // Has to run before the assignments below, which overwrite the category from the "tab"
        // column and the visual id taken from the row.
        FillProduct(row, offer);
        offer.IsOffer = true;
        offer.Category = "chests"; // the tab of the shop that lists all offers
        // Replaces the row's own id, so several offers can share one look.
        offer.VisualId = row.GetReference("look", "event-looks");
        offer.OfferSlot = row.GetInt("place");
        offer.ViewStartCounter = row.GetInt("begins at");
        offer.ViewAllowAutoOpenCount = row.GetInt("may open at");
        offer.ViewForceAutoOpenCount = row.GetInt("must open at");
        // The durations and the link to another offer stay outside the record, next to it in the
        // ShopOffer.
        return new()
        {
            Record = offer,
            Lasts = row.GetSeconds("lasts"),
            Rests = row.GetSeconds("rests"),
            Beside = row.GetReference("beside", "shop-offers"),
            Until = row.GetItems("until"),
        };
    }
}
