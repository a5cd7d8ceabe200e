namespace Korvo.Game.Rewards;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The queue of rewards that the player has not seen yet. Opens their screens one after the other.</summary>
/// <remarks>
/// Each of these screens sends <see cref="REWARDS_COLLECTED"/> once, when it has closed. It also does so if other code
/// has closed it, or if it was destroyed with its scene. Only then, the queue continues.
/// </remarks>
[DataRoot("RewardModel")]
public sealed class RewardModel : IInitializable, IDisposable
{
    readonly List<RewardData> allrewards = [];
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;
    readonly Lazy<RewardFactory> _rewardFactory;
    readonly NotificationController _notificationController;
    readonly SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    readonly Lazy<MasteringSideNotificationData.Factory> _sideMasteringNotificationFactory;

    /// <summary>Whether the screen of the first reward is open.</summary>
    bool _isRewardInProcess;

    /// <summary>Whether other code closes this screen, so that the reward must be shown again.</summary>
    bool _isInterrupted;

    /// <summary>How many callers have paused the queue. A pause does not close the open screen.</summary>
    int _pauseRequestsCount;

    /// <summary>Whether a loading battle is one of these callers.</summary>
    bool _isBattleLoading;

    public RewardModel(
        UIMessenger uiMessenger,
        GameMessenger gameMessenger,
        Lazy<RewardFactory> rewardFactory,
        NotificationController notificationController,
        Lazy<MasteringSideNotificationData.Factory> sideNotificationFactory,
        SpecialReactiveProperty<SceneCanvas> sceneCanvas
    )
    {
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        _rewardFactory = rewardFactory;
        _notificationController = notificationController;
        _sideMasteringNotificationFactory = sideNotificationFactory;
        _sceneCanvas = sceneCanvas;
        uiMessenger.Subscribe(REWARDS_COLLECTED, OnRewardTaken);
    }

    public IReadOnlyList<RewardData> Waiting => allrewards;
    public RewardData CurrentReward => allrewards.Count > 0 ? allrewards[0] : null;
    public bool IsQueuePaused => _pauseRequestsCount > 0;

