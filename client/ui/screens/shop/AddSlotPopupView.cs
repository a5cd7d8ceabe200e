namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.UI.Window;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers one more place to craft in, or says that there is none to be had.</summary>
public sealed class AddSlotPopupView : MoreRoomPopupView
{
    public const string OpenMessage = "ShowAddSlotPopupNode";

    PurchaseWaiter _waiter;

    // The purchase begins when this popup has gone, so it must hear of the waiter while it is hidden.
    [Inject]
    void Construct(UIMessenger uiMessenger)
    {
        _waiter = new(uiMessenger);
        uiMessenger.Subscribe(WAIT_TO_PURCHASE_POPUP_SHOWED, _ => _waiter.OnWaitPopupShowed()).AddTo(Object);
    }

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
        if (_shopController.IsMaintenanceStartSoon())
            base.Purchase();
        else
            _waiter.Show(base.Purchase);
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
}
