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
/// Sends all crafting requests to the server, and updates the models from the replies. Notifies the screens, also when
/// a craft has ended.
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
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(OnPlayerDataReceived);
        gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
        uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        uiMessenger.Subscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated);
        uiMessenger.Subscribe(CRAFT_SLOT_CLICK_TAKE_RETRY_LAST, RetryPendingCollect);
        // Updates the timers also without a request, because a worker or a scroll changes the end of a craft.
        craftStorage.CraftSlotManager.OnUpdated += ProcessTimers;
        ProcessCraftData();
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(OnPlayerDataReceived);
        gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);
        uiMessenger.Unsubscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        uiMessenger.Unsubscribe(GameEvents.PLAYER_DATA_UPDATED, OnPlayerDataUpdated);
        uiMessenger.Unsubscribe(CRAFT_SLOT_CLICK_TAKE_RETRY_LAST, RetryPendingCollect);
        craftStorage.CraftSlotManager.OnUpdated -= ProcessTimers;
        timerController.StopTimerGroup(UIConst.CRAFT_TIMERS_NAME);
    }

    /// <param name="itemUIDs">The ids of the pieces to use up, as selected by <see cref="CraftDetailedInfo"/>.</param>
    /// <param name="itemCraftCallback">Called with the item that is being crafted; null after a refusal.</param>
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
                if (ShowRefusal(reply, onNoMoney: ShowWarning) || reply is not CraftStartResultModel start)
                    itemCraftCallback?.Invoke(null);
                else
                    OnCraftStarted(start.StartCraft, start.SpentItems, start.AddedItems, itemCraftCallback);
            }
        );

    /// <inheritdoc cref="StartCraftItem"/>
    public void StartChainCraft(string recipeId, List<string> itemUIDs, Action<ItemBase> itemCraftCallback) =>
        Start(
            RemoteEventName.craft_helper_start,
            new CraftHelperStartModel { CraftId = recipeId, ItemUIDs = itemUIDs },
            reply =>
            {
                if (ShowRefusal(reply, onNoMoney: key => Error.ShowLightError(key)))
                    itemCraftCallback?.Invoke(null);
                else if (reply is CraftHelperStartCallbackModel start)
                    OnCraftStarted(start.StartCraft, start.SpentItems, start.AddedItems, itemCraftCallback);
            }
        );

    public void ProcessCraftData()
    {
        ProcessTimers();
        HandleAutoTakeCrafts();
    }

    /// <summary>Sets a timer for the end of each craft, or for the intermediate stop of a chain.</summary>
    public void ProcessTimers()
    {
        timerController.StopTimerGroup(UIConst.CRAFT_TIMERS_NAME);
        foreach (var slot in craftStorage.AllActiveCrafts)
        {
            bool isWaitingForPlayer = slot.IsInterrupted || slot.IsCanTakeResult;
            if (isWaitingForPlayer)
                continue;

            // ElapsedSeconds is the remaining time, despite the name. One second later, the craft has certainly ended.
            int secondsLeft = slot.IsCanBeInterrupted ? slot.SecondsToInterrupt : slot.ElapsedSeconds;
            timerController.AddTimer(slot.CraftUid, secondsLeft + 1, OnCraftComplete, slot, UIConst.CRAFT_TIMERS_NAME);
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

    /// <param name="changedItems">The changes of the counts. They are negative for removed items.</param>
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

    void OnCraftStarted(
        CraftDto craft,
        List<InventoryItemDto> spent,
        List<InventoryItemDto> added,
        Action<ItemBase> callback
    )
    {
        VantorLog.Log(LogCategory.UI, $"Craft start {craft.HouseType} {craft.Uid} {craft.CraftId}");
        AddCraft(craft, spent, added);
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
        gameMessenger.RaiseEvent(new CraftStartedSignal(craft.CraftId));

        var result = craftStorage.GetCraftSlot(craft.Uid)?.craftItem.MainItemResult;
        if (result != null)
        {
            string text = itemHelper.IsFull(result) ? "notifications.inventory_full" : "notifications.craft_started";
            notificationController.ShowToast(text, isCounted: true);
        }
        callback?.Invoke(result);
    }

    void AddCraft(CraftDto craft, List<InventoryItemDto> spent, List<InventoryItemDto> added)
    {
        MakeInventoryChanges(spent, reward: []);
        MakenIventoryChanges(added);
        craftStorage.AddNewCraft(craft);
    }

    /// <summary>Sends a request, and updates the timers after the reply.</summary>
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

    /// <param name="spent">The spent items, with positive counts, as the server sends them.</param>
    void MakeInventoryChanges(List<InventoryItemDto> spent, List<InventoryItemDto> reward)
    {
        itemHelper.SetCountToNegative(spent ?? []);
        MakenIventoryChanges([.. spent ?? [], .. reward ?? []]);
    }

    /// <summary>
    /// If the server has refused a request, logs the error, shows it to the player and returns true.
    /// </summary>
    /// <param name="onNoMoney">
    /// Called with the error if resources are missing, instead of showing the usual message.
    /// </param>
    static bool ShowRefusal(RemoteModel reply, Action<string> onNoMoney = null)
    {
        if (reply.Error == ServerError.ERROR_NO_MONEY && onNoMoney != null)
        {
            VantorLog.LogError(LogCategory.UI, reply.Error);
            onNoMoney(reply.Error);
            return true;
        }
        return Error.ShowRefusal(reply, LogCategory.UI);
    }

    void ShowWarning(string key) =>
        notificationController.ShowWarningNotification(
            new WarningNotificationData { IsCanStack = true, Text = Localization.Text(key) }
        );

    void OnCraftComplete(object payload)
    {
        if (payload is CraftSlot slot)
            uiMessenger.RaiseEvent(new UIMessage(GameEvents.CRAFT_DATA_UPDATED, slot.craftProgressData.HouseType));
    }

    void OnPlayerDataReceived(PlayerDataUpdateSignal signal) => ProcessCraftData();

    /// <summary>
    /// Allows new requests for all crafts, because the replies to the old requests were lost with the connection.
    /// </summary>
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
