namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>The prices of trades with citizens.</summary>
public static class RequestRules
{
    /// <param name="itemId">The id for price modifiers: the base id of gear, the id of any other item.</param>
    /// <param name="multiplier">The citizen's price as a multiple of the shop's price.</param>
    public static long GetOfferedPrice(IModifiers modifiers, string itemId, float multiplier, long sellPrice) =>
        ItemPrices.RoundRequestPrice(
            modifiers.Modify(ModifierTargetType.item_price_multiplier, itemId, multiplier * sellPrice)
        );

    /// <summary>
    /// The price that the player pays to a citizen. Modifiers that raise the player's income lower this price, but
    /// never below the price for which the player could sell the item.
    /// </summary>
    public static long GetAskingPrice(IModifiers modifiers, string itemId, float multiplier, long sellPrice)
    {
        double usualPrice = multiplier * sellPrice;
        double income = modifiers.Modify(ModifierTargetType.item_price_multiplier, itemId, usualPrice);
        if (income <= 0)
            return 0;

        // Divides the usual price by the factor that raises the income.
        double price = usualPrice * usualPrice / income;
        return ItemPrices.RoundRequestPrice(Math.Max(price, sellPrice));
    }
}
