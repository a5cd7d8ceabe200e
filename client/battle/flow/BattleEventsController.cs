namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.Tasks;

/// <summary>
/// Plays the servers' messages about a battle at an even pace, about a second after they have arrived. Playback slows
/// down when few messages are waiting, speeds up when many are, and skips some if there are far too many.
/// </summary>
public sealed class BattleEventsController : IDisposable
{
    /// <summary>Seconds between the start of a fight on the server and its playback.</summary>
    const float TIME_WAIT = 1;

    /// <summary>Seconds between two snapshots while there is no fight.</summary>
    const float TIME_PREPARE = 0.01f;

    /// <summary>
    /// The maximum time by which playback advances in one frame, in seconds. After a longer frame it catches up
    /// gradually, because a longer queue speeds it up.
    /// </summary>
    const float MaxFrameTime = 0.2f;

    /// <summary>The maximum time for which playback waits until the units have loaded, in seconds.</summary>
    const float MaxLoadingTime = 12;

    readonly BattleInviteCallbackModel _invite;
    readonly RemoteBattleModel _battleModel;
    readonly BattleSpeedController _speedController;
    readonly BattleEndController _battleEnd;
    readonly EmoticonsStorage _emoticonsStorage;
    readonly ProgressProvider _progressProvider;
    readonly Queue<BattleMessage> _messages = [];
    readonly IDisposable _timer;

    /// <summary>The last snapshot that was received.</summary>
    BattleMessage _lastSnapshot;

    /// <summary>
    /// The result of the battle. It arrives through another socket, so it can arrive before the last steps.
    /// </summary>
    BattleMessage _resultMessage;

    bool _isLastSnapshotQueued;

    // "Update" is the status of a fight. "Real time" is that of the server, "game time" that of the screen.

    /// <summary>
    /// Whether a fight is in progress on the server, according to the last snapshot that was received.
    /// </summary>
    bool _realTimeInUpdate;

    /// <summary>Whether a fight is in progress on the screen, according to the last snapshot that was shown.</summary>
    bool _gameTimeInUpdate;

    bool _isCanBattleEnd;

    /// <summary>
    /// How many queued messages arrived while the loading screen hid the fight. They are played faster, but not
    /// skipped.
    /// </summary>
    int _hiddenMessages;
    double _playbackStart;
    float _timeToNextMessage;

    public BattleEventsController(
        BattleInviteCallbackModel invite,
        RemoteBattleModel battleModel,
        BattleSpeedController speedController,
        BattleEndController battleEnd,
        EmoticonsStorage emoticonsStorage,
        ProgressProvider progressProvider
    )
    {
        _invite = invite;
        _battleModel = battleModel;
        _speedController = speedController;
        _battleEnd = battleEnd;
        _emoticonsStorage = emoticonsStorage;
        _progressProvider = progressProvider;
        _timer = Clock.Every(0, Play); // in every frame
    }

    /// <summary>
    /// Unscaled seconds between two snapshots. Multiply by <see cref="CurrentSpeed"/> to get game time.
    /// </summary>
    public float Time { get; private set; } = 0.1f;

    /// <summary>How many times faster than normal the fight is: 1, 2 or 3.</summary>
    public float CurrentSpeed => Speed;
    public int EventInQueue => _messages.Count;

    /// <summary>How many unscaled seconds the display is behind the server.</summary>
    public float CachedStepsTime => Time * _messages.Count;

    int Speed => Math.Max(_speedController.CurrentSpeed.Value, 1); // The controller's speed is 0 during a pause.

    // In spite of their names, these are no constants: they follow the speed.

    /// <summary>The number of waiting messages at which playback has its normal pace.</summary>
    int CACHED_STEPS => 10 * Speed;
    float TIME_DEFAULT => 0.1f / Speed;
    float TIME_CHANGE_PER_STEP => 0.015f / Speed;
    float TIME_MIN => 0.05f / Speed;
    float TIME_MAX => 0.2f / Speed;

    /// <summary>
    /// The maximum number of waiting messages. If there are more, some are skipped. The maximum is lower while heroes
    /// are placed, because only the newest snapshot matters then.
    /// </summary>
    int UPDATES_BEFORE_SKIP_COUNT => Speed * (_realTimeInUpdate ? 50 : 5) + _hiddenMessages;

    /// <summary>
    /// Whether the player has returned to a fight that the loading screen still hides. Playback waits until the units
    /// have loaded.
    /// </summary>
    bool IsFightHidden =>
        _gameTimeInUpdate
        && Clock.UnscaledTime < _playbackStart + MaxLoadingTime
        && _progressProvider.GetProgress(ProgressType.LoadingScene, "") != null;

    bool IsFarBehind => _messages.Count > UPDATES_BEFORE_SKIP_COUNT;

    public void Dispose()
    {
        _timer.Dispose();
        Time = TIME_DEFAULT;
    }

    // ---- receiving ----

