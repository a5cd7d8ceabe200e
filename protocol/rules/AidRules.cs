namespace Korvo.Protocol;

using Korvo.Game.DTO;

/// <summary>What members of a clan can ask each other for.</summary>
public static class AidRules
{
    public const int MostRequests = 8;

    /// <summary>
    /// What a player can ask for: things in their plainest form, up to the level that he has reached as a craftsman.
    /// </summary>
    public static IEnumerable<AidOffer> Requestable(this DynamicConfig config, int maxLevel) =>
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

/// <summary>A thing, and the credits that one of it costs. Whoever gives it earns as much honour.</summary>
public sealed record AidOffer(ItemType Type, string Id, int Cost);
