namespace Korvo.Game.Rewards;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The queue of what the player has won and is yet to be shown. It opens one reward's screen at a time, and the next
/// when that has closed.
/// </summary>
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
    bool _isRewardInProcess;
    bool _isTornAway;
    bool _isOnWayToBattle;
    int _pauseRequestsCount;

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
        _gameMessenger.Subscribe<BattleLoadStartSignal>(OnBattleStarts);
        _gameMessenger.Subscribe<BattleLoadCompleteSignal>(OnBattleLoaded);
    }

    public void Dispose()
    {
        _uiMessenger.Unsubscribe(REWARDS_COLLECTED, OnRewardTaken);
        _uiMessenger.Unsubscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        _uiMessenger.Unsubscribe(OPEN_FASTRECONNECT_NODE, OnConnectionLost);
        _gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnConnectionBack);
        _gameMessenger.Unsubscribe<BattleLoadStartSignal>(OnBattleStarts);
        _gameMessenger.Unsubscribe<BattleLoadCompleteSignal>(OnBattleLoaded);
    }

    /// <param name="message">The caption of its screen.</param>
    /// <param name="isNeedCreateFlyItems">Its items fly to their counters when the screen closes.</param>
    public RewardData AddRewards(BaseRewardContainer rewardContainer, string message, bool isNeedCreateFlyItems)
    {
        var reward = _rewardFactory.Value.CreateRewardData(rewardContainer ?? new LadderRewardContainer());
        reward.RewardMessage = message;
        reward.IsNeedCreateFlyItems = isNeedCreateFlyItems;
        if (reward.IsNeedShowSideNotification)
        {
            ShowAtTheSide(reward);
        }
        else
        {
            allrewards.Add(reward);
            ProcessRewardView();
        }
        return reward;
    }

    /// <summary>
    /// Opens a chest that the player has asked for, by its own message: before all that waits, though the queue may be
    /// paused.
    /// </summary>
    public void OpenChest(string message)
    {
        // An older one of the same kind may wait, too.
        if (allrewards.FindLast(reward => reward.OpenHandlerViewEventName == message) is { } chest)
        {
            allrewards.Remove(chest);
            allrewards.Insert(0, chest);
            _isRewardInProcess = true;
        }
        _uiMessenger.Raise(message);
    }

    /// <summary>Opens nothing more until everybody who has paused the queue lets it go on.</summary>
    public void TryPauseQueue() => _pauseRequestsCount++;

    public void TryContinueQueue()
    {
        _pauseRequestsCount = Math.Max(_pauseRequestsCount - 1, 0);
        if (!IsQueuePaused)
            ProcessRewardView();
    }

    void ShowAtTheSide(RewardData reward)
    {
        if (reward is not MasteringRewardData { CurrentRecipeUpgrade: { } step } mastering)
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Mastering rewsrd data for side notification is NULL");
        else if (step.Type != 0)
            _notificationController.ShowSideNotification(
                _sideMasteringNotificationFactory.Value.Create(CraftNotificationType.Mastering, mastering)
            );
    }

    void OnRewardTaken(UIMessage message)
    {
        if (!_isTornAway && allrewards.Count > 0)
            allrewards.RemoveAt(0);
        _isRewardInProcess = false;
        _isTornAway = false;
        ProcessRewardView();
    }

    void OnConnectionLost(UIMessage message) => TearAway();

    void OnConnectionBack(FastReconnectCompleteSignal signal) => TryContinueQueue();

    /// <summary>
    /// A friend may accept a duel while the player looks at what he has won. In the arena, the queue is held until the
    /// result has been left.
    /// </summary>
    void OnBattleStarts(BattleLoadStartSignal signal)
    {
        if (!_isOnWayToBattle)
            TearAway();
        _isOnWayToBattle = true;
    }

    void OnBattleLoaded(BattleLoadCompleteSignal signal)
    {
        if (_isOnWayToBattle)
            TryContinueQueue();
        _isOnWayToBattle = false;
    }

    /// <summary>
    /// What the player was looking at is shown again when he is back. Only an offer comes anew by itself, unless it was
    /// answered.
    /// </summary>
    void TearAway()
    {
        TryPauseQueue();
        _isTornAway = _isRewardInProcess && CurrentReward is not CraftOfferRewardData;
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
        // Before the town is open nobody would hear the message, and the queue would wait for ever.
        if (
            _isRewardInProcess
            || IsQueuePaused
            || windows?.GetLastNodeMessage()?.Node.Graph.Portals.Exists(IsWayToRewards) != true
        )
            return;
        // An offer may have run out while it waited. It would also have told that the merge has failed.
        if (reward is CraftOfferRewardData { OfferItem: { SecondsToEnd: <= 0 } late })
        {
            allrewards.RemoveAt(0);
            if (late.IsMerge)
                _notificationController.ShowToast("merge.failed");
            ProcessRewardView();
            return;
        }
        _isRewardInProcess = true;
        _uiMessenger.Raise(reward.OpenHandlerViewEventName);
    }

    static bool IsWayToRewards(PortalNode way) => way.Name == SHOW_REWARD_POPUP_NODE;
}
