namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.UI.Window;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Sells another craft slot. Without an offer, the popup says that there is none.</summary>
public sealed class AddSlotPopupView : MoreRoomPopupView
{
    public const string OpenMessage = "ShowAddSlotPopupNode";

    PurchaseWaiter _waiter;

    [Inject]
    void Construct(UIMessenger uiMessenger)
    {
        _waiter = new(uiMessenger);
        // Subscribed permanently, because the purchase starts only after this popup has closed.
        uiMessenger.Subscribe(WAIT_TO_PURCHASE_POPUP_SHOWED, _ => _waiter.OnWaitPopupShowed()).AddTo(Object);
    }

    protected override bool TryGetProductId(out string productId) => _personalStore.TryGetSlotOfferData(out productId);

    protected override string GetDescriptionKey() =>
        _modifier != null ? "add_slot_popup_view.description" : "add_to_slot_popup_view.modifier_empty_description";

    /// <summary>
    /// Buys a free slot at once. Otherwise, the player must confirm the price when the popup has closed.
    /// </summary>
    public void PurchaseModifier()
    {
        if (Price is { ItemCount: > 0 })
            BuyWhenClosed();
        else
            base.Purchase();
    }

    // Before a maintenance, the purchase is never started and calls nothing back, so the waiting popup must not open.
    protected override void Purchase()
    {
        if (_shopController.IsMaintenanceStartSoon())
            base.Purchase(); // Only shows an error.
        else
            _waiter.Show(base.Purchase);
    }

    protected override void OnPurchased(InternalStorePurchaseItem item)
    {
        Raise(GO_TO_HOME_SCREEN); // This also closes the waiting popup.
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
