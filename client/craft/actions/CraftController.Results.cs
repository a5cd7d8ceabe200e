namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Called with the result of a craft.</summary>
/// <param name="rewards">Null if the result was not collected.</param>
/// <param name="isDoubled">
/// Whether a modifier has doubled the result. False if only the recipe's own chance has done so.
/// </param>
/// <param name="isRarityIncreased">
/// Whether a modifier has raised the rarity. False if only the recipe's own chance has done so.
/// </param>
public delegate void CraftTaken(List<InventoryItemDto> rewards, bool isOffered, bool isDoubled, bool isRarityIncreased);

// Collects crafts and speeds them up. With <c>ignoreFullInventory</c>, the player pays if the inventory is full.
public sealed partial class CraftController
{
    readonly HashSet<string> _requestsInProcess = [];

    /// <summary>The action that was stopped by a full inventory. It runs if the player agrees to pay.</summary>
    Action _pendingCollect;

    /// <summary>Whether a request for this craft is running. Further clicks are then ignored.</summary>
    public bool IsRequestsInProcess(string craftUid) => _requestsInProcess.Contains(craftUid);

    /// <summary>Whether the inventory has room for the slot's result.</summary>
    public bool HasRoomFor(CraftSlot slot) => !itemHelper.IsFull(slot.craftItem.MainItemResult);

    /// <summary>
    /// Collects the result of a slot. If the inventory is full, first asks whether the player wants to pay for the
    /// room.
    /// </summary>
    /// <param name="collect">
    /// Called with true if the player pays, and with false if there is room. Not called if the player refuses to pay.
    /// </param>
    public void CollectOrOfferRoom(CraftSlot slot, Action<bool> collect)
    {
        if (HasRoomFor(slot))
        {
            collect(false);
            return;
        }

        _pendingCollect = () => collect(true);
        uiMessenger.Raise(SHOW_INVENTORY_TAKE_OVERLIMIT_POPUP_NODE);
    }

    /// <summary>Called when the player has agreed to pay for the room.</summary>
    void RetryPendingCollect(UIMessage message)
    {
        var collect = _pendingCollect;
        _pendingCollect = null;
        collect?.Invoke();
    }

    /// <param name="isAutoTake">
    /// True if the game collects a craft without the player, because its recipe is missing in the config. Only such a
    /// craft has no slot.
    /// </param>
    public void TakeItem(string craftUid, bool isAutoTake, CraftTaken callback, bool ignoreFullInventory)
    {
        var slot = craftStorage.GetCraftSlot(craftUid);
        if (slot == null && !isAutoTake)
            return;

        var request = new TakeCraftRequestDto { Uid = craftUid, Unlimited = ignoreFullInventory };
        if (slot is { IsChainCraft: true })
            SendUnlessPending(
                craftUid,
                RemoteEventName.craft_helper_collect,
                request,
                reply => OnTakeChainItemResponse(reply, callback)
            );
        else
            SendUnlessPending(
                craftUid,
                RemoteEventName.craft_collect,
                request,
                reply => OnTakeItemResponse(reply, callback)
            );
    }

    public void SpeedUpItem(string craftUid, CraftTaken callback, bool ignoreFullInventory)
    {
        // For the statistics. ElapsedSeconds is the remaining time, despite the name, and the reply ends the craft.
        var requestedSlot = craftStorage.GetCraftSlot(craftUid);
        int secondsLeft = requestedSlot?.ElapsedSeconds ?? 0;

        SendUnlessPending(
            craftUid,
            RemoteEventName.craft_speed_up,
            new TakeCraftRequestDto { Uid = craftUid, Unlimited = ignoreFullInventory },
            reply =>
            {
                if (ShowRefusal(reply) || reply is not CraftCollectResultModel result)
                {
                    callback?.Invoke(rewards: null, isOffered: false, isDoubled: false, isRarityIncreased: false);
                    uiMessenger.Raise(TAKE_CRAFT_REQUEST_RECEIVED);
                    return;
                }

                var slot = ApplyCollectedCraft(result);
                SendTutorialRewardEvents(result.Reward);
                SendSpeedUpEvents(result.Reward);
                NotifyResult(result, slot);
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
                gameMessenger.RaiseEvent(new TakeItemSignal(result.Reward));
                statistics.SendSpeedUpStatistics(requestedSlot, result, secondsLeft);

                callback?.Invoke(result.Reward, result.IsOffered, result.IsDoubleCraft, result.IsUpgradeRarity);
                uiMessenger.Raise(TAKE_CRAFT_REQUEST_RECEIVED);
            }
        );
    }

    /// <param name="speedUpCallback">
    /// Called when the chain is completed, but not if it has only reached its intermediate stop.
    /// </param>
    public void SpeedUpChainCraft(string craftUid, CraftTaken speedUpCallback, bool ignoreFullInventory) =>
        SendUnlessPending(
            craftUid,
            RemoteEventName.craft_helper_speed_up,
            new TakeCraftRequestDto { Uid = craftUid, Unlimited = ignoreFullInventory },
            reply =>
            {
                if (!ShowRefusal(reply))
                    OnChainSpedUp(reply, speedUpCallback);
            }
        );

