/*
 * Turns each row of the shop table into an offer on the server, with its limit, predecessor and
 * seller beside the record that describes it. Offers that give boosts are also listed in Boosts.
 * Modifier templates must be in the config before Build runs, or no boost is found.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Protocol;

/// <summary>What the shop sells, for the game's own money and for real money.</summary>
static class Shop
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var shop = game.Server.Shop;
        var goods = tables.ById("shop-goods").Values;
        foreach (var row in goods)
        {
            // An empty "once" gives a limit of 0, and only "yes" under "daily" makes an offer
            // daily_free.
            shop.Goods.Add(new()
            {
                Limit = row.Number("once"), After = row.Reference("after", "shop-goods"), Role = row.One<ShopRole>("sold by"),
                Record = new()
                {
                    StoreKey = row.Id, Icon = row.Icon, Name = row.NameKey, Description = row.TextKey, VisualId = row.Id,
                    Category = row.Reference("tab", "tabs"), Reward = new() { DefaultValue = row.Amounts("gives") }, BonusReward = [],
                    Price = row.Amounts("price"), Requirements = row.Amounts("needs"), RequirementForce = [],
                    Type = row.Yes("daily") ? InGameStoreItemType.daily_free : InGameStoreItemType.purchase,
                    SortOrder = row.Number("order"), IsHit = row.Yes("hit"),
                },
            });
            // Each boost among the gifts gets its own entry pointing back to this offer. Modifiers
            // of another category, or without a template, are passed over silently.
            foreach (var gift in row.Amounts("gives").Where(gift => gift.Type == ItemType.MODIFIER))
                if (game.Config.ModifierTemplates.Find(x => x.Id == gift.Id) is { Category: Game.EconomicModifiers.ModificatorCategory.boost } boost)
                    shop.Boosts.Add(new() { Label = boost.Label, StoreOfferId = row.Id, ModifierId = boost.Id });
        }
    }
}
