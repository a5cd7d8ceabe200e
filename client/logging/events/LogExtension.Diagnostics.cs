/*
 * Turns things that happen in the client, from startup and navigation to battles and downloads,
 * into log records made of a category, a command name and a list of text values. Quiet records go
 * through LogQuietly, which switches off the engine's console. Battle, building, craft, chat and
 * download records go through Show, which leaves that setting alone. Values are mostly identified
 * by position and not by a key, so their order is part of the record's format. The methods keep no
 * state and do not depend on each other, so callers may use them in any order.
 */
namespace Korvo.Logging;

using static LogCategory;

// Diagnostic records. They are written to the log, but not sent to the analytics services. Most of them are not printed
// to the engine's console.
public static partial class LogExtension
{
    /// <summary>
    /// These texts are written to the log as the command of a record. Changing a value renames the
    /// record for whoever searches or counts it, while renaming the constant affects only code.
    /// </summary>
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

    [Unused]
    public const string COMMAND_BATTLE_QUEUE_CHECK = "ActionQueueInfo";
    public const string COMMAND_BUILDING_STARTED = "BuildingStarted";
    public const string COMMAND_FIRST_EPIC_CRAFT_COMPLETE = "FirstEpicCraftComplete";
    public const string COMMAND_FIRST_MERGE_COMPLETE = "FirstMergeComplete";
    public const string COMMAND_CHAT_MESSAGE_SENT = "ChatMessageSent";
    public const string COMMAND_TIER_UP = "TierUp";
    public const string COMMAND_BUILDING_SPEED_UP = "BuildingSpeedUp";
    public const string COMMAND_CRAFT_SPEED_UP = "CraftSpeedUp";
    /// <summary>
    /// Unlike most commands above, these three go with alternating keys and values, which
    /// LogDownload builds.
    /// </summary>
    public const string COMMAND_DOWNLOAD_STARTED = "download_started";
    public const string COMMAND_DOWNLOAD_COMPLETE = "download_complete";
    public const string COMMAND_DOWNLOAD_ERROR = "download_error";

    /// <summary>
    /// The receiver only provides the place to call from. No method here reads it, so a record
    /// depends on the arguments alone.
    /// </summary>
    extension(PrecreatedLogs precreatedLogs)
    {
        public void SendInitStarted() => LogQuietly(INIT, COMMAND_INIT_STARTED);

        // Numbers are turned into text here because the log takes only strings. The unit of the
        // duration is the caller's choice.
        public void SendInitCompleted(int duration) => LogQuietly(INIT, COMMAND_INIT_COMPLETED, $"{duration}");

        // Has the same settings as LogQuietly, but calls the overload that takes a text, here an
        // empty one, before the parameters.
        public void SendInitError() =>
            VantorLog.Log(INIT, "", LogParameters.AddLogCommandStatic(COMMAND_INIT_ERROR).ChangeSendEngineLog(false));

        // The task's name comes first and its parameters follow as separate values: "Load" with
        // ["a", "b"] gives "Load", "a", "b". An empty array leaves only the name, but null is not
        // allowed, because the array is spread.
        public void SendTaskStartedLog(string taskName, string[] parameters) =>
            LogQuietly(TASK_SYSTEM, COMMAND_TASK_STARTED, [taskName, .. parameters]);

        public void SendTaskCompletedLog(string taskName, int time) =>
            LogQuietly(TASK_SYSTEM, COMMAND_TASK_COMPLETED, taskName, $"{time}");

        // Name and error are joined into one value, such as "Load (timeout)", whereas the
        // completed record keeps the name and the time apart.
        public void SendTaskErrorLog(string taskName, string error) =>
            LogQuietly(TASK_SYSTEM, COMMAND_TASK_ERROR, $"{taskName} ({error})");

        public void SendButtonClickLog(string buttonCategory, string buttonName, string objectName) =>
            LogQuietly(UI, COMMAND_BUTTON_CLICK, buttonCategory, buttonName, objectName);

        public void SendBackButtonClickLog(string backSource) => LogQuietly(UI, COMMAND_BACK_BUTTON_CLICK, backSource);

