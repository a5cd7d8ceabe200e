namespace Korvo.UI.Window;

using Korvo.ErrorService;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the waiting popup during a purchase, and an error message if the purchase fails.</summary>
public sealed class PurchaseWaiter(UIMessenger uiMessenger)
{
    Action _actionAfterShowWaitPopup;
    bool _isWaiterShown;

    /// <summary>Opens the waiting popup. The purchase continues when the popup is visible.</summary>
    public void Show(Action next)
    {
        _actionAfterShowWaitPopup = next;
        _isWaiterShown = true;
        uiMessenger.Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <summary>
    /// Continues the purchase that waits for the popup. The owner of this object must call it on
    /// WAIT_TO_PURCHASE_POPUP_SHOWED, because only the owner knows when to unsubscribe.
    /// </summary>
    public void OnWaitPopupShowed()
    {
        var next = _actionAfterShowWaitPopup;
        _actionAfterShowWaitPopup = null;
        next?.Invoke();
    }

    /// <summary>Closes the waiting popup if it was opened by this object.</summary>
    public void TryHideWaiterWindow()
    {
        if (!_isWaiterShown)
            return;
        _isWaiterShown = false;
        uiMessenger.Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <summary>Closes the waiting popup, and shows the error or reports the purchase to analytics.</summary>
    /// <param name="errorText">Null or empty after a success.</param>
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
