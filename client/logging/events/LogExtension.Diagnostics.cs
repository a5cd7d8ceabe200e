namespace Korvo.Logging;

// Diagnostic records: they go to the log only, and most of them stay off the engine's console.
public static partial class LogExtension
{
    public const string COMMAND_INIT_STARTED = "InitStarted";
    public const string COMMAND_INIT_COMPLETED = "InitCompleted";
    public const string COMMAND_INIT_ERROR = "InitError";
    public const string COMMAND_TASK_STARTED = "TaskStarted";
    public const string COMMAND_TASK_COMPLETED = "TaskCompleted";
    public const string COMMAND_TASK_ERROR = "TaskError";
    public const string COMMAND_BUTTON_CLICK = "ButtonClick";
    public const string COMMAND_BACK_BUTTON_CLICK = "BackButtonClick";
    public const string COMMAND_BACK_BUTTON_ANSWER = "BackButtonAnswer";
    public const string COMMAND_BACK_BUTTON_HANDLE = "BackButtonHandle";
    public const string COMMAND_BACK_BUTTON_SKIP = "BackButtonSkip";
    public const string COMMAND_ENTER_NODE = "EnterNode";
    public const string COMMAND_EXIT_NODE = "ExitNode";
    public const string COMMAND_VIEW_SHOWED = "ViewShowed";
    public const string COMMAND_VIEW_HIDED = "ViewHided";
    public const string COMMAND_NAVIGATION_INFINITY_LOOP = "NavigationInfinityLoop";
    public const string COMMAND_RESOURCE_LIST_CLICK = "ResourceListClick";
    public const string COMMAND_REMOTE_SEND = "RemoteSend";
    public const string COMMAND_REMOTE_RECEIVE = "RemoteReceive";
    public const string COMMAND_DESERIALIZE_QUEUE = "DeserializeQueue";
    public const string COMMAND_CURRENCY_CHANGE = "CurrencyChange";
    public const string COMMAND_SPELL_CHANGE = "SpellChange";
    public const string COMMAND_RECIPE_COUNT_CHANGE = "RecipeCountChange";
    public const string COMMAND_RECIPE_ID_CHANGE = "RecipeIDChange";
    public const string COMMAND_ADD_ITEM = "AddItem";
    public const string COMMAND_REMOVE_ITEM = "RemoveItem";
    public const string COMMAND_ITEM_STATUS_CHANGE = "ItemStatusChange";
    public const string COMMAND_LOW_MEMORY = "LowMemory";
    public const string COMMAND_BATTLE_INVITE = "BattleInvite";
    public const string COMMAND_CHANGE_BATTLE_STATUS = "ChangeBattleStatus";
    public const string COMMAND_BATTLE_NEW_ROUND = "BattleNewRound";
    public const string COMMAND_BATTLE_COMPLETE = "BattleComplete";
    public const string COMMAND_MISSED_BATTLE_STEP = "MissedBattleStep";
    public const string COMMAND_BATTLE_QUEUE_CHECK = "ActionQueueInfo";
    public const string COMMAND_BUILDING_STARTED = "BuildingStarted";
    public const string COMMAND_FIRST_EPIC_CRAFT_COMPLETE = "FirstEpicCraftComplete";
    public const string COMMAND_FIRST_MERGE_COMPLETE = "FirstMergeComplete";
    public const string COMMAND_CHAT_MESSAGE_SENT = "ChatMessageSent";
    public const string COMMAND_TIER_UP = "TierUp";
    public const string COMMAND_BUILDING_SPEED_UP = "BuildingSpeedUp";
    public const string COMMAND_CRAFT_SPEED_UP = "CraftSpeedUp";
    public const string COMMAND_DOWNLOAD_STARTED = "download_started";
    public const string COMMAND_DOWNLOAD_COMPLETE = "download_complete";
    public const string COMMAND_DOWNLOAD_ERROR = "download_error";

    public static void SendInitStarted(this PrecreatedLogs precreatedLogs) => Note(LogCategory.INIT, COMMAND_INIT_STARTED);
    public static void SendInitCompleted(this PrecreatedLogs precreatedLogs, int duration) => Note(LogCategory.INIT, COMMAND_INIT_COMPLETED, $"{duration}");
    public static void SendInitError(this PrecreatedLogs precreatedLogs) =>
        VantorLog.Log(LogCategory.INIT, "", LogParameters.AddLogCommandStatic(COMMAND_INIT_ERROR).ChangeSendEngineLog(false));

