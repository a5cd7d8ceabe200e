namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Tools;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The base of popups with offers for a limited time, after which the player returns to the town.</summary>
public abstract class BaseOfferPopupView : BaseWindow
{
    const string TimerName = "inGameOffer_timer";

    /// <summary>An offer counts as ended if fewer seconds are left.</summary>
    const int MinTimeLeft = 2;

    protected CacheDataController _cacheDataController;
    ShopController _shopController;
    TimerController _timerController;
    PurchaseWaiter _waiter;
    DateTimeOffset _openTime;
    bool _isClosing;

    [Inject]
    void Construct(ShopController shopController, TimerController timerController, CacheDataController cache)
    {
        _waiter = new(_uiMessenger);
        _shopController = shopController;
        _timerController = timerController;
        _cacheDataController = cache;
    }

    /// <summary>The remaining seconds of the offer; null without an offer.</summary>
    protected abstract int? TimeLeft { get; }

    /// <summary>Whether this popup shows the offer now. The popup is reused for all offers of its kind.</summary>
    protected abstract bool IsShown(BasePurchaseItem offer);

    /// <summary>
    /// Whether the popup has done its part: the payment page has opened, and the player can pay or cancel there.
    /// </summary>
    protected bool IsPurchaseComplete { get; private set; }
    protected double SecondsOpen => (TimeTools.Now - _openTime).TotalSeconds;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _openTime = TimeTools.Now;
        IsPurchaseComplete = false;
        _isClosing = false;
        StartTimer();
        RunWhenHidden(StopTimer);
        Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
    }

    protected override void PrepareHide()
    {
        _isClosing = true;
        CountOfferUse();
        base.PrepareHide();
    }

    // ---- the end of the offer ----

    void StopTimer() => _timerController.StopTimerGroup(UIConst.PURCHASE_OFFER_TIMERS_NAME);

    void StartTimer()
    {
        StopTimer();
        if (TimeLeft is { } seconds and >= MinTimeLeft)
            _timerController.AddTimer(
                TimerName,
                seconds + 1, // The seconds were rounded down, so this is when the offer has certainly ended.
                _ => LeaveIfEnded(),
                timerGroup: UIConst.PURCHASE_OFFER_TIMERS_NAME
            );
    }

    void OnServerTimeUpdated()
    {
        try
        {
            StartTimer();
            LeaveIfEnded(); // If the offer has ended, there is no timer that would do this.
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Offer popup UI time update exception: {e}");
        }
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        LeaveIfEnded();
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        LeaveIfEnded();
    }

    /// <summary>Returns to the town if the offer has ended and no other window covers this popup.</summary>
    void LeaveIfEnded()
    {
        if (!IsCovered && TimeLeft is < MinTimeLeft)
            Raise(GO_TO_HOME_SCREEN);
    }

    // ---- buying ----

    protected void Buy(OfferStorePurchaseItem offer)
    {
        if (offer == null || _shopController.IsPurchaseInProgress.Value)
            return;
        if (_shopController.IsMaintenanceStartSoon())
        {
            Error.ShowError("error_purchases_temp_unavailable");
            return;
        }

        _shopController.PurchaseExternalItem(offer, OnPurchaseComplete);
        _waiter.Show(next: null); // If the purchase has already failed, it closes together with the message about that.
        ReportClick(offer);
    }

    /// <summary>
    /// Called when the payment page has opened, and again with each result. The popup may then be closed, destroyed or
    /// show another offer, but the player must still see an error.
    /// </summary>
    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        _waiter.End(item, errorText);

        bool hasFailed = !string.IsNullOrEmpty(errorText);
        if (!hasFailed && !_isClosing && IsAlive && IsShown(item))
            CloseForPayment();
    }

    void CloseForPayment()
    {
        _isClosing = true;
        IsPurchaseComplete = true;
        GameEventMessage.SendBack(Object);
    }

    // ---- analytics ----

    void ReportClick(OfferStorePurchaseItem offer)
    {
        VantorLog.PrecreatedLogs.OfferView(SecondsOpen, offer.SKU); // Reports "buy_button", despite the name.
        CountOfferUse();
        LogInteraction(offer, "click_buy");
    }

    /// <summary>Counts each click on the button, and each time a popup closes.</summary>
    static void CountOfferUse() => AppsflyerAccumulativeEventController.Event("offer_view");

    protected void LogInteraction(OfferStorePurchaseItem offer, string interaction) =>
        VantorLog.PrecreatedLogs.OfferInteract(
            offer?.SKU ?? "",
            interaction,
            TimeTools.GetPlainUnixTime(),
            SecondsOpen
        );
}
