/*
 * Fills game.Server.Shop from the shop and event tables. Build adds goods and events first, then
 * connects the two through the currency of the event, and finally adds the real-money products and
 * the offers. Product fills an object given by its caller, so that Offer can reuse it for the
 * larger offer record. The modifiers and map regions in game.Config must be loaded beforehand, as
 * goods and events are checked against them. Problems in the tables are reported on the row, and
 * building goes on.
 */
namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using Korvo.ContentBuilder.Models;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Protocol;

/// <summary>Builds the products of the shop, for the game's own currencies and for real money.</summary>
static class Shop
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var shop = game.Server.Shop;
        var goods = tables.ById("shop-goods").Values;
        foreach (var row in goods)
        {
            // A row without a price becomes a daily free item, whatever its limits say. Any entry
            // in the price makes it a purchase.
            shop.Goods.Add(
                new()
                {
                    Limit = row.Number("once"),
                    LimitOfDay = row.Number("a day"),
                    After = row.Reference("after", "shop-goods"),
                    Until = row.Amounts("until"),
                    Role = row.One<ShopRole>("sold by"),
                    Record = new()
                    {
                        StoreKey = row.Id,
                        Icon = ChestModels.PictureOf(row.Icon),
                        Name = row.NameKey,
                        Description = row.TextKey,
                        VisualId = row.Id,
                        Category = row.Reference("tab", "tabs"),
                        Reward = new() { DefaultValue = row.Amounts("gives") },
                        BonusReward = [],
                        Price = row.Amounts("price"),
                        Requirements = row.Amounts("needs"),
                        RequirementForce = [],
                        Type =
                            row.Amounts("price").Count == 0
                                ? InGameStoreItemType.daily_free
                                : InGameStoreItemType.purchase,
                        SortOrder = row.Number("order"),
                        IsHit = row.Yes("hit"),
                    },
                }
            );
            // Boosts among the gifts are also listed separately, with the id of the goods that
            // contain them. The pattern rejects both an unknown modifier (null) and one of another
            // category.
            foreach (var gift in row.Amounts("gives").Where(gift => gift.Type == ItemType.MODIFIER))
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
        foreach (var row in tables.ById("events").Values)
        {
            shop.Events.Add(Event(row));
            // The event was appended just above, so the last element is the one being checked.
            bool isBanner = shop.Events[^1].Kind == TimedEventKind.Banner;
            // A banner brings its visuals as content, while any other kind needs a row with the
            // same id in event-looks.
            if (isBanner && !tables.Surroundings.Has($"banners/{row.Id}/manifest.json"))
                row.Complain($"There is no content/banners/{row.Id}/manifest.json.");
            if (!isBanner && !tables["event-looks"].Exists(look => look.Id == row.Id))
            {
                row.Complain("event-looks.txt does not say how it looks.");
                // The visuals of the event will need these texts.
                row.Key(row.Id + ".name");
                row.Key(row.Id + ".text");
            }
            // The region is optional, and the pattern skips the check when the column gives null.
            if (row.Text("region") is { } region && !game.Config.MapRegions.Exists(known => known.Id == region))
                row.Complain($"No region of campaigns.txt is called \"{region}\".");
        }
        // This must wait until goods and events are both complete. Goods priced in "shells" get
        // the id of the first event whose money is "shells", and goods that match no event get
        // null.
        foreach (var good in shop.Goods)
            good.During = shop.Events.Find(shown => good.Record.Price.Exists(part => part.Id == shown.Money))?.Id;
        foreach (var row in tables.ById("shop-products").Values)
            shop.Products.Add(Product(row, new PremiumStore()));
        foreach (var row in tables.ById("shop-offers").Values)
            shop.Offers.Add(Offer(row));
    }

    /// <summary>
    /// The region is taken as plain text here because Build checks it, whereas money and letter
    /// name the table they refer to.
    /// </summary>
    static TimedEvent Event(Row row) =>
        new()
        {
            Id = row.Id,
            Kind = row.One<TimedEventKind>("kind"),
            Every = row.Seconds("every"),
            Begins = row.Seconds("in"),
            Lasts = row.Seconds("lasts"),
            SortOrder = row.Number("order"),
            MoreGems = row.Number("gems"),
            Requirements = row.Amounts("needs"),
            Region = row.Text("region"),
            Money = row.Reference("money", "currencies"),
            Letter = row.Reference("letter", "letters"),
        };

    /// <summary>
    /// Fills the given product in place and returns the same object. The parameter lets a caller
    /// pass a derived type.
    /// </summary>
    static PremiumStore Product(Row row, PremiumStore product)
    {
        string key = "com.korvo." + row.Id;
        product.StoreKey = row.Id;
        product.GoogleKey = key;
        product.AppleKey = key;
        product.SteamKey = key;
        product.XSollaKey = row.Id;
        // The invariant culture keeps the decimal point on every machine: 4.5 gives "$4.50".
        product.XsollaPrice = string.Create(CultureInfo.InvariantCulture, $"${row.Decimal("price"):0.00}");
        // The price in hundredths, so 4.99 gives 499. Rounding comes before the cast because the
        // cast alone would cut off a result just below the whole number.
        product.SteamPrice = (int)MathF.Round(row.Decimal("price") * 100);
        product.Icon = row.Icon;
        product.Name = row.NameKey;
        product.Description = row.TextKey;
        product.VisualId = row.Id;
        product.Reward = row.Amounts("gives");
        product.PrimaryReward = row.Amounts("main");
        product.BonusReward = row.Amounts("bonus");
        product.Requirements = row.Amounts("needs");
        product.RequirementForce = [];
        product.Category = row.Reference("tab", "tabs");
        product.SortOrder = row.Number("order");
        product.IsHit = row.Yes("hit");
        product.OldPriceMulti = 1;
        if (row.Yes("step up"))
            product.GroupId = "premium_upgrade";
        return product;
    }

    static ShopOffer Offer(Row row)
    {
        var offer = new OfferPremiumStore();
        // The return value is not needed, since the offer itself is filled. The call must come
        // first: the lines below replace the Category and VisualId that it sets.
        Product(row, offer);
        offer.IsOffer = true;
        offer.Category = "chests";
        offer.VisualId = row.Reference("look", "event-looks");
        offer.OfferSlot = row.Number("place");
        offer.ViewStartCounter = row.Number("begins at");
        offer.ViewAllowAutoOpenCount = row.Number("may open at");
        offer.ViewForceAutoOpenCount = row.Number("must open at");
        // The record holds what a product has, and the wrapper adds the timing and the relations
        // to other offers.
        return new()
        {
            Record = offer,
            Lasts = row.Seconds("lasts"),
            Rests = row.Seconds("rests"),
            Beside = row.Reference("beside", "shop-offers"),
            Until = row.Amounts("until"),
        };
    }
}
