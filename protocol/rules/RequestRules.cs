namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>What citizens pay for things, and what they ask for them.</summary>
public static class RequestRules
{
    /// <param name="thing">What price multipliers are kept by: the base id of gear, the id of all else.</param>
    /// <param name="multiplier">How much more this citizen pays than a shop.</param>
    public static long Price(IModifiers modifiers, string thing, float multiplier, long sellPrice) =>
        ItemPrices.RoundRequestPrice(
            modifiers.Modify(ModifierTargetType.item_price_multiplier, thing, multiplier * sellPrice)
        );

    /// <summary>The better the player gets paid, the less he has to pay; but nobody sells for less than a shop gives.</summary>
    public static long AskedPrice(IModifiers modifiers, string thing, float multiplier, long sellPrice)
    {
        double usual = multiplier * sellPrice;
        double paid = modifiers.Modify(ModifierTargetType.item_price_multiplier, thing, usual);
        return paid > 0 ? ItemPrices.RoundRequestPrice(Math.Max(usual * usual / paid, sellPrice)) : 0;
    }
}