    public static void SendTaskStartedLog(this PrecreatedLogs precreatedLogs, string taskName, string[] parameters) =>
        Note(LogCategory.TASK_SYSTEM, COMMAND_TASK_STARTED, [taskName, .. parameters]);
    public static void SendTaskCompletedLog(this PrecreatedLogs precreatedLogs, string taskName, int time) =>
        Note(LogCategory.TASK_SYSTEM, COMMAND_TASK_COMPLETED, taskName, $"{time}");
    public static void SendTaskErrorLog(this PrecreatedLogs precreatedLogs, string taskName, string error) =>
        Note(LogCategory.TASK_SYSTEM, COMMAND_TASK_ERROR, $"{taskName} ({error})");

    public static void SendButtonClickLog(this PrecreatedLogs precreatedLogs, string buttonCategory, string buttonName, string objectName) =>
        Note(LogCategory.UI, COMMAND_BUTTON_CLICK, buttonCategory, buttonName, objectName);
    public static void SendBackButtonClickLog(this PrecreatedLogs precreatedLogs, string backSource) => Note(LogCategory.UI, COMMAND_BACK_BUTTON_CLICK, backSource);
    public static void SendBackButtonAnswerLog(this PrecreatedLogs precreatedLogs, bool isHandled) => Note(LogCategory.UI, COMMAND_BACK_BUTTON_ANSWER, $"{isHandled}");
    public static void SendBackButtonHandleLog(this PrecreatedLogs precreatedLogs, string viewName) => Note(LogCategory.UI, COMMAND_BACK_BUTTON_HANDLE, viewName);
    public static void SendBackButtonSkipLog(this PrecreatedLogs precreatedLogs) => Note(LogCategory.UI, COMMAND_BACK_BUTTON_SKIP);
    public static void SendEnterNodeLog(this PrecreatedLogs precreatedLogs, string nodeName, string previousNodeName) =>
        Note(LogCategory.UI, COMMAND_ENTER_NODE, nodeName, previousNodeName);
    public static void SendExitNodeLog(this PrecreatedLogs precreatedLogs, string nodeName) => Note(LogCategory.UI, COMMAND_EXIT_NODE, nodeName);
    public static void SendViewShowedLog(this PrecreatedLogs precreatedLogs, string viewName) => Note(LogCategory.UI, COMMAND_VIEW_SHOWED, viewName);
    public static void SendViewHidedLog(this PrecreatedLogs precreatedLogs, string viewName) => Note(LogCategory.UI, COMMAND_VIEW_HIDED, viewName);
    public static void SendNavigationInfinityNodeLoopLog(this PrecreatedLogs precreatedLogs, string fromNodeName, string toNodeName, string triggerEventName) =>
        Note(LogCategory.UI, COMMAND_NAVIGATION_INFINITY_LOOP, fromNodeName, toNodeName, triggerEventName);
    public static void SendResourceListWidgetLog(this PrecreatedLogs precreatedLogs, string objectName, bool show) =>
        Note(LogCategory.UI, COMMAND_RESOURCE_LIST_CLICK, objectName, show ? SHOW : HIDE);

    public static void SendRemoteCommandSendLog(this PrecreatedLogs precreatedLogs, string commandName, string errorName, string errorDetails) =>
        Note(LogCategory.REMOTE, COMMAND_REMOTE_SEND, commandName, errorName, errorDetails);
    public static void SendRemoteCommandReceiveLog(this PrecreatedLogs precreatedLogs, string commandName, int deserializeQueue, string errorName, string errorDetails) =>
        Note(LogCategory.REMOTE, COMMAND_REMOTE_RECEIVE, commandName, $"{deserializeQueue}", errorName, errorDetails);
    public static void SendDeserializeQueue(this PrecreatedLogs precreatedLogs, int queue) => Note(LogCategory.REMOTE, COMMAND_DESERIALIZE_QUEUE, $"{queue}");

