namespace Korvo.Protocol;

using Korvo.Game.DTO;

/// <summary>The rules for requests in which members of a clan ask each other for items.</summary>
public static class AidRules
{
    public const int MaxRequests = 8;

    /// <summary>The items that a player can ask for: common ones, up to the level of his best crafted gear.</summary>
    public static IEnumerable<AidOffer> GetRequestableItems(this DynamicConfig config, int maxLevel) =>
        [
            .. from gear in config.ItemArtifacts
            where gear.Level <= maxLevel && gear is { Rarity: Rarity.Common, AidCost: >= 1 }
            select new AidOffer(ItemType.ITEM, gear.ID, gear.AidCost),
            .. from coin in config.CurrencyTemplate
            where coin.Level <= maxLevel && coin is { Type: CurrencyType.Coin, AidCost: >= 1 }
            select new AidOffer(ItemType.COIN, coin.Id, coin.AidCost),
            .. from rune in config.RuneTemplate
            where rune.Level <= maxLevel && rune.AidCost >= 1
            select new AidOffer(ItemType.RUNE, rune.Id, rune.AidCost),
            .. from catalyst in config.CatalystTemplates
            where catalyst.Level <= maxLevel && catalyst is { Rarity: Rarity.Common, AidCost: >= 1 }
            select new AidOffer(ItemType.CATALYST, catalyst.Id, catalyst.AidCost),
        ];
}

/// <summary>An item to ask for. Its cost in credits is also the number of honour points for the giver.</summary>
public sealed record AidOffer(ItemType Type, string Id, int Cost);
