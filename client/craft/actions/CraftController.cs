namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The one way in which the player's crafting reaches the server. It applies each reply to the models and tells the
/// screens, also when a craft has ended. Every request keeps its own callback.
/// </summary>
public sealed partial class CraftController(
    Player player,
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    TimerController timerController,
    GameMessenger gameMessenger,
    CacheDataController cacheDataController,
    CraftStorage craftStorage,
    ItemHelper itemHelper,
    NotificationController notificationController,
    OfferController offerController,
    CraftNotifier notifier,
    CraftStatistics statistics
) : IInitializable, IDisposable
{
    public void Initialize()
    {
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(OnPlayerRefilled);
        gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
        uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        uiMessenger.Subscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated);
        uiMessenger.Subscribe(CRAFT_SLOT_CLICK_TAKE_RETRY_LAST, TakeAnyway);
        // A worker or a scroll moves the end of a craft without any reply of ours.
        craftStorage.CraftSlotManager.OnUpdated += ProcessTimers;
        ProcessCraftData();
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(OnPlayerRefilled);
        gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);
        uiMessenger.Unsubscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        uiMessenger.Unsubscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated);
        uiMessenger.Unsubscribe(CRAFT_SLOT_CLICK_TAKE_RETRY_LAST, TakeAnyway);
        craftStorage.CraftSlotManager.OnUpdated -= ProcessTimers;
        timerController.StopTimerGroup(UIConst.CRAFT_TIMERS_NAME);
    }

    /// <param name="itemUIDs">The pieces that it is to use up, as <see cref="CraftDetailedInfo"/> has picked
    /// them.</param>
    /// <param name="itemCraftCallback">Gets what is being made, or null after a refusal.</param>
    public void StartCraftItem(
        string buildId,
        string recipeId,
        List<string> itemUIDs,
        Action<ItemBase> itemCraftCallback
    ) =>
        Start(
            RemoteEventName.craft_start,
            new CraftRequestDto
            {
                HouseType = buildId,
                CraftId = recipeId,
                ItemUIDs = itemUIDs,
            },
            reply =>
            {
                if (IsRefused(reply, onNoMoney: Warn) || reply is not CraftStartResultModel start)
                    itemCraftCallback?.Invoke(null);
                else
                    Started(start.StartCraft, start.SpentItems, start.AddedItems, itemCraftCallback);
            }
        );

    /// <inheritdoc cref="StartCraftItem"/>
    public void StartChainCraft(string recipeId, List<string> itemUIDs, Action<ItemBase> itemCraftCallback) =>
        Start(
            RemoteEventName.craft_helper_start,
            new CraftHelperStartModel { CraftId = recipeId, ItemUIDs = itemUIDs },
            reply =>
            {
                if (IsRefused(reply, onNoMoney: key => Error.ShowLightError(key)))
                    itemCraftCallback?.Invoke(null);
                else if (reply is CraftHelperStartCallbackModel start)
                    Started(start.StartCraft, start.SpentItems, start.AddedItems, itemCraftCallback);
            }
        );

    public void ProcessCraftData()
    {
        ProcessTimers();
        HandleAutoTakeCrafts();
    }

    /// <summary>Sets a timer for each craft to its stop or its end.</summary>
    public void ProcessTimers()
    {
        timerController.StopTimerGroup(UIConst.CRAFT_TIMERS_NAME);
        foreach (var slot in craftStorage.AllActiveCrafts)
            if (!slot.IsInterrupted && !slot.IsCanTakeResult)
            {
                int seconds = slot.IsCanBeInterrupted ? slot.SecondsToInterrupt : slot.ElapsedSeconds;
                timerController.AddTimer(slot.CraftUid, seconds + 1, OnCraftComplete, slot, UIConst.CRAFT_TIMERS_NAME);
            }
    }

    public void TriggerCompletedCrafts() =>
        craftStorage.AllActiveCrafts.FindAll(slot => slot.IsCanTakeResult).ForEach(OnCraftComplete);

    public void HandleAutoTakeCrafts()
    {
        foreach (string uid in craftStorage.AutoTakeCrafts)
            TakeItem(uid, isAutoTake: true, callback: null, ignoreFullInventory: true);
        craftStorage.AutoTakeCrafts.Clear();
    }

    /// <param name="changedItems">Records whose counts are signed changes.</param>
    public void MakenIventoryChanges(List<InventoryItemDto> changedItems) =>
        itemHelper.MakenIventoryChanges(changedItems ?? []);

    void Start(RemoteEventName name, IRemoteData request, Action<RemoteModel> handle)
    {
        uiMessenger.Raise(START_CRAFT_REQUEST_SENDED);
        Send(
            name,
            request,
            reply =>
            {
                uiMessenger.Raise(START_CRAFT_REQUEST_RECEIVED);
                handle(reply);
            }
        );
    }

    void Started(CraftDto craft, List<InventoryItemDto> spent, List<InventoryItemDto> added, Action<ItemBase> callback)
    {
        VantorLog.Log(LogCategory.UI, $"Craft start {craft.HouseType} {craft.Uid} {craft.CraftId}");
        AddCraft(craft, spent, added);
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
        gameMessenger.RaiseEvent(new CraftStartedSignal(craft.CraftId));
        var result = craftStorage.GetCraftSlot(craft.Uid)?.craftItem.MainItemResult;
        if (result != null)
            notificationController.ShowToast(
                itemHelper.IsFull(result) ? "notifications.inventory_full" : "notifications.craft_started",
                isCounted: true
            );
        callback?.Invoke(result);
    }

    void AddCraft(CraftDto craft, List<InventoryItemDto> spent, List<InventoryItemDto> added)
    {
        MakeInventoryChanges(spent, []);
        MakenIventoryChanges(added);
        craftStorage.AddNewCraft(craft);
    }

    /// <summary>Whatever the reply has changed, the timers follow it.</summary>
    void Send(RemoteEventName name, IRemoteData request, Action<RemoteModel> handle) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                handle(reply);
                ProcessCraftData();
            }
        );

    /// <param name="spent">Replies name it in positive numbers.</param>
    void MakeInventoryChanges(List<InventoryItemDto> spent, List<InventoryItemDto> reward)
    {
        itemHelper.SetCountToNegative(spent ?? []);
        MakenIventoryChanges([.. spent ?? [], .. reward ?? []]);
    }

    /// <summary>A refusal is logged and shown, in whichever record it has come.</summary>
    /// <param name="onNoMoney">A gentler way to show the most common one.</param>
    static bool IsRefused(RemoteModel reply, Action<string> onNoMoney = null)
    {
        if (reply.Error == ServerError.OK)
            return false;
        VantorLog.LogError(LogCategory.UI, reply.Error);
        if (onNoMoney != null && reply.Error == ServerError.ERROR_NO_MONEY)
            onNoMoney(reply.Error);
        else
            Error.ShowError(reply.Error);
        return true;
    }

    void Warn(string key) =>
        notificationController.ShowWarningNotification(
            new WarningNotificationData { IsCanStack = true, Text = Localization.Text(key) }
        );

    void OnCraftComplete(object payload)
    {
        if (payload is CraftSlot slot)
            uiMessenger.RaiseEvent(new UIMessage(GameEvents.CRAFT_DATA_UPDATED, slot.craftProgressData.HouseType));
    }

    void OnPlayerRefilled(PlayerDataUpdateSignal signal) => ProcessCraftData();

    /// <summary>Replies that were on their way are lost, and must not block their crafts for ever.</summary>
    void OnReconnected(FastReconnectCompleteSignal signal) => _requestsInProcess.Clear();

    void OnPlayerDataUpdated(UIMessage message) => craftStorage.UpdateBuildingEfficiency();

    void OnServerTimeUpdated(UIMessage message)
    {
        try
        {
            ProcessTimers();
            TriggerCompletedCrafts();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Craft controller UI time update exception: {e}");
        }
    }
}
