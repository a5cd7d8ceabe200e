namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Sends the requests for quests. The quests change only with the next update from the server.</summary>
public sealed class QuestController(
    RemoteCommunication remoteCommunication,
    QuestData questData,
    UIMessenger uiMessenger,
    TimerController timerController,
    Lazy<ItemHelper> itemHelper
) : IInitializable, IDisposable
{
    const string DailyTimer = "daily_quests_timer";

    /// <summary>
    /// The daily quests and chests that were requested since the last update. Each of them is only requested once.
    /// </summary>
    readonly HashSet<string> _requestedRewards = [];

    public void Initialize()
    {
        uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        questData.OnUpdate += OnQuestsUpdated;
        ProcessTimers();
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
        questData.OnUpdate -= OnQuestsUpdated;
    }

    /// <summary>Collects the reward of a quest. In spite of its name, quest_complete is the request for that.</summary>
    /// <param name="questUid">The id of the player's quest.</param>
    /// <param name="questId">The id of its template. Only the statistics need it.</param>
    /// <param name="onComplete">Called after every reply, including errors.</param>
    public void TakeQuestReward(string questUid, string questId, Action onComplete)
    {
        var quest = questData.GetQuest(questId);
        SendRequest(
            RemoteEventName.quest_complete,
            questUid,
            reply =>
            {
                if (!Error.ShowRefusal(reply, LogCategory.REMOTE))
                    TakeQuestRewardResponse(reply, quest);
                onComplete?.Invoke();
            }
        );
    }

    /// <summary>
    /// Reports to the server that a quest is completed. Needed for quests that only the client can check.
    /// </summary>
    /// <param name="onReply">Receives the server's error, or <see cref="ServerError.OK"/>.</param>
    /// <param name="knownError">
    /// The player does not see a message for this error, because the caller handles it.
    /// </param>
    public void CompleteQuestFromClient(string questUid, Action<string> onReply, string knownError = null)
    {
        var quest = questData.GetQuestById(questUid);
        // For some quests, the server accepts the request for the reward before they are completed.
        bool canCollectAtOnce = quest?.IsCanAutoComplete == true;
        var request = canCollectAtOnce ? RemoteEventName.quest_complete : RemoteEventName.quest_player_event;
        string reportedStatus = canCollectAtOnce ? "collected" : "complete";

        SendRequest(
            request,
            questUid,
            reply =>
            {
                bool isKnownError = knownError != null && reply.Error == knownError;
                if (isKnownError)
                    VantorLog.LogError(LogCategory.REMOTE, reply.Error);
                else if (!Error.ShowRefusal(reply, LogCategory.REMOTE))
                    CompleteQuestFromClientCallback(reply, quest, reportedStatus);
                onReply?.Invoke(reply.Error);
            }
        );
    }

    public void TakeDailyQuest(string questId)
    {
        bool isNew = _requestedRewards.Add(questId);
        if (!isNew)
            return;

        SendRequest(
            RemoteEventName.daily_quest_collect,
            questId,
            reply =>
            {
                if (Error.ShowRefusal(reply, LogCategory.REMOTE))
                    _requestedRewards.Remove(questId);
            }
        );
    }

    public void TakeDailyChest(PlayerDailyQuestChestView chest)
    {
        bool isNew = _requestedRewards.Add(chest.Uid);
        if (!isNew)
            return;

        var request = new TakeDailyChestDto { ChestUid = chest.Uid, ChestVisualId = chest.ChestId };
        remoteCommunication.InvokeEvent(
            RemoteEventName.daily_quest_chest_collect,
            request,
            reply =>
            {
                if (Error.ShowRefusal(reply, LogCategory.REMOTE))
                    _requestedRewards.Remove(chest.Uid);
                else if (reply is DailyChestCollectDto taken)
                    VantorLog.PrecreatedLogs.SendDailyQuestCollect(
                        taken.ChestId,
                        taken.ChestVisualId,
                        taken.Reward.ConvertRewardToString()
                    );
            }
        );
    }

    public void RefreshDailyQuests()
    {
        VantorLog.Log(LogCategory.UI, "try RefreshDailyQuests");
        SendRequest(
            RemoteEventName.quest_daily_reset,
            data: null,
            reply =>
            {
                if (!Error.ShowRefusal(reply, LogCategory.REMOTE))
                    VantorLog.Log(LogCategory.UI, "RefreshDailyQuestResponse - OK");
            }
        );
    }

    void SendRequest(RemoteEventName name, string data, Action<RemoteModel> onReply) =>
        remoteCommunication.InvokeEvent(name, new SimpleStringDto { Data = data }, onReply);

    /// <param name="quest">
    /// Found before the request, because a collected quest leaves the list; null if the player did not have it.
    /// </param>
    void TakeQuestRewardResponse(RemoteModel reply, BaseQuest quest)
    {
        ApplyRewards(reply);
        SendAnalytics(quest, "collected");
    }

    void CompleteQuestFromClientCallback(RemoteModel reply, BaseQuest quest, string status)
    {
        ApplyRewards(reply);
        if (quest != null)
            VantorLog.PrecreatedLogs.SendUserTutorialCompleteEvent(quest.QuestId);
        SendAnalytics(quest, status);
    }

    void ApplyRewards(RemoteModel reply)
    {
        if (reply is QuestCollectModel { Reward: { } reward })
            itemHelper.Value.MakenIventoryChanges(reward);
    }

    static void SendAnalytics(BaseQuest quest, string status)
    {
        if (quest == null)
            return;

        // Here, the quest's progress is the required count. In the events of QuestData, it is the current one.
        VantorLog.PrecreatedLogs.Quests(
            quest.QuestId,
            status,
            quest.IsQuestWithProgress,
            questProgress: quest.QuestRequiredCount,
            currentProgress: quest.QuestCurrentCount,
            completedAtOnce: false
        );
    }

    void OnQuestsUpdated()
    {
        _requestedRewards.Clear();
        ProcessTimers();
        uiMessenger.Raise(UIEvents.UIEventsName.UPDATE_QUEST_UI);
    }

    void OnServerTimeUpdated(UIMessage message)
    {
        try
        {
            ProcessTimers();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Quest controller UI time update exception: {e}");
        }
    }

    /// <summary>Starts a timer that requests the new daily quests when the next day begins.</summary>
    void ProcessTimers()
    {
        timerController.StopTimerGroup(UIConst.QUEST_TIMERS_NAME);
        int seconds = questData.SecondsToDailyUpdate;
        if (seconds > 0)
            timerController.AddTimer(
                DailyTimer,
                seconds + 1, // because the seconds were rounded down
                _ => remoteCommunication.InvokeEvent(RemoteEventName.quests_get, new SimpleStringDto()),
                timerGroup: UIConst.QUEST_TIMERS_NAME
            );
    }
}