    /// <param name="speedUpCallback">Only called if the stone completes the craft.</param>
    public void UseTimeStoneItem(
        CraftSlot craftSlot,
        ItemCraftBooster stoneItem,
        CraftTaken speedUpCallback,
        bool ignoreFullInventory
    )
    {
        int secondsLeft = craftSlot.ElapsedSeconds; // the remaining time, despite the name
        int stoneSeconds = stoneItem.Time;
        var request = new CraftBoosterApplyDto
        {
            CraftId = craftSlot.CraftUid,
            TimeStoneTemplateId = stoneItem.ItemId,
            Unlimited = ignoreFullInventory,
            Amount = 1,
        };
        SendUnlessPending(
            request.CraftId,
            RemoteEventName.craft_time_stone_apply,
            request,
            reply =>
            {
                if (ShowRefusal(reply))
                    return;

                if (reply is TimeStoneApplyCallback shortened)
                    UpdateRunningCraft(shortened.Craft, shortened.Spend);
                else if (reply is CraftCollectResultModel result)
                    OnEndedByStone(result, speedUpCallback);
                else
                    OnChainSpedUp(reply, speedUpCallback);

                CraftStatistics.SendTimeStoneStatistic(
                    craftSlot.craftItem,
                    request.TimeStoneTemplateId,
                    stoneSeconds,
                    secondsLeft
                );
            }
        );
    }

    /// <summary>Collects the intermediate result of a chain, which ends the chain.</summary>
    public void TakeIntermediateCraft(string craftUid, bool ignoreFullInventory) =>
        Send(
            RemoteEventName.craft_helper_intermediate_collect,
            new CraftHelperIntermediateModel { Uid = craftUid, Unlimited = ignoreFullInventory },
            reply =>
            {
                if (ShowRefusal(reply, onNoMoney: ShowWarning))
                    return;
                if (reply is not CraftHelperIntermediateCollectCallbackModel result)
                    return;

                EndChain(result.Uid, result.CraftBuildingsDto, result.Spend, result.Reward, result.RecipesProgress);
                offerController.UpdateOfferList();
                SendTutorialRewardEvents(result.Reward);
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
            }
        );

    /// <param name="callback">
    /// Only called if the chain had already been sped up. The request then completes the whole chain at once.
    /// </param>
    public void ContinueCraft(string craftUid, CraftTaken callback = null) =>
        Send(
            RemoteEventName.craft_helper_intermediate_continue,
            new CraftHelperIntermediateModel { Uid = craftUid },
            reply =>
            {
                if (ShowRefusal(reply, onNoMoney: ShowWarning))
                    return;

                if (reply is CraftHelperCollectCallbackModel result)
                {
                    HandleChainCraftCollect(result, callback);
                }
                else if (reply is CraftIntermediateContinueResultModel continued)
                {
                    UpdateCraftSlots(continued.ContinuedCraft);
                    uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
                }
            }
        );

    void SendUnlessPending(string craftUid, RemoteEventName name, IRemoteData request, Action<RemoteModel> handle)
    {
        if (!_requestsInProcess.Add(craftUid))
            return;

        Send(
            name,
            request,
            reply =>
            {
                _requestsInProcess.Remove(craftUid);
                handle(reply);
            }
        );
    }

    void OnTakeItemResponse(RemoteModel reply, CraftTaken callback)
    {
        if (ShowRefusal(reply))
        {
            Report(new()); // without a reward
        }
        else if (reply is CraftCollectResultModel result)
        {
            var slot = ApplyCollectedCraft(result);
            SendTutorialRewardEvents(result.Reward);
            // The result of a merge has its own popup.
            if (slot is { IsMergeRecipe: false })
                NotifyResult(result, slot);
            statistics.SendTakenCraftStatistics(slot, result);
            Report(result);
        }

        void Report(CraftCollectResultModel result)
        {
            RaiseCollected();
            callback?.Invoke(result.Reward, result.IsOffered, result.IsDoubleCraft, result.IsUpgradeRarity);
            gameMessenger.RaiseEvent(new TakeItemSignal(result.Reward ?? []));
        }
    }

    void OnEndedByStone(CraftCollectResultModel result, CraftTaken callback)
    {
        var slot = ApplyCollectedCraft(result);
        SendSpeedUpEvents(result.Reward);
        NotifyResult(result, slot);
        statistics.SendTakenCraftStatistics(slot, result);
        RaiseCollected();
        callback?.Invoke(result.Reward, result.IsOffered, result.IsDoubleCraft, result.IsUpgradeRarity);
    }

    void NotifyResult(CraftCollectResultModel result, CraftSlot slot) =>
        notifier.EmmitSideNotifications(
            result.Reward,
            result.IsOffered,
            result.IsDoubleCraft,
            result.IsUpgradeRarity,
            slot
        );

