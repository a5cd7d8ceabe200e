/*
 * Picks the item class for a shop record and passes the record to the matching factory. Records
 * sold for real money are checked for the offer flag before their category, so an offer in the
 * category "premium" still becomes an offer item. Records for game currencies are checked by
 * category and then by type. Whatever matches no special case becomes a general external or
 * internal item.
 */
namespace Korvo.Game.Shop.Items;

using Korvo.Payment;

/// <summary>Creates an item from a record of the shop, according to its category and type.</summary>
public sealed class PurchaseItemFactory(
    ExternalStorePurchaseItem.ExternalStoreItemFactory externalFactory,
    InternalStorePurchaseItem.InternalStoreFactory internalFactory,
    PremiumStorePurchaseItem.PremiumStoreItemFactory premiumFactory,
    SuperPremiumStorePurchaseItem.PremiumStoreItemFactory superPremiumFactory,
    OfferStorePurchaseItem.OfferStorePurchaseItemFactory offerFactory,
    InternalStorePurchaseItem_Boost.InternalStoreFactory_Boost boostFactory,
    InternalStorePurchaseItem_DailyFree.InternalStoreFactory_DailyFree dailyFreeFactory,
    DoubleOfferItem.DoubleOfferItemFactory doubleOfferFactory
)
{
    /// <summary>
    /// Categories are compared exactly, including case, so "Boosts" would not match.
    /// </summary>
    const string Boosts = "boosts";
    const string Premium = "premium";
    const string SuperPremium = "super_premium";

    /// <returns>Null if the record is marked as an offer but has another type.</returns>
    public ExternalStorePurchaseItem GetPurchaseItem(PremiumStore record, VantorProduct product) =>
        record switch
        {
            OfferPremiumStore { IsOffer: true } offer => offerFactory.Create(offer, product),
            { IsOffer: true } => null,
            { Category: Premium } => premiumFactory.Create(record, product),
            { Category: SuperPremium } => superPremiumFactory.Create(record, product),
            _ => externalFactory.Create(record, product),
        };

    /// <summary>
    /// The order matters: a daily_free record in the category "boosts" becomes a boost, not a daily
    /// gift.
    /// </summary>
    public InternalStorePurchaseItem GetPurchaseItem(InGameStore record) =>
        record switch
        {
            { Category: Boosts } => boostFactory.Create(record),
            { Type: InGameStoreItemType.daily_free } => dailyFreeFactory.Create(record),
            _ => internalFactory.Create(record),
        };

    public DoubleOfferItem GetDoubleOfferItem(
        DoubleOffer record,
        OfferStorePurchaseItem left,
        OfferStorePurchaseItem right
    ) => doubleOfferFactory.Create(record, left, right);
}