    /// <summary>
    /// Receives a snapshot. In a live battle, it waits for its private part, so that both are shown together. It is
    /// dropped if the next snapshot comes first. The start of a fight and the end of the battle do not wait.
    /// </summary>
    public void Update(BattleUpdateModel snapshot)
    {
        _lastSnapshot = new() { BattleUpdate = snapshot };
        _isLastSnapshotQueued = false;

        bool isFighting = snapshot.status.IsFight;
        if (isFighting && !_realTimeInUpdate)
            _playbackStart = Clock.UnscaledTime + TIME_WAIT;
        _realTimeInUpdate = isFighting;

        if (_invite.Type == BattleType.replay || IsUnskippable(snapshot))
            QueueLastSnapshot();
    }

    /// <summary>Receives the private part of the last snapshot: the player's own cards.</summary>
    public void PrivateUpdate(BattlePrivateModel battlePrivateModel)
    {
        if (_lastSnapshot == null)
            return;
        _lastSnapshot.BattlePrivate = battlePrivateModel;
        QueueLastSnapshot();
    }

    public void NewRound(BattleInviteCallbackModel invite) => _messages.Enqueue(new() { NewRound = invite });

    public void ResultEvent(BattleResultModel result)
    {
        _resultMessage = new() { BattleResult = result };
        _battleEnd.BattleCompleteReceived();
    }

    void QueueLastSnapshot()
    {
        if (!_isLastSnapshotQueued)
            _messages.Enqueue(_lastSnapshot);
        _isLastSnapshotQueued = true;
    }

    /// <summary>
    /// True if the snapshot must not be skipped. Otherwise heroes would stay ghosts, or the result would never be
    /// shown.
    /// </summary>
    static bool IsUnskippable(BattleUpdateModel snapshot) =>
        snapshot.status is BattleStatus.UpdateStart or BattleStatus.End;

    // ---- showing ----

    /// <summary>
    /// Plays the steps that are due in this frame. Time that is left over is added to the next frame.
    /// </summary>
    void Play()
    {
        if (_speedController.CurrentSpeed.Value == 0)
            return;

        if (IsFightHidden)
        {
            _hiddenMessages = _messages.Count;
            return;
        }
        _hiddenMessages = Math.Min(_hiddenMessages, _messages.Count);

        _timeToNextMessage -= Math.Min(Clock.UnscaledDelta, MaxFrameTime);
        while (_timeToNextMessage <= 0 && _messages.Count > 0 && Clock.UnscaledTime > _playbackStart)
        {
            PlayNext();
            _timeToNextMessage += Time;
        }
        _timeToNextMessage = Math.Max(_timeToNextMessage, 0);

        if (!_isCanBattleEnd || _resultMessage is not { } result)
            return;
        _resultMessage = null;
        Execute(result);
    }

    void PlayNext()
    {
        if (IsFarBehind && _realTimeInUpdate)
            SkipAhead(CACHED_STEPS, isFullRefresh: true);
        else if (IsFarBehind && !_gameTimeInUpdate) // While heroes are placed, only the newest snapshot matters.
            SkipAhead(1, isFullRefresh: false);
        else
            Execute(_messages.Dequeue());
    }

    void SkipAhead(int remaining, bool isFullRefresh)
    {
        while (_messages.Count > remaining)
        {
            var skipped = _messages.Dequeue();
            if (skipped.BattleUpdate == null || IsUnskippable(skipped.BattleUpdate))
                Execute(skipped);
        }

        // With a full refresh, this is always a snapshot: a new round comes long before its fight, so the loop has
        // executed it.
        var next = _messages.Dequeue();
        next.UpdateIsFullRefresh = isFullRefresh;
        Execute(next);
    }

    void Execute(BattleMessage message)
    {
        if (message.BattleUpdate != null)
            ExecuteSnapshot(message.BattleUpdate, message.UpdateIsFullRefresh);
        if (message.BattleResult != null)
        {
            _battleModel.BattleComplete();
            _battleEnd.BattleComplete(message.BattleResult);
        }
        if (message.NewRound != null)
            _battleModel.NewRound(message.NewRound);
        if (message.BattlePrivate != null)
            _battleModel.UpdatePrivate(message.BattlePrivate);
    }

    void ExecuteSnapshot(BattleUpdateModel snapshot, bool isFullRefresh)
    {
        _gameTimeInUpdate = snapshot.status is BattleStatus.Update or BattleStatus.UpdateEnd;
        _isCanBattleEnd |= snapshot.status == BattleStatus.End;
        Time = _gameTimeInUpdate
            ? Math.Clamp(TIME_DEFAULT + TIME_CHANGE_PER_STEP * (CACHED_STEPS - _messages.Count), TIME_MIN, TIME_MAX)
            : TIME_PREPARE;
        if (isFullRefresh)
            _battleModel.RefreshCurrentStates(snapshot);
        else
            _battleModel.Update(snapshot);
        if (snapshot.Emotions is { Count: > 0 })
            _emoticonsStorage.AddToShow(snapshot.Emotions, _invite.Type == BattleType.replay);
    }
}
