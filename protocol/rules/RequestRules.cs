namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>What citizens pay for things.</summary>
public static class RequestRules
{
    /// <param name="thing">What price multipliers are kept by: the base id of gear, the id of all else.</param>
    /// <param name="multiplier">How much more this citizen pays than a shop.</param>
    public static long Price(IModifiers modifiers, string thing, float multiplier, long sellPrice) =>
        ItemPrices.RoundRequestPrice(
            modifiers.Modify(ModifierTargetType.item_price_multiplier, thing, multiplier * sellPrice)
        );
}