        // The flag is written as "True" or "False".
        public void SendBackButtonAnswerLog(bool isHandled) =>
            LogQuietly(UI, COMMAND_BACK_BUTTON_ANSWER, $"{isHandled}");

        public void SendBackButtonHandleLog(string viewName) => LogQuietly(UI, COMMAND_BACK_BUTTON_HANDLE, viewName);

        public void SendBackButtonSkipLog() => LogQuietly(UI, COMMAND_BACK_BUTTON_SKIP);

        public void SendEnterNodeLog(string nodeName, string previousNodeName) =>
            LogQuietly(UI, COMMAND_ENTER_NODE, nodeName, previousNodeName);

        public void SendExitNodeLog(string nodeName) => LogQuietly(UI, COMMAND_EXIT_NODE, nodeName);

        public void SendViewShowedLog(string viewName) => LogQuietly(UI, COMMAND_VIEW_SHOWED, viewName);

        public void SendViewHidedLog(string viewName) => LogQuietly(UI, COMMAND_VIEW_HIDED, viewName);

        // The three values tell which transition closed the loop: the node it left, the node it
        // entered and the event that triggered it, in this order.
        public void SendNavigationInfinityNodeLoopLog(
            string fromNodeName,
            string toNodeName,
            string triggerEventName
        ) => LogQuietly(UI, COMMAND_NAVIGATION_INFINITY_LOOP, fromNodeName, toNodeName, triggerEventName);

        // Opening and closing share one command. Only the second value, "Show" or "Hide", tells
        // them apart.
        public void SendResourceListWidgetLog(string objectName, bool show) =>
            LogQuietly(UI, COMMAND_RESOURCE_LIST_CLICK, objectName, show ? SHOW : HIDE);

        // The error values are passed on even if they are empty, so the record keeps three
        // positions.
        public void SendRemoteCommandSendLog(string commandName, string errorName, string errorDetails) =>
            LogQuietly(REMOTE, COMMAND_REMOTE_SEND, commandName, errorName, errorDetails);

        // The queue's number stands second, so the error's name is the third value here but the
        // second one in the record of a sent command.
        public void SendRemoteCommandReceiveLog(
            string commandName,
            int deserializeQueue,
            string errorName,
            string errorDetails
        ) => LogQuietly(REMOTE, COMMAND_REMOTE_RECEIVE, commandName, $"{deserializeQueue}", errorName, errorDetails);

        public void SendDeserializeQueue(int queue) => LogQuietly(REMOTE, COMMAND_DESERIALIZE_QUEUE, $"{queue}");

        /// <summary>Reports a change of a currency. Only the item and the difference are sent.</summary>
        public void SendCurrencyChangeLog(string itemName, long difference, long newValue, bool isSoft) =>
            LogQuietly(PLAYER_STATE, COMMAND_CURRENCY_CHANGE, itemName, $"{difference}");

        public void SendSpellChangeLog(string itemName, long count) =>
            LogQuietly(PLAYER_STATE, COMMAND_SPELL_CHANGE, itemName, $"{count}");

        public void SendRecipeCountChangeLog(string itemName, long count) =>
            LogQuietly(PLAYER_STATE, COMMAND_RECIPE_COUNT_CHANGE, itemName, $"{count}");

        [Unused]
        public void SendRecipeIdChangeLog(string recipeTemplate, string oldId, string newId) =>
            LogQuietly(PLAYER_STATE, COMMAND_RECIPE_ID_CHANGE, recipeTemplate, oldId, newId);

        public void SendAddItemLog(string itemTemplate, string itemUid) =>
            LogQuietly(PLAYER_STATE, COMMAND_ADD_ITEM, itemTemplate, itemUid);

        public void SendRemoveItemLog(string itemTemplate, string itemUid) =>
            LogQuietly(PLAYER_STATE, COMMAND_REMOVE_ITEM, itemTemplate, itemUid);

        // The third value is the state after the change: true gives "Equipped", false gives
        // "Unequipped".
        public void SendItemStatusChangedLog(string itemTemplate, string itemUid, bool isEquipped) =>
            LogQuietly(
                PLAYER_STATE,
                COMMAND_ITEM_STATUS_CHANGE,
                itemTemplate,
                itemUid,
                isEquipped ? EQUIPPED : UNEQUIPPED
            );

