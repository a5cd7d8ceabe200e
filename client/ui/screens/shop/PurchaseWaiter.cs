namespace Korvo.UI.Window;

using Korvo.ErrorService;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Covers a screen with the waiting popup while a purchase is on its way, and tells how it has ended.
/// </summary>
public sealed class PurchaseWaiter(UIMessenger uiMessenger)
{
    Action _actionAfterShowWaitPopup;
    bool _isWaiterShown;

    /// <summary>Opens the popup. The purchase goes on when the player sees it.</summary>
    public void Show(Action next)
    {
        _actionAfterShowWaitPopup = next;
        _isWaiterShown = true;
        uiMessenger.Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <summary>Called whenever the popup is there: others open it too, so the purchase goes on only once.</summary>
    public void OnWaitPopupShowed()
    {
        var next = _actionAfterShowWaitPopup;
        _actionAfterShowWaitPopup = null;
        next?.Invoke();
    }

    /// <summary>Closes the popup if it was opened from here.</summary>
    public void TryHideWaiterWindow()
    {
        if (!_isWaiterShown)
            return;
        _isWaiterShown = false;
        uiMessenger.Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <param name="errorText">Null or empty if all has gone well.</param>
    public void End(BasePurchaseItem item, string errorText, string noMoneyTitle = "")
    {
        if (string.IsNullOrEmpty(errorText))
        {
            TryHideWaiterWindow();
            if (item is InternalStorePurchaseItem { FirstPrice: { } price })
                VantorLog.PrecreatedLogs.SendResourcePackBought(item.ItemId, price.ItemCount, price.ItemId);
        }
        else if (errorText == "error_no_money")
        {
            TryHideWaiterWindow();
            Error.ShowLightError(errorText, title: noMoneyTitle);
        }
        else
        {
            Error.ShowPurchaseError(errorText, TryHideWaiterWindow);
        }
    }
}
