namespace Korvo.UI;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Protocol;
using static Korvo.Const.UIEvents.UIEventsName;

// What settles a trade or changes its terms. Each asks the server, and goes on when the reply has come.
public sealed partial class ItemRequestScreenView
{
    // ---- accepting ----

    public void ConfirmRequest()
    {
        if (_isRequestInProcess || !IsAllowed(rules => rules.IsConfirmAllowed))
            return;
        var request = Request;
        _priceChange = request.NormalPriceChange;
        if (request is { ItemRequestType: ItemRequestType.buy, RequestedItem: ItemBaseStackable })
            ConfirmAftifact(request);
        else if (request.ItemRequestType != ItemRequestType.buy && _itemHelper.IsFull(request.RequestedItem))
            SayFull(request.RequestedItem);
        else
            Complete(_restrictions?.IsShowNextRequestAfterCompleteAllowed ?? true);
    }

    /// <summary>Asks first about pieces that carry something or are rarer than they need to be.</summary>
    void ConfirmAftifact(ItemRequest request)
    {
        request.SetRealUsedItem(
            request.RequestedItem is ItemArtifact gear
                ? [.. _artifactsStorage.GetArtifactsForCraft(gear)]
                : _artifactsStorage.GetItemsForCraft(request.RequestedItem.ItemId)
        );
        if (request.IsRarityOrConfirmRequired)
            Raise(SHOW_ITEM_REQUEST_CONFIRM_POPUP_NODE);
        else
            Complete(_restrictions?.IsShowNextRequestAfterCompleteAllowed ?? true);
    }

    public void ConfirmGift()
    {
        if (_isRequestInProcess || Request?.RequestedItem is not { } gift)
            return;
        _priceChange = Request.NormalPriceChange;
        if (_itemHelper.IsFull(gift))
            SayFull(gift);
        else
            Complete(isNextShown: true);
    }

    /// <summary>The popup sells more room for gear, which is of no help to whoever has too many herbs.</summary>
    void SayFull(ItemBase thing)
    {
        if (thing.ItemType.IsPiece)
            Raise(SHOW_INVENTORY_IS_FULL_POPUP_NODE);
        else
            Toast("notifications.inventory_is_full");
    }

    void UseItemConfirm() => Complete(isNextShown: true);

    void Complete(bool isNextShown)
    {
        var request = Request;
        _showRequestAfterComplete = isNextShown ? Next : null;
        _controller.CompleteRequests(request, isDone => ConfirmComplete(request, isDone));
    }

    void ConfirmComplete(ItemRequest request, bool isDone)
    {
        if (isDone && _priceChange > 0)
            Fly("ConfirmEnergyIcon", _priceChange, isSpent: false);
        GoOnFrom(request);
    }

    // ---- sending away ----

    public void RejectRequest() => RejectRequest(ignoreSpecialPriceWarning: false);

    void RejectRequest(bool ignoreSpecialPriceWarning)
    {
        if (_isRequestInProcess || !IsAllowed(rules => rules.IsRejectAllowed))
            return;
        if (!ignoreSpecialPriceWarning && Request.IsNeedRejectSpecialPriceRequestWarning)
        {
            Raise(SHOW_REJECT_SPECIAL_PRICE_REQUEST_WARNING_POPUP_NODE);
            return;
        }
        var request = Request;
        _priceChange = request.RejectEnergyCount;
        _showRequestAfterComplete = Next;
        _controller.RejectRequest(request, isDone => RejectComplete(request, isDone));
    }

    void RejectComplete(ItemRequest request, bool isDone)
    {
        if (isDone)
            Fly("RejectEnergyIcon", _priceChange, isSpent: _priceChange > 0);
        GoOnFrom(request);
    }

    /// <summary>
    /// To the next citizen or, if there is none, back to the town; also for a player who looks at something else by now and
    /// will come back. Who has turned to another citizen meanwhile stays with him.
    /// </summary>
    void GoOnFrom(ItemRequest settled)
    {
        if (!IsAlive || Request?.Uid != settled.Uid)
            return;
        var next = _storage.GetItemRequest(_showRequestAfterComplete?.TargetId);
        _showRequestAfterComplete = null;
        if (next == null)
        {
            GoBackIfOpen();
            return;
        }
        Select(next);
        UpdateArrows();
    }

    // ---- haggling and chatting ----

    public void IncreasePrice()
    {
        if (_isRequestInProcess || !IsAllowed(rules => rules.IsPriceUpAllowed))
            return;
        IsPriceIncreased.Value = true;
        _isPriceIncreased = true;
        ChangePrice(CityRequestModeType.UP, Request.ResultUpPriceChange);
    }

    public void DecreasePrice()
    {
        if (_isRequestInProcess || !IsAllowed(rules => rules.IsPriceLowAllowed))
            return;
        _isPriceIncreased = false;
        ChangePrice(CityRequestModeType.DOWN, Request.ResultDownPriceChange);
    }

    void ChangePrice(CityRequestModeType direction, int energy)
    {
        _priceChange = energy;
        _controller.ChangeRequestMode(Request, direction, OnChangePriceComplete);
    }

    void OnChangePriceComplete(bool isDone)
    {
        if (!IsAlive)
            return;
        SelectAnew();
        if (isDone && IsSeen)
        {
            var type = Request.ItemRequestType;
            Fly(
                _isPriceIncreased ? "IncreaseCostEnergyIcon" : "DecreaseCostEnergyIcon",
                _priceChange,
                isSpent: type == (_isPriceIncreased ? ItemRequestType.buy : ItemRequestType.sell)
            );
            var price = type switch
            {
                ItemRequestType.buy => _resourceContainerForSell,
                ItemRequestType.sell => _resourceContainerForBuy,
                _ => null,
            };
            price?.GetDownFirst<PriceChangeAnimationComponent>()?.PlayChangeAnimation(Request.ResultChange);
        }
        Raise(PriceChanged);
    }

    public void SmallTalk()
    {
        if (_isRequestInProcess || !IsAllowed(rules => rules.IsSmallTalkAllowed))
            return;
        _controller.SmallTalk(
            Request,
            change =>
            {
                if (!IsAlive)
                    return;
                SelectAnew();
                Fly("EnergyTransformForSmalltalk", change, isSpent: change < 0);
            }
        );
    }
}
