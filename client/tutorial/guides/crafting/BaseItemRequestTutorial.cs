/*
 * Leads the player by a pointing hand, first to the house whose request wants the item, then on
 * the trade screen to the price button and finally to the confirm button. Node messages set two
 * flags that tell which screen is open, and UpdateState picks the hint from them. One
 * ItemRequestRestrictions object, put in the cache by InnerAction and taken out by Dispose,
 * carries the allowed actions. UpdateRestrictions and ClearRestrictions change that object in
 * place whenever the trade screen opens, the selected request is updated or another screen opens.
 */
namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.UI;

/// <summary>
/// Teaches the player to negotiate. It guides him to the citizen who wants a certain item, and allows only the right
/// actions there. Trades with all other citizens are not restricted.
/// </summary>
[Unused]
public class BaseItemRequestTutorial : UberTutorialUnit
{
    const string TownView = "TownScreenView";
    const string TradeView = "ItemRequestScreenView";

    PlayerHouses _playerHouses;
    ItemRequestRestrictions _itemRequestRestrictions;
    bool _isMainScreenOpened;
    bool _isRequestScreenOpened;

    [Inject]
    void Construct(PlayerHouses playerHouses) => _playerHouses = playerHouses;

    /// <summary>Despite its name, the item's base id.</summary>
    protected virtual string _targetItemTemplate => "wpn_sword_warrior_02";
    /// <summary>
    /// If false, both price buttons and the deal are allowed at once, and _isPriceMustBeHigh has no
    /// effect.
    /// </summary>
    protected virtual bool _isNeedChangePrice => true;
    protected virtual bool _isPriceMustBeHigh => true;

    ItemRequest Selected => _cacheDataController.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME);

    /// <summary>
    /// A missing request or item gives null, which does not match the target id, so the result is
    /// false.
    /// </summary>
    bool IsWanted(ItemRequest request) => request?.RequestedItem?.BaseId == _targetItemTemplate;

    /// <summary>
    /// Reads Selected without a null check when a price change is needed, so callers must first
    /// make sure that IsWanted(Selected) is true.
    /// </summary>
    bool IsPriceRight => !_isNeedChangePrice || (_isPriceMustBeHigh ? Selected.IsPriceHigh : Selected.isPriceLow);

    protected override void InnerAction()
    {
        base.InnerAction();
        _itemRequestRestrictions = new();
        SetRestrictions(_itemRequestRestrictions);
    }

    public override void Dispose()
    {
        base.Dispose();
        // If InnerAction has not run, or Dispose is called again, the field is null and the cache
        // entry is left alone.
        if (_itemRequestRestrictions != null)
            SetRestrictions(null);
        _itemRequestRestrictions = null;
    }

    void SetRestrictions(ItemRequestRestrictions restrictions) =>
        _cacheDataController.AddCacheData(UIConst.SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME, restrictions);

    protected override void Subscribe()
    {
        base.Subscribe();
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, OnRequestSelected);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, OnRequestSelected);
    }

    // Also called after each change of the price, because the window then stores the request again.
    void OnRequestSelected(string name, object request)
    {
        // While the trade screen is still opening this flag is false; OnEnterNodeMessageReceive
        // then sets the restrictions itself.
        if (!_isRequestScreenOpened)
            return;
        UpdateRestrictions();
        UpdateState();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;

        string node = message.Node.Name;
        bool isOpening = message.isStarted;
        _isMainScreenOpened = !isOpening && node == TownNode;
        _isRequestScreenOpened = !isOpening && node == TradeNode;

        // The restrictions already apply while a screen opens, but the hints only appear on an open screen.
        if (isOpening)
        {
            if (node == TradeNode)
                UpdateRestrictions();
            else
                ClearRestrictions();
        }

        if (_isMainScreenOpened || _isRequestScreenOpened)
            UpdateState();
        else
            HideHighlight();
    }

    // ---- restrictions ----

    void UpdateRestrictions()
    {
        EngineConsole.Write("QUEST_DEBUG: UpdateRestrictions");
        if (!IsWanted(Selected))
        {
            ClearRestrictions();
            return;
        }
        var rules = _itemRequestRestrictions;
        if (rules == null)
            return;

        // Must come before the lines below, which reopen single actions. Rejecting, small talk and
        // switching to another item or request stay forbidden.
        SetAllowed(rules, everything: false);
        // With both settings true, raising is allowed, lowering is not, and the deal opens only
        // once IsPriceHigh is true. With _isPriceMustBeHigh false, the two price buttons swap
        // roles.
        rules.IsPriceUpAllowed = !_isNeedChangePrice || _isPriceMustBeHigh;
        rules.IsPriceLowAllowed = !_isNeedChangePrice || !_isPriceMustBeHigh;
        rules.IsConfirmAllowed = IsPriceRight;
        SetRestrictions(rules);
    }

    void ClearRestrictions()
    {
        EngineConsole.Write("QUEST_DEBUG: ClearRestrictions");
        // The window has the same object, and reads it at each tap.
        if (_itemRequestRestrictions != null)
            SetAllowed(_itemRequestRestrictions, everything: true);
    }

    static void SetAllowed(ItemRequestRestrictions rules, bool everything)
    {
        rules.IsRejectAllowed = everything;
        rules.IsPriceUpAllowed = everything;
        rules.IsPriceLowAllowed = everything;
        rules.IsSmallTalkAllowed = everything;
        rules.IsChangeTargetItemAllowed = everything;
        rules.IsSelectOtherRequestAllowed = everything;
        rules.IsConfirmAllowed = everything;
        rules.IsShowNextRequestAfterCompleteAllowed = everything;
    }

    // ---- hints ----

    void UpdateState()
    {
        if (_isMainScreenOpened)
        {
            ShowRequest();
            return;
        }
        if (!_isRequestScreenOpened)
            return;

        if (IsWanted(Selected))
            ShowClickHand(TradeView, IsPriceRight ? "ConfirmRequestButton" : PriceButton, TapInterval, angle: 180);
        else
            HideHighlight();
    }

    /// <summary>
    /// Needed only while IsPriceRight is false, which implies that a price change is required.
    /// </summary>
    string PriceButton => _isPriceMustBeHigh ? "HighRequestPriceButton" : "LowRequestPriceButton";

    void ShowRequest()
    {
        // If several houses want the item, the hand points at the first in the list.
        var house = _playerHouses.AllHouses.Find(house => IsWanted(house.ItemRequestData));
        if (house == null)
            return;

        string name = "house_request_" + house.ItemRequestData.CitizenId;
        WaitForObject(TownView, name, () => ShowClickHand(TownView, name, TapInterval, angle: 0));
    }
}
