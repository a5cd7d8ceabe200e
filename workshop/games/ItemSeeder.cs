/*
 * Fills the inventory with gear and other items taken from the config tables, so new table rows
 * are picked up without a change here. GetGearByKind supplies the gear grouped by kind, and
 * GetOtherItems the rest. The middle game takes a thin sample of both, the late game takes nearly
 * everything.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class ItemSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn)
    {
        // The second index counts only the kinds that were kept: kinds 0, 4, 8 and 12 get 1, 2, 3
        // and 1 pieces.
        turn.Grant(
            GetGearByKind(turn)
                .Where((_, index) => index % 4 == 0)
                .Select((rarities, index) => ItemType.ITEM.Of(rarities.First().ID, 1 + index % 3))
        );
        // Only the first item of each type is granted, so all the currencies together yield one.
        var itemsByType = GetOtherItems(turn, count: 2).GroupBy(item => item.Type);
        turn.GrantBeyondLimits(itemsByType.Select(items => items.First()));
    }

    /// <summary>
    /// Grants all gear in its lowest and its highest rarity, and locks one item. All rarities would not fit into the
    /// storage.
    /// </summary>
    public void SeedLateGame(Turn turn)
    {
        // Kinds 0, 5, 10 and so on get four pieces.
        turn.Grant(
            GetGearByKind(turn)
                .Select((rarities, index) => ItemType.ITEM.Of(rarities.First().ID, index % 5 == 0 ? 4 : 1))
        );
        turn.Grant(GetGearByKind(turn).Select(rarities => ItemType.ITEM.Of(rarities.Last().ID)));
        turn.GrantBeyondLimits(GetOtherItems(turn, count: 3));
        // Needs the gear granted above, since FindLast would otherwise return null.
        turn.Account.Inventory.FindLast(item => item.Types == ItemType.ITEM).Locked = true;
    }

    /// <summary>
    /// Grouping keeps the sorted order, so First is a kind's lowest rarity and Last its highest.
    /// </summary>
    static IEnumerable<IGrouping<string, ItemArtifactDTO>> GetGearByKind(Turn turn) =>
        turn.Config.ItemArtifacts.OrderBy(item => item.Rarity).GroupBy(item => item.BID);

    static IEnumerable<ShortItemDto> GetOtherItems(Turn turn, int count) =>
        [
            .. turn.Config.RuneTemplate.Select(rune => ItemType.RUNE.Of(rune.Id, count)),
            .. turn.Config.EnchantmentTemplates.Select(enchantment => ItemType.ENCHANT_ITEM.Of(enchantment.Id, count)),
            .. turn.Config.CatalystTemplates.Select(catalyst => ItemType.CATALYST.Of(catalyst.Id, count)),
            .. turn.Config.CraftBoosterTemplates.Select(booster => ItemType.CRAFT_BOOSTER.Of(booster.Id, count)),
            .. turn.Config.TimeScrollTemplates.Select(scroll => ItemType.TIME_SCROLL.Of(scroll.Id, count)),
            .. turn.Config.ItemSkinTemplate.Select(skin => ItemType.SKIN.Of(skin.Id, count)),
            .. turn.Config.DyeTemplates.Select(dye => ItemType.DYE.Of(dye.Id, count)),
            .. turn.Config.PatternTemplates.Select(pattern => ItemType.SHIELD_PATTERN.Of(pattern.Id, count)),
            .. turn
                .Config.CurrencyTemplate.Where(currency =>
                    currency.Type is CurrencyType.Spell or CurrencyType.RarityToken
                )
                .Select(currency => ItemType.COIN.Of(currency.Id, count)),
        ];
}