    public void Initialize()
    {
        _uiMessenger.Subscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        _uiMessenger.Subscribe(OPEN_FASTRECONNECT_NODE, OnConnectionLost);
        _gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnConnectionBack);
        _gameMessenger.Subscribe<BattleLoadStartSignal>(OnBattleLoadStarted);
        _gameMessenger.Subscribe<BattleLoadCompleteSignal>(OnBattleLoaded);
    }

    public void Dispose()
    {
        _uiMessenger.Unsubscribe(REWARDS_COLLECTED, OnRewardTaken);
        _uiMessenger.Unsubscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        _uiMessenger.Unsubscribe(OPEN_FASTRECONNECT_NODE, OnConnectionLost);
        _gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnConnectionBack);
        _gameMessenger.Unsubscribe<BattleLoadStartSignal>(OnBattleLoadStarted);
        _gameMessenger.Unsubscribe<BattleLoadCompleteSignal>(OnBattleLoaded);
    }

    /// <param name="message">The caption of the reward's screen.</param>
    /// <param name="isNeedCreateFlyItems">If true, the items fly to their counters when the screen closes.</param>
    public RewardData AddRewards(BaseRewardContainer rewardContainer, string message, bool isNeedCreateFlyItems)
    {
        // If the server has sent no container, the player sees an empty reward of the ladder.
        var reward = _rewardFactory.Value.CreateRewardData(rewardContainer ?? new LadderRewardContainer());
        reward.RewardMessage = message;
        reward.IsNeedCreateFlyItems = isNeedCreateFlyItems;
        if (reward.IsNeedShowSideNotification)
        {
            ShowSideNotification(reward);
        }
        else
        {
            allrewards.Add(reward);
            ProcessRewardView();
        }
        return reward;
    }

    /// <summary>
    /// Opens the chest that the player has tapped on the result of a battle, before all other rewards. The queue is
    /// paused there, so no other reward's screen is open.
    /// </summary>
    /// <param name="message">The chest's <see cref="RewardData.OpenHandlerViewEventName"/>.</param>
    public void OpenChest(string message)
    {
        // Finds the newest, because an older chest of the same type may still be in the queue.
        if (allrewards.FindLast(reward => reward.OpenHandlerViewEventName == message) is { } chest)
        {
            allrewards.Remove(chest);
            allrewards.Insert(0, chest);
            _isRewardInProcess = true;
        }
        _uiMessenger.Raise(message);
    }

    /// <summary>
    /// Always pauses the queue, until <see cref="TryContinueQueue"/> was called as often as this method.
    /// </summary>
    public void TryPauseQueue() => _pauseRequestsCount++;

    /// <summary>Takes back one call of <see cref="TryPauseQueue"/>. After the last one, the queue continues.</summary>
    public void TryContinueQueue()
    {
        _pauseRequestsCount = Math.Max(_pauseRequestsCount - 1, 0);
        if (!IsQueuePaused)
            ProcessRewardView();
    }

    void ShowSideNotification(RewardData reward)
    {
        if (reward is not MasteringRewardData { CurrentRecipeUpgrade: { } step } mastering)
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Mastering rewsrd data for side notification is NULL");
        else if (step.Type != 0) // A step without a type shows nothing.
            _notificationController.ShowSideNotification(
                _sideMasteringNotificationFactory.Value.Create(CraftNotificationType.Mastering, mastering)
            );
    }

    void OnRewardTaken(UIMessage message)
    {
        bool wasSeen = !_isInterrupted;
        if (wasSeen && allrewards.Count > 0)
            allrewards.RemoveAt(0);
        _isRewardInProcess = false;
        _isInterrupted = false;
        ProcessRewardView();
    }

    /// <summary>
    /// Pauses the queue until <see cref="OnConnectionBack"/>. If the connection cannot be restored, the client restarts
    /// with a new queue.
    /// </summary>
    void OnConnectionLost(UIMessage message) => InterruptQueue();

    void OnConnectionBack(FastReconnectCompleteSignal signal) => TryContinueQueue();

    /// <summary>
    /// Pauses the queue, because a battle can start while a reward is shown, for example if a friend accepts a duel.
    /// When the battle has loaded, BattleRewardsHold keeps the queue paused until the player has left the result.
    /// </summary>
    void OnBattleLoadStarted(BattleLoadStartSignal signal)
    {
        if (!_isBattleLoading)
            InterruptQueue();
        _isBattleLoading = true;
    }

    void OnBattleLoaded(BattleLoadCompleteSignal signal)
    {
        if (_isBattleLoading)
            TryContinueQueue();
        _isBattleLoading = false;
    }

    /// <summary>
    /// Pauses the queue because other code closes the screen of the current reward. The reward is shown again later.
    /// Craft offers are not repeated here, because the server sends them again if the player has not answered.
    /// </summary>
    void InterruptQueue()
    {
        TryPauseQueue();
        _isInterrupted = _isRewardInProcess && CurrentReward is not CraftOfferRewardData;
    }

    void OnTransitionEnded(UIMessage message) => ProcessRewardView();

    void ProcessRewardView()
    {
        if (CurrentReward is not { } reward)
            return;
        var windows = _sceneCanvas.Value.OrNull()?.ViewCreator;
        if (windows is { IsTransitionInProcess: true })
        {
            EngineConsole.Write("ProcessRewardView skip because TransitionInProcess");
            return;
        }

        // Waits until the town has opened for the first time. Before that, only the navigation of the sign-in exists. It
        // does not know the message, so the queue would wait for ever.
        bool hasTownOpened = windows?.GetLastNodeMessage()?.Node.Graph.Portals.Exists(IsRewardPortal) == true;
        if (_isRewardInProcess || IsQueuePaused || !hasTownOpened)
            return;

        // Skips an offer that has expired in the queue. If it was for a merge, reports that the merge has failed, as
        // its screen would have done.
        if (reward is CraftOfferRewardData { OfferItem: { SecondsToEnd: <= 0 } expired })
        {
            allrewards.RemoveAt(0);
            if (expired.IsMerge)
                _notificationController.ShowToast("merge.failed");
            ProcessRewardView();
            return;
        }
        _isRewardInProcess = true;
        _uiMessenger.Raise(reward.OpenHandlerViewEventName);
    }

    static bool IsRewardPortal(PortalNode portal) => portal.Name == SHOW_REWARD_POPUP_NODE;
}
