namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The prices for which players can sell items.</summary>
public static class ItemPrices
{
    /// <summary>The coins for one item. No modifier changes them. Items with a price below 1 cannot be sold.</summary>
    public static long GetSellPrice(DynamicConfig config, ItemType type, string templateId) =>
        type switch
        {
            ItemType.ITEM => config.TryGetArtifactConfig(templateId, out var gear) ? GetSellPrice(gear) : 0,
            ItemType.COIN or ItemType.TOKEN_RARITY => config.GetCurrencyConfig(templateId)?.SellCost ?? 0,
            ItemType.RUNE => config.GetRuneConfig(templateId)?.SellCost ?? 0,
            ItemType.ENCHANT_ITEM => config.GetEnchantmentConfig(templateId)?.SellPrice ?? 0,
            ItemType.CATALYST => config.TryGetCatalystItemTemplate(templateId, out var catalyst)
                ? catalyst.SellCost
                : 0,
            ItemType.CRAFT_BOOSTER => config.TryGetCraftBooster(templateId, out var booster) ? booster.SellCost : 0,
            _ => 0,
        };

    public static long GetSellPrice(ItemArtifactDTO gear) => gear.Cost.Count > 0 ? gear.Cost[0].Value : 0;

    /// <summary>Rounds a citizen's price to a whole number, and above 10,000 to four significant digits.</summary>
    public static long RoundRequestPrice(double price)
    {
        double digits = Math.Ceiling(Math.Log10(price));
        float step = digits >= 5 ? MathF.Pow(10, (float)digits - 4) : 1;
        double steps = Math.Round(price / step, MidpointRounding.AwayFromZero);
        return (long)Math.Round(steps * step); // The step can have a rounding error.
    }
}
