namespace Korvo.Game.Controllers;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Quests;
using Korvo.Logging;
using Korvo.Tutorial;

/// <summary>
/// Runs the script of each tutorial quest in all scenes, from the start of the quest to its end. Scripts wait until the
/// startup allows them, and are then loaded one after the other.
/// </summary>
public sealed class TutorialController : ITickable, IDisposable
{
    const string NotCompletedError = "error_quest_not_done";

    /// <summary>A script that waits to be loaded.</summary>
    sealed record TutorialLoadTask(string VisualScript, string TutorialUid, string QuestTemplateId);

    readonly GameMessenger _gameMessenger;
    readonly QuestController _questController;
    readonly QuestData _questData;

    /// <summary>The ids of quests whose scripts have reported to the server that they are completed.</summary>
    readonly HashSet<string> _reportedQuests = [];
    readonly List<TutorialLoadTask> _loadingWaitQueue = [];
    bool _isCanExecuteTutorial;

    /// <summary>Whether a script is being loaded.</summary>
    bool _isLoad;
    Action _onAllTutorialLoadComplete;

    /// <summary>The script that is being loaded. Null if its quest ends during the load.</summary>
    TutorialLoadTask _loading;

    public TutorialController(GameMessenger gameMessenger, QuestController questController, QuestData questData)
    {
        _gameMessenger = gameMessenger;
        _questController = questController;
        _questData = questData;
        _gameMessenger.Subscribe<TutorialSignal>(OnTutorialSignal);
        _gameMessenger.Subscribe<TutorialCompleteSignal>(TutorialComplete);
        _gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<TutorialSignal>(OnTutorialSignal);
        _gameMessenger.Unsubscribe<TutorialCompleteSignal>(TutorialComplete);
        _gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    /// <summary>Allows the scripts to start. Called once, at the start of the game.</summary>
    public void CanExecuteTutorial() => _isCanExecuteTutorial = true;

    /// <summary>
    /// Calls <paramref name="onComplete"/> when <see cref="Tick"/> has loaded all waiting scripts; at once if there are
    /// none.
    /// </summary>
    public void ExecuteAllWaitingTutorials(Action onComplete)
    {
        if (_loadingWaitQueue.Count > 0)
            _onAllTutorialLoadComplete = onComplete;
        else
            onComplete();
    }

    // ---- quests ----

    void OnTutorialSignal(TutorialSignal signal)
    {
        if (signal.TutorialSignalType == TutorialSignal.SignalType.Start)
            OnQuestStarted(signal);
        else
            OnQuestEnded(signal);
    }

    void OnQuestStarted(TutorialSignal signal)
    {
        const int startOfTutorial = -1; // In the statistics.

        if (!string.IsNullOrEmpty(signal.TutorialVisualScript))
            _loadingWaitQueue.Add(new(signal.TutorialVisualScript, signal.TutorialQuestUid, signal.TutorialQuestId));
        if (GetStep(signal.TutorialQuestId) == 1)
            VantorLog.PrecreatedLogs.SendTutorialState(startOfTutorial);
    }

    void OnQuestEnded(TutorialSignal signal)
    {
        _questController.TakeQuestReward(signal.TutorialQuestUid, signal.TutorialQuestId, onComplete: null);
        CleanTutrialObject(signal.TutorialVisualScript);
        RemoveScript(signal.TutorialQuestUid);

        // The other steps are battles, which BattleAnalyticModel reports.
        int step = GetStep(signal.TutorialQuestId);
        if (step is 2 or 4)
            VantorLog.PrecreatedLogs.SendTutorialState(step);
    }

    /// <summary>The number of the step in the guided tutorial; -1 for all other quests.</summary>
    static int GetStep(string questId)
    {
        const string prefix = QuestConst.HARD_TUTORIAL_ID_PREFIX;
        if (!questId.StartsWith(prefix, StringComparison.Ordinal))
            return -1;
        return int.TryParse(questId[prefix.Length..], CultureInfo.InvariantCulture, out int step) ? step : -1;
    }

    /// <summary>Ends a running script by destroying its object, which has the name of the script.</summary>
    static void CleanTutrialObject(string visualScript)
    {
        if (!string.IsNullOrEmpty(visualScript))
            SceneObject.Find(visualScript)?.Destroy();
    }

    /// <summary>
    /// Cancels the script of a finished quest if it has not been loaded yet. Otherwise, the script would start, and
    /// nothing would end it.
    /// </summary>
    void RemoveScript(string questUid)
    {
        if (_loading?.TutorialUid == questUid)
            _loading = null;

        bool wasWaiting = _loadingWaitQueue.RemoveAll(task => task.TutorialUid == questUid) > 0;
        if (wasWaiting && !_isLoad)
            NotifyIfAllLoaded();
    }

    void TutorialComplete(TutorialCompleteSignal signal)
    {
        string questUid = signal.TutorialQuestId; // Unlike in TutorialSignal, this is not the id of the template.
        MarkReported(questUid);
        Complete(questUid);
    }

    void Complete(string questUid) =>
        _questController.CompleteQuestFromClient(
            questUid,
            error =>
            {
                if (error == NotCompletedError)
                    RestartScript(questUid);
            },
            knownError: NotCompletedError
        );

    /// <summary>
    /// Restarts a script after the server has refused to complete its quest, because the player has not done what the
    /// tutorial showed. If the quest was reported twice, the script still restarts only once.
    /// </summary>
    void RestartScript(string questUid)
    {
        bool wasReported = _reportedQuests.Remove(questUid);
        if (!wasReported)
            return;
        var quest = _questData.GetQuestById(questUid);
        if (quest is not { IsCompleted: false, IsCollected: false })
            return;

        CleanTutrialObject(quest.VisualScript);
        _loadingWaitQueue.Add(new(quest.VisualScript, questUid, quest.QuestId));
    }

    /// <summary>
    /// Stores that the quest's script has reported to the server that it is completed. Also called by tutorials that
    /// send the report themselves, together with the request for the reward.
    /// </summary>
    public void MarkReported(string questUid) => _reportedQuests.Add(questUid);

    /// <summary>
    /// Reports completed quests again, because the first report may have been lost with the connection.
    /// </summary>
    void OnReconnected(FastReconnectCompleteSignal signal)
    {
        foreach (string questUid in _reportedQuests)
        {
            if (_questData.GetQuestById(questUid) is { IsCompleted: false, IsCollected: false })
                Complete(questUid);
        }
    }

    // ---- scripts ----

    public void Tick()
    {
        if (!_isCanExecuteTutorial || _isLoad || _loadingWaitQueue.Count == 0)
            return;

        _isLoad = true;
        _loading = _loadingWaitQueue[0];
        _loadingWaitQueue.RemoveAt(0);
        LoadTutorial(_loading);
    }

    void LoadTutorial(TutorialLoadTask tutorial)
    {
        VantorLog.Log(LogCategory.TUTORIAL, "Try to create quest " + tutorial.VisualScript);
        ResourceManager.Instance.Load<TextAsset>(tutorial.VisualScript).OnLoadComplete += task =>
        {
            try
            {
                TutorialTaskOnOnLoadComplete(tutorial, task);
            }
            finally
            {
                task.Release();
                TutorialLoaded();
            }
        };
    }

    void TutorialTaskOnOnLoadComplete(TutorialLoadTask tutorial, ResourceTask<TextAsset> task)
    {
        VantorLog.Log(LogCategory.TUTORIAL, $"Quest {task.Name} creation complete");
        if (task.Handle.Status != ContentStatus.Succeeded)
        {
            // The ResourceManager has logged the error.
            VantorLog.Log(LogCategory.TUTORIAL, $"Quest {task.Name} creation complete not successful");
            return;
        }

        var asset = task.Handle.Result;
        VantorLog.Log(LogCategory.TUTORIAL, $"Quest {asset.Name} creation complete successful");
        bool hasQuestEnded = _loading != tutorial;
        if (hasQuestEnded)
            return;

        TutorialScript.Run(asset.Name, asset.Text, tutorial.TutorialUid, tutorial.QuestTemplateId);
        VantorLog.Log(LogCategory.TUTORIAL, $"Quest {asset.Name} creation full complete");
    }

    void TutorialLoaded()
    {
        _isLoad = false;
        _loading = null;
        NotifyIfAllLoaded();
    }

    void NotifyIfAllLoaded()
    {
        if (_loadingWaitQueue.Count > 0)
            return;
        var onComplete = _onAllTutorialLoadComplete;
        _onAllTutorialLoadComplete = null;
        onComplete?.Invoke();
    }
}
