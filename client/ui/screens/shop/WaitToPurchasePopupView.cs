namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Covers the screen while a purchase is on its way. Back leaves it only when none is.</summary>
public sealed class WaitToPurchasePopupView : BaseWindow
{
    ShopController _shopController;

    [Inject] void Construct(ShopController shopController) => _shopController = shopController;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _uiMessenger.Subscribe(HIDE_WAIT_TO_PURCHASE_POPUP_NODE, Close);
    }

    protected override void OnDisabled() => _uiMessenger.Unsubscribe(HIDE_WAIT_TO_PURCHASE_POPUP_NODE, Close);

    public override bool HandleBackButton() => _shopController.IsPurchaseInProgress;

    void Close(UIMessage message)
    {
        if (_viewState != ViewState.Hiding) GameEventMessage.SendBack(Object);
    }
}
