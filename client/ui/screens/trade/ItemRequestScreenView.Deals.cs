namespace Korvo.UI;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Protocol;
using static Korvo.Const.UIEvents.UIEventsName;

// Completes trades and changes their terms. Each action asks the server, and continues when that has replied, also if it
// has refused: ItemRequestsController shows the reason.
public sealed partial class ItemRequestScreenView
{
    /// <summary>The energy that the player gets when the server has accepted; negative if he pays.</summary>
    int _priceChange;

    /// <summary>Whether the last change of the price has raised it.</summary>
    bool _isPriceIncreased;

    /// <summary>The trade to select after the current one. If it is null, the screen closes.</summary>
    ItemRequest _showRequestAfterComplete;

    // ---- accepting ----

    public void ConfirmRequest()
    {
        if (!CanSendRequest(rules => rules.IsConfirmAllowed))
            return;

        var request = Request;
        _priceChange = request.NormalPriceChange;
        bool isCitizenBuying = request.ItemRequestType == ItemRequestType.buy;
        // The server must know which pieces the player gives away.
        bool mustChoosePieces = isCitizenBuying && request.RequestedItem is ItemBaseStackable;
        if (mustChoosePieces)
            ConfirmAftifact(request);
        else if (!isCitizenBuying && _itemHelper.IsFull(request.RequestedItem))
            ShowInventoryFull(request.RequestedItem);
        else
            SendDeal(IsNextRequestAllowed);
    }

    bool IsNextRequestAllowed => _restrictions?.IsShowNextRequestAfterCompleteAllowed ?? true;

    /// <summary>Gives items to the citizen. If valuable ones would be used up, the player must confirm.</summary>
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
            SendDeal(IsNextRequestAllowed);
    }

    public void ConfirmGift()
    {
        // The tutorial's restrictions do not apply to gifts.
        if (_isRequestInProcess || Request?.RequestedItem is not { } gift)
            return;

        _priceChange = Request.NormalPriceChange;
        if (_itemHelper.IsFull(gift))
            ShowInventoryFull(gift);
        else
            SendDeal(isNextRequestShown: true);
    }

    /// <summary>Shows that the inventory is full. For gear, opens a popup that also sells more space.</summary>
    void ShowInventoryFull(ItemBase thing)
    {
        if (thing.ItemType.IsPiece)
            Raise(SHOW_INVENTORY_IS_FULL_POPUP_NODE);
        else
            ShowToast("notifications.inventory_is_full");
    }

    /// <summary>
    /// Called when the player has confirmed which items he gives away. The tutorial's restrictions do not apply here.
    /// </summary>
    void UseItemConfirm() => SendDeal(isNextRequestShown: true);

    void SendDeal(bool isNextRequestShown)
    {
        var request = Request;
        _showRequestAfterComplete = isNextRequestShown ? Next : null;
        _controller.CompleteRequests(request, isDone => ConfirmComplete(request, isDone));
    }

    void ConfirmComplete(ItemRequest request, bool isDone)
    {
        if (isDone && _priceChange > 0)
            FlyEnergy("ConfirmEnergyIcon", _priceChange);
        ShowNextRequest(request);
    }

    // ---- rejecting ----

    public void RejectRequest() => RejectRequest(ignoreSpecialPriceWarning: false);

    void RejectRequest(bool ignoreSpecialPriceWarning)
    {
        if (!CanSendRequest(rules => rules.IsRejectAllowed))
            return;
        if (!ignoreSpecialPriceWarning && Request.IsNeedRejectSpecialPriceRequestWarning)
        {
            Raise(SHOW_REJECT_SPECIAL_PRICE_REQUEST_WARNING_POPUP_NODE);
            return;
        }

        var request = Request;
        _priceChange = -request.RejectEnergyCount;
        _showRequestAfterComplete = Next;
        _controller.RejectRequest(request, isDone => RejectComplete(request, isDone));
    }

    void RejectComplete(ItemRequest request, bool isDone)
    {
        if (isDone)
            FlyEnergy("RejectEnergyIcon", _priceChange);
        ShowNextRequest(request);
    }

    /// <summary>
    /// Selects the next trade, or closes the screen if there is none. If the player has switched to another trade
    /// meanwhile, that one stays selected.
    /// </summary>
    void ShowNextRequest(ItemRequest finished)
    {
        if (!IsAlive || Request?.Uid != finished.Uid)
            return;

        var next = _storage.GetItemRequest(_showRequestAfterComplete?.TargetId); // It may have ended meanwhile.
        _showRequestAfterComplete = null;
        if (next == null)
        {
            GoBackIfOpen();
            return;
        }

        Select(next);
        UpdateArrows();
    }

    // ---- changing the price, small talk ----

    public void IncreasePrice()
    {
        if (!CanSendRequest(rules => rules.IsPriceUpAllowed))
            return;

        IsPriceIncreased.Value = true; // Only for the tutorial, which waits for the first increase.
        ChangePrice(CityRequestModeType.UP, Request.ResultUpPriceChange);
    }

    public void DecreasePrice()
    {
        if (!CanSendRequest(rules => rules.IsPriceLowAllowed))
            return;

        ChangePrice(CityRequestModeType.DOWN, Request.ResultDownPriceChange);
    }

    void ChangePrice(CityRequestModeType direction, int energy)
    {
        _isPriceIncreased = direction == CityRequestModeType.UP;
        _priceChange = energy;
        _controller.ChangeRequestMode(Request, direction, OnChangePriceComplete);
    }

    void OnChangePriceComplete(bool isDone)
    {
        if (!IsAlive)
            return;

        SelectUpdatedRequest();
        if (isDone && IsVisible)
        {
            // The player pays energy for a better price, and gets some for a worse one.
            var type = Request.ItemRequestType;
            bool isPriceBetter = type == (_isPriceIncreased ? ItemRequestType.buy : ItemRequestType.sell);
            int energy = Math.Abs(_priceChange);
            FlyEnergy(
                _isPriceIncreased ? "IncreaseCostEnergyIcon" : "DecreaseCostEnergyIcon",
                isPriceBetter ? -energy : energy
            );

            // If the citizen buys, the player sells.
            var price = type switch
            {
                ItemRequestType.buy => _resourceContainerForSell,
                ItemRequestType.sell => _resourceContainerForBuy,
                _ => null,
            };
            price?.GetComponentInChildren<PriceChangeAnimationComponent>()?.PlayChangeAnimation(Request.ResultChange);
        }

        Raise(PriceChanged);
    }

    public void SmallTalk()
    {
        if (!CanSendRequest(rules => rules.IsSmallTalkAllowed))
            return;

        _controller.SmallTalk(
            Request,
            energyChange =>
            {
                if (!IsAlive)
                    return;

                SelectUpdatedRequest();
                FlyEnergy("EnergyTransformForSmalltalk", energyChange); // 0 after a refusal, so nothing flies.
            }
        );
    }
}
