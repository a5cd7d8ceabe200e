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
    Action _next;
    bool _isShown;

    /// <summary>Opens the popup. The purchase goes on when the player sees it.</summary>
    public void Show(Action next)
    {
        _next = next;
        _isShown = true;
        uiMessenger.Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <summary>Called whenever the popup is there: others open it too, so the purchase goes on only once.</summary>
    public void GoOn()
    {
        var next = _next;
        _next = null;
        next?.Invoke();
    }

    /// <summary>Closes the popup if it was opened from here.</summary>
    public void Hide()
    {
        if (!_isShown)
            return;
        _isShown = false;
        uiMessenger.Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    /// <param name="errorText">Null or empty if all has gone well.</param>
    public void End(BasePurchaseItem item, string errorText, string noMoneyTitle = "")
    {
        if (string.IsNullOrEmpty(errorText))
        {
            Hide();
            if (item is InternalStorePurchaseItem { FirstPrice: { } price })
                VantorLog.PrecreatedLogs.SendResourcePackBought(item.ItemId, price.ItemCount, price.ItemId);
        }
        else if (errorText == "error_no_money")
        {
            Hide();
            Error.ShowLightError(errorText, title: noMoneyTitle);
        }
        else
        {
            Error.ShowPurchaseError(errorText, Hide);
        }
    }
}
