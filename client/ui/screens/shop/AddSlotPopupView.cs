namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers one more place to craft in.</summary>
public sealed class AddSlotPopupView : MoreRoomPopupView
{
    public const string OpenMessage = "ShowAddSlotPopupNode";

    protected override bool TryGetOffer(out string productId) => _personalStore.TryGetSlotOfferData(out productId);

    protected override string Describe() =>
        _modifier != null ? "add_slot_popup_view.description" : "add_to_slot_popup_view.modifier_empty_description";

    public void PurchaseModifier()
    {
        if (Price is { ItemCount: > 0 })
            _isNeedShowUseRubyPopup = true;
        else
            base.Purchase();
    }

    // A purchase that is not even tried is never answered, so nobody may wait for it.
    protected override void Purchase()
    {
        if (!_shopController.IsMaintenanceStartSoon())
            Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE);
        base.Purchase();
    }

    protected override void Bought(InternalStorePurchaseItem item)
    {
        Raise(GO_TO_HOME_SCREEN);
        _gameMessenger.RaiseEvent(new CraftSlotBuyCompleteSignal());
        if (item != null)
            VantorLog.PrecreatedLogs.SendAddSlotCraft(
                item.ItemId,
                _playerLimits.CraftSlotsCount,
                Price?.ItemCount ?? 0,
                Price?.ItemId ?? ""
            );
    }

    void GoToRubies()
    {
        SelectShopCategory();
        GoToShop();
    }
}
