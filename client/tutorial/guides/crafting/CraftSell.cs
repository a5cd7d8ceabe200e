namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.ItemRequests;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Guides the player to a citizen at a house, and through the sale: first to a higher price if IsNeedToPriceUp is set,
/// and then to the deal.
/// </summary>
public class CraftSell : UberTutorialUnit
{
    const string TownView = "TownScreenView";
    const string TradeView = "ItemRequestScreenView";

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HouseName;
    ValueInput<bool> IsNeedToPriceUp;

    /// <summary>Whether the player can press only what the tutorial points at.</summary>
    ValueInput<bool> IsHard;
    ItemRequestScreenView _itemRequestScreenView;
    bool _isMainScreenOpened;
    bool _isRequestScreenOpened;

    protected override RemoteEventName[] _requestsOfSteps =>
        [RemoteEventName.city_request_mode, RemoteEventName.city_request_complete];

    protected virtual string _requestButtonName => "house_request_citizen_{0}_button";

    protected override void Definition()
    {
        base.Definition();
        HouseName = ValueInput(nameof(HouseName), "");
        IsNeedToPriceUp = ValueInput(nameof(IsNeedToPriceUp), false);
        IsHard = ValueInput(nameof(IsHard), false);
    }

    protected override void Subscribe()
    {
        base.Subscribe();
        _gameMessenger.Subscribe<RequestCompleteSignal>(OnRequestComplete);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _gameMessenger.Unsubscribe<RequestCompleteSignal>(OnRequestComplete);
        _itemRequestScreenView?.IsPriceIncreased.Unsubscribe(OnPriceIncreased);
    }

    /// <summary>
    /// Also checks the request's own price, because the window loses its state when the game restarts.
    /// </summary>
    bool IsPriceRaised =>
        _itemRequestScreenView?.IsPriceIncreased.Value == true
        || _cacheDataController.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME) is { IsPriceHigh: true };

    void OnRequestComplete(RequestCompleteSignal signal) => Dispose();

    void OnPriceIncreased(bool isIncreased) => UpdateState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;

        bool isOpening = message.isStarted;
        _isMainScreenOpened = !isOpening && message.Node.Name == TownNode;
        _isRequestScreenOpened = !isOpening && message.Node.Name == TradeNode;
        if (isOpening)
        {
            HideHighlight();
            return;
        }

        if (_isRequestScreenOpened)
            SubscribeToPrice();
        UpdateState();
    }

    void SubscribeToPrice()
    {
        _itemRequestScreenView?.IsPriceIncreased.Unsubscribe(OnPriceIncreased);
        _itemRequestScreenView = _transformsController.GetView(TradeView) as ItemRequestScreenView;
        _itemRequestScreenView?.IsPriceIncreased.OnlySubscribe(OnPriceIncreased);
    }

    void UpdateState()
    {
        if (_isMainScreenOpened)
            ShowRequest();
        else if (!_isRequestScreenOpened)
            ShowCrossHighlight();
        else if (_flow.GetValue(IsNeedToPriceUp) && !IsPriceRaised)
            Point(TradeView, "HighRequestPriceButton", default, 180, "HighRequestPriceButton"); // the deal is below
        else
            Point(TradeView, "ConfirmRequestButton", default, 0, "ConfirmRequestPriceButton");
    }

    void ShowRequest()
    {
        string name = string.Format(_requestButtonName, _flow.GetValue(HouseName));
        if (_flow.GetValue(IsHard))
            AddWaitingButton(TownView, name);
        Point(TownView, name, new(140, 0), 90, "ShowRequestDetails");
    }

    protected override void ShowCrossHighlight()
    {
        if (!_flow.GetValue(IsHard))
        {
            base.ShowCrossHighlight();
            return;
        }

        // The blocker covers the close button, so taps on the frame around it are passed on to the button.
        SelectObject(CloseButtonView, "CloseButton", TutorialObject.SelectorType.Button, isShowBlocker: true);
        AddWaitingButton(CloseButtonView, "CloseButton");
    }

    /// <param name="allowedObject">The object that can still be pressed if IsHard is set.</param>
    void Point(string view, string place, Vector2 offset, float angle, string allowedObject) =>
        ShowClickHand(view, place, TapInterval, offset, angle, setBlocker: _flow.GetValue(IsHard), [allowedObject]);
}
