/*
 * Supplies one cached offer to the purchase flow of BaseOfferPopupView, and logs when it is viewed
 * or dismissed.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Game.Shop.Items;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Sells a single offer.</summary>
public sealed class OfferPopupView : BaseOfferPopupView
{
    OfferStorePurchaseItem _currentOffer;

    protected override int? TimeLeft => _currentOffer?.TimeLeft;

    protected override bool IsShown(BasePurchaseItem offer) => offer.SKU == _currentOffer?.SKU;

    public override void PrepareShow()
    {
        // Read before the base call, which needs TimeLeft of the new offer for its timer.
        _currentOffer = _cacheDataController.GetData<OfferStorePurchaseItem>(UIConst.SELECTED_SHOP_OFFER);
        base.PrepareShow();
        Subscribe(PURCHASE_ITEM_CLICK, () => Buy(_currentOffer));
        LogInteraction(_currentOffer, "view");
    }

    protected override void PrepareHide()
    {
        // Closing for the payment page is not a dismissal.
        if (!IsPurchaseComplete)
            LogInteraction(_currentOffer, "dismiss");
        base.PrepareHide();
    }
}
