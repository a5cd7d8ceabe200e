/*
 * Supplies what the full-inventory popup adds to its base: the product to sell, the description,
 * an extra error text and the purchase log. The description depends partly on a cache flag, which
 * PrepareShow arranges to reset to false once the popup is hidden, so that the next opening starts
 * from the default.
 */
namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows that the inventory is full, and offers more space if the shop sells any.</summary>
public sealed class InventoryIsFullPopupView : MoreRoomPopupView
{
    protected override bool TryGetProductId(out string productId) =>
        _personalStore.TryGetInventoryLimitOfferData(out productId);

    protected override string GetDescriptionKey()
    {
        // A null modifier selects the texts without an offer. With a modifier and a false flag,
        // the result is the in_slot_purchase_description key.
        bool isSpaceForSale = _modifier != null;
        bool isFromInventory = _cacheDataController.GetData<bool>(UIConst.INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME);
        return (isSpaceForSale, isFromInventory) switch
        {
            (true, true) => "inventory_is_full_popup_view.purchase_description",
            (true, false) => "inventory_is_full_popup_view.in_slot_purchase_description",
            (false, true) => "inventory_is_full_popup_view.modifier_empty_description",
            (false, false) => "inventory_is_full_popup_view.description",
        };
    }

    public override void PrepareShow()
    {
        Subscribe(CONFIRM_PURCHASE_BUILDING_BOOST, BuyWhenClosed);

        // Only the inventory screen sets this to true, each time before it opens the popup.
        RunWhenHidden(() =>
            _cacheDataController.AddCacheData(UIConst.INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME, false)
        );
        base.PrepareShow();
    }

    /// <summary>
    /// The key from the base wins. Null means that neither check recognized the error.
    /// </summary>
    protected override string GetErrorKey(string errorText) =>
        base.GetErrorKey(errorText) ?? (errorText.Contains("verification") ? "message.error_verification_error" : null);

    protected override void OnPurchased(InternalStorePurchaseItem item)
    {
        // Without an item nothing is logged. A missing price is logged as count 0 with an empty
        // id.
        if (item != null)
            VantorLog.PrecreatedLogs.SendAddSlotInventory(
                item.ItemId,
                _playerLimits.InventorySlotsCount,
                Price?.ItemCount ?? 0,
                Price?.ItemId ?? ""
            );
    }
}