    void OnTakeChainItemResponse(RemoteModel reply, CraftTaken callback)
    {
        if (!ShowRefusal(reply) && reply is CraftHelperCollectCallbackModel result)
            HandleChainCraftCollect(result, callback);
    }

    void HandleChainCraftCollect(CraftHelperCollectCallbackModel result, CraftTaken callback)
    {
        ApplyCollectedCraft(result);
        callback?.Invoke(result.Reward, isOffered: false, result.IsDoubleCraft, result.IsUpgradeRarity);
        gameMessenger.RaiseEvent(new TakeItemSignal(result.Reward));
    }

    void OnChainSpedUp(RemoteModel reply, CraftTaken callback)
    {
        if (reply is CraftHelperSpeedUpCallbackModel stopped)
        {
            UpdateRunningCraft(stopped.Craft, stopped.Spend);
        }
        else if (reply is CraftHelperCollectCallbackModel result)
        {
            ApplyCollectedCraft(result);
            callback?.Invoke(result.Reward, result.IsOffered, result.IsDoubleCraft, result.IsUpgradeRarity);
        }
    }

    /// <returns>The slot of the craft; null if it has none.</returns>
    CraftSlot ApplyCollectedCraft(CraftCollectResultModel result)
    {
        var slot = craftStorage.GetCraftSlot(result.Uid);
        result.Reward ??= [];
        MakeInventoryChanges(result.Spend, result.Reward);
        if (slot != null)
            MakeCraftChanges(slot);
        MakeBuildingChanges(result.BuildingMaster, result.BuildingEfficiency);
        HandleOffers(result.IsOffered);
        return slot;
    }

    void ApplyCollectedCraft(CraftHelperCollectCallbackModel result)
    {
        var slot = craftStorage.GetCraftSlot(result.Uid);
        result.Reward ??= [];
        EndChain(result.Uid, result.CraftBuildingsDto, result.Spend, result.Reward, result.RecipesProgress);
        HandleOffers(result.IsOffered);
        SendTutorialRewardEvents(result.Reward);
        notifier.EmmitSideNotifications(
            result.Reward,
            result.IsOffered,
            result.IsDoubleCraft,
            result.IsUpgradeRarity,
            slot
        );
        RaiseCollected();
    }

    void EndChain(
        string uid,
        List<CraftBuildingClientView> buildings,
        List<InventoryItemDto> spent,
        List<InventoryItemDto> reward,
        Dictionary<string, int> crafts
    )
    {
        foreach (var building in buildings ?? [])
            MakeBuildingChanges(building.BuildingMaster, building.BuildingEfficiency);
        MakeInventoryChanges(spent, reward);
        craftStorage.UpdateRecipeProgressChain(crafts);
        FreeSlot(uid);
    }

    void UpdateRunningCraft(CraftDto craft, List<InventoryItemDto> spent)
    {
        MakeInventoryChanges(spent, reward: []);
        UpdateCraftSlots(craft);
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    void MakeCraftChanges(CraftSlot slot)
    {
        if (slot.craftItem.RecipeType == RecipeTypes.ItemRecipe)
            craftStorage.FakeUpdateProgress(slot.craftItem.ItemId);
        FreeSlot(slot.CraftUid);
    }

    void FreeSlot(string uid)
    {
        craftStorage.RemoveCraft(uid);
        craftStorage.MakeAllActiveCraftList();
    }

    void UpdateCraftSlots(CraftDto craft)
    {
        craftStorage.UpdateCraft(craft);
        craftStorage.MakeAllActiveCraftList();
    }

    void MakeBuildingChanges(AccountBuildingMaster accountBuildingMaster, int efficiency)
    {
        if (player.Houses.GetHouseByType(accountBuildingMaster?.BuildType) is { } house)
        {
            player.Houses.UpdateBuildingMaster(house, accountBuildingMaster);
            house.UpdateEfficiency(efficiency);
        }
        else
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't find building {accountBuildingMaster?.BuildType}. Error when updating build changes"
            );
        }
        craftStorage.UpdateBuildingEfficiency();
        craftStorage.UpdateAllCraftSlotsEfficiency();
    }

    void HandleOffers(bool isOffered)
    {
        if (isOffered)
            offerController.AddOfferToRewardModel();
        else
            offerController.UpdateOfferList();
    }

    void SendTutorialRewardEvents(List<InventoryItemDto> rewards) =>
        rewards?.ForEach(item => gameMessenger.RaiseEvent(new CraftReceivedCompleteSignal(item.TemplateId)));

    void SendSpeedUpEvents(List<InventoryItemDto> rewards) =>
        rewards.ForEach(item => gameMessenger.RaiseEvent(new CraftReceivedSpeedUpSignal(item.TemplateId)));

    void RaiseCollected()
    {
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
        uiMessenger.Raise(TAKE_CRAFT_REQUEST_RECEIVED);
    }
}