    /// <summary>Only the item and the difference are sent.</summary>
    public static void SendCurrencyChangeLog(this PrecreatedLogs precreatedLogs, string itemName, long difference, long newValue, bool isSoft) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_CURRENCY_CHANGE, itemName, $"{difference}");
    public static void SendSpellChangeLog(this PrecreatedLogs precreatedLogs, string itemName, long count) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_SPELL_CHANGE, itemName, $"{count}");
    public static void SendRecipeCountChangeLog(this PrecreatedLogs precreatedLogs, string itemName, long count) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_RECIPE_COUNT_CHANGE, itemName, $"{count}");
    public static void SendRecipeIdChangeLog(this PrecreatedLogs precreatedLogs, string recipeTemplate, string oldId, string newId) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_RECIPE_ID_CHANGE, recipeTemplate, oldId, newId);
    public static void SendAddItemLog(this PrecreatedLogs precreatedLogs, string itemTemplate, string itemUid) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_ADD_ITEM, itemTemplate, itemUid);
    public static void SendRemoveItemLog(this PrecreatedLogs precreatedLogs, string itemTemplate, string itemUid) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_REMOVE_ITEM, itemTemplate, itemUid);
    public static void SendItemStatusChangedLog(this PrecreatedLogs precreatedLogs, string itemTemplate, string itemUid, bool isEquipped) =>
        Note(LogCategory.PLAYER_STATE, COMMAND_ITEM_STATUS_CHANGE, itemTemplate, itemUid, isEquipped ? EQUIPPED : UNEQUIPPED);

    public static void SendLowMemoryLog(this PrecreatedLogs precreatedLogs) => Note(LogCategory.HARDWARE, COMMAND_LOW_MEMORY);

    public static void SendBattleInvite(this PrecreatedLogs precreatedLogs, string battleId) => Show(LogCategory.BATTLE, COMMAND_BATTLE_INVITE, battleId);
    public static void SendChangeBattleStatus(this PrecreatedLogs precreatedLogs, string battleId, string battleStatus) =>
        Show(LogCategory.BATTLE, COMMAND_CHANGE_BATTLE_STATUS, battleId, battleStatus);
    public static void SendNewRound(this PrecreatedLogs precreatedLogs, string battleId, int roundId) =>
        Show(LogCategory.BATTLE, COMMAND_BATTLE_NEW_ROUND, battleId, $"{roundId}");
    public static void SendBattleComplete(this PrecreatedLogs precreatedLogs, string battleId, string result, string battleType) =>
        Show(LogCategory.BATTLE, COMMAND_BATTLE_COMPLETE, battleId, battleType, result);
    public static void SendMissedBattleStepError(this PrecreatedLogs precreatedLogs, string battleId, int fromStep, int toStep) =>
        VantorLog.LogError(LogCategory.BATTLE, LogParameters.AddLogCommandStatic(COMMAND_MISSED_BATTLE_STEP), battleId, $"{fromStep}", $"{toStep}");

    public static void SendBuildUpgradeStarted(this PrecreatedLogs precreatedLogs, string buildId, int level) =>
        Show(LogCategory.PLAYER_STATE, COMMAND_BUILDING_STARTED, buildId, $"{level}");
    public static void SendBuildUpgrade(this PrecreatedLogs precreatedLogs, string buildId, int level) => Show(LogCategory.PLAYER_STATE, $"{buildId}_{level}");
    public static void SendFirstEpicCraftComplete(this PrecreatedLogs precreatedLogs, string craftId) =>
        Show(LogCategory.PLAYER_STATE, COMMAND_FIRST_EPIC_CRAFT_COMPLETE, "craft_id", craftId);
    public static void SendMergeComplete(this PrecreatedLogs precreatedLogs) => Show(LogCategory.PLAYER_STATE, COMMAND_FIRST_MERGE_COMPLETE);

    public static void SendChatMessageSent(this PrecreatedLogs precreatedLogs) => Show(LogCategory.SYSTEM, COMMAND_CHAT_MESSAGE_SENT);

    public static void SendTierUp(this PrecreatedLogs precreatedLogs) => Show(LogCategory.PLAYER_STATE, COMMAND_TIER_UP);
    public static void SendBuildingSpeedUp(this PrecreatedLogs precreatedLogs) => Show(LogCategory.PLAYER_STATE, COMMAND_BUILDING_SPEED_UP);
    public static void SendCraftSpeedUp(this PrecreatedLogs precreatedLogs) => Show(LogCategory.PLAYER_STATE, COMMAND_CRAFT_SPEED_UP);

    public static void SendDownloadStarted(this PrecreatedLogs precreatedLogs, long size, int time, string country, string label) =>
        ShowDownload(COMMAND_DOWNLOAD_STARTED, size, time, country, label);
    public static void SendDownloadComplete(this PrecreatedLogs precreatedLogs, long size, int time, string country, string label) =>
        ShowDownload(COMMAND_DOWNLOAD_COMPLETE, size, time, country, label);
    public static void SendDownloadError(this PrecreatedLogs precreatedLogs, long size, int time, string country, string label) =>
        ShowDownload(COMMAND_DOWNLOAD_ERROR, size, time, country, label);

    // The collector knows the country under this spelling.
    static void ShowDownload(string command, long size, int time, string country, string label) =>
        Show(LogCategory.RESOURCE_SYSTEM, command, "label", label, "size", $"{size}", "time", $"{time}", "county", country);

    /// <summary>Logs without showing the record on the engine's console.</summary>
    static void Note(LogCategory category, string command, params string[] data) => VantorLog.Log(category, LogParameters.AddLogCommandStatic(command).ChangeSendEngineLog(false), data);
    static void Show(LogCategory category, string command, params string[] data) => VantorLog.Log(category, LogParameters.AddLogCommandStatic(command), data);
}