        public void SendLowMemoryLog() => LogQuietly(HARDWARE, COMMAND_LOW_MEMORY);

        // Battle records use Show instead of LogQuietly, so console output is not switched off for
        // them.
        public void SendBattleInvite(string battleId) => Show(BATTLE, COMMAND_BATTLE_INVITE, battleId);

        public void SendChangeBattleStatus(string battleId, string battleStatus) =>
            Show(BATTLE, COMMAND_CHANGE_BATTLE_STATUS, battleId, battleStatus);

        public void SendNewRound(string battleId, int roundId) =>
            Show(BATTLE, COMMAND_BATTLE_NEW_ROUND, battleId, $"{roundId}");

        // The values are not in the order of the arguments, because the type is written before the
        // result: ("b1", "win", "arena") gives "b1", "arena", "win". Both are strings, so the
        // compiler would not notice a swap.
        public void SendBattleComplete(string battleId, string result, string battleType) =>
            Show(BATTLE, COMMAND_BATTLE_COMPLETE, battleId, battleType, result);

        // Logged as an error and not as a plain record. A jump from step 4 to step 7 gives the
        // battle's id, "4" and "7".
        public void SendMissedBattleStepError(string battleId, int fromStep, int toStep) =>
            VantorLog.LogError(
                BATTLE,
                LogParameters.AddLogCommandStatic(COMMAND_MISSED_BATTLE_STEP),
                battleId,
                $"{fromStep}",
                $"{toStep}"
            );

        // Reports the start of an upgrade with a fixed command, and passes the building and the
        // level as values.
        public void SendBuildUpgradeStarted(string buildId, int level) =>
            Show(PLAYER_STATE, COMMAND_BUILDING_STARTED, buildId, $"{level}");

        // Here the building and the level form the command itself, and there are no values:
        // "forge" at level 3 gives the command "forge_3". Each pair therefore has its own name in
        // the log, and no constant lists them.
        public void SendBuildUpgrade(string buildId, int level) => Show(PLAYER_STATE, $"{buildId}_{level}");

        // The id is preceded by its key, "craft_id", unlike the bare values of most records.
        // Nothing here checks that the craft is the first epic one, so the caller decides when to
        // report it.
        public void SendFirstEpicCraftComplete(string craftId) =>
            Show(PLAYER_STATE, COMMAND_FIRST_EPIC_CRAFT_COMPLETE, "craft_id", craftId);

        // Writes "FirstMergeComplete" on each call. No merges are counted here, so the caller must
        // pick the right one.
        public void SendMergeComplete() => Show(PLAYER_STATE, COMMAND_FIRST_MERGE_COMPLETE);

        public void SendChatMessageSent() => Show(SYSTEM, COMMAND_CHAT_MESSAGE_SENT);

        public void SendTierUp() => Show(PLAYER_STATE, COMMAND_TIER_UP);

        public void SendBuildingSpeedUp() => Show(PLAYER_STATE, COMMAND_BUILDING_SPEED_UP);

        public void SendCraftSpeedUp() => Show(PLAYER_STATE, COMMAND_CRAFT_SPEED_UP);

        // The three download methods differ only in the command. LogDownload puts the label first:
        // size 2048, time 5, country "DE" and label "maps" give "label", "maps", "size", "2048",
        // "time", "5", "county", "DE".
        public void SendDownloadStarted(long size, int time, string country, string label) =>
            LogDownload(COMMAND_DOWNLOAD_STARTED, size, time, country, label);

        public void SendDownloadComplete(long size, int time, string country, string label) =>
            LogDownload(COMMAND_DOWNLOAD_COMPLETE, size, time, country, label);

        // Carries the same values as the other two records, so the cause of the failure is not
        // part of it.
        public void SendDownloadError(long size, int time, string country, string label) =>
            LogDownload(COMMAND_DOWNLOAD_ERROR, size, time, country, label);
    }

    // Do not correct "county": the log collector expects this spelling.
    static void LogDownload(string command, long size, int time, string country, string label) =>
        Show(RESOURCE_SYSTEM, command, "label", label, "size", $"{size}", "time", $"{time}", "county", country);
}
