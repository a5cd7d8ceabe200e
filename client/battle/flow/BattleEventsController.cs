namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.Tasks;

/// <summary>
/// Lines up what the servers tell of a battle and shows it at an even pace, about a second behind them: slower while
/// few steps wait, faster while many do, and with a jump when there are far too many.
/// </summary>
public sealed class BattleEventsController : IDisposable
{
    const float TIME_WAIT = 1;
    const float TIME_PREPARE = 0.01f;

    /// <summary>
    /// Of a longer frame only so many seconds are made up for at once; the rest by the faster pace of a long queue.
    /// </summary>
    const float LongestFrame = 0.2f;

    /// <summary>Seconds that the fighters may take to load.</summary>
    const float LongestLoading = 12;

    readonly BattleInviteCallbackModel _invite;
    readonly RemoteBattleModel _battleModel;
    readonly BattleSpeedController _speedController;
    readonly BattleEndController _battleEnd;
    readonly EmoticonsStorage _emoticonsStorage;
    readonly ProgressProvider _progressProvider;
    readonly Queue<BattleMessage> _messages = [];
    readonly IDisposable _timer;

    /// <summary>The snapshot received last.</summary>
    BattleMessage _lastStep;

    /// <summary>The result comes on another socket, and may overtake the steps.</summary>
    BattleMessage _resultMessage;

    bool _isLastStepQueued;

    /// <summary>Whether a fight is on, by what was received.</summary>
    bool _realTimeInUpdate;

    /// <summary>Whether a fight is on, by what was shown.</summary>
    bool _gameTimeInUpdate;

    bool _isCanBattleEnd;

    /// <summary>
    /// So many messages were due to be skipped when the fight ended on the server, before a frame came to do it.
    /// </summary>
    int _overdue;

    /// <summary>So many messages came behind the loading screen. They are shown faster, but none is skipped.</summary>
    int _cameHidden;
    double _executeFrom;
    float _untilNextStep;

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
        _timer = Clock.Every(0, Play);
    }

    /// <summary>
    /// Unscaled seconds from one step to the next. Multiplied by <see cref="CurrentSpeed"/>, it is game time.
    /// </summary>
    public float Time { get; private set; } = 0.1f;
    public float CurrentSpeed => Speed;
    public int EventInQueue => _messages.Count;

    /// <summary>How far the display is behind the server.</summary>
    public float CachedStepsTime => Time * _messages.Count;

    int Speed => Math.Max(_speedController.CurrentSpeed.Value, 1);
    int CACHED_STEPS => 10 * Speed;
    float TIME_DEFAULT => 0.1f / Speed;
    float TIME_CHANGE_PER_STEP => 0.015f / Speed;
    float TIME_MIN => 0.05f / Speed;
    float TIME_MAX => 0.2f / Speed;
    int UPDATES_BEFORE_SKIP_COUNT => Speed * (_realTimeInUpdate ? 50 : 5) + _cameHidden;

    /// <summary>
    /// Whoever comes back into a fight gets its fighters behind the loading screen, and sees from there what they do.
    /// </summary>
    bool IsFightHidden =>
        _gameTimeInUpdate
        && Clock.UnscaledTime < _executeFrom + LongestLoading
        && _progressProvider.GetProgress(ProgressType.LoadingScene, "") != null;

    bool IsFarBehind => _messages.Count > UPDATES_BEFORE_SKIP_COUNT;

    public void Dispose()
    {
        _timer.Dispose();
        Time = TIME_DEFAULT;
    }

    // ---- receiving ----

    /// <summary>
    /// A step of a live battle waits for its private part, unless it begins the fight or ends the battle.
    /// </summary>
    public void Update(BattleUpdateModel snapshot)
    {
        _lastStep = new() { BattleUpdate = snapshot };
        _isLastStepQueued = false;
        if (snapshot.status.IsFight && !_realTimeInUpdate)
            _executeFrom = Clock.UnscaledTime + TIME_WAIT;
        if (!snapshot.status.IsFight && _realTimeInUpdate && IsFarBehind)
            _overdue = _messages.Count - CACHED_STEPS;
        _realTimeInUpdate = snapshot.status.IsFight;
        if (_invite.Type == BattleType.replay || IsTurningPoint(snapshot))
            QueueLastStep();
    }

    public void PrivateUpdate(BattlePrivateModel battlePrivateModel)
    {
        if (_lastStep == null)
            return;
        _lastStep.BattlePrivate = battlePrivateModel;
        QueueLastStep();
    }

    public void NewRound(BattleInviteCallbackModel invite) => _messages.Enqueue(new() { NewRound = invite });

    public void ResultEvent(BattleResultModel result)
    {
        _resultMessage = new() { BattleResult = result };
        _battleEnd.BattleCompleteReceived();
    }

    void QueueLastStep()
    {
        if (!_isLastStepQueued)
            _messages.Enqueue(_lastStep);
        _isLastStepQueued = true;
    }

    /// <summary>Without these, heroes would stay ghosts, or the result would never be shown.</summary>
    static bool IsTurningPoint(BattleUpdateModel snapshot) =>
        snapshot.status is BattleStatus.UpdateStart or BattleStatus.End;

    // ---- showing ----

    /// <summary>
    /// A frame may be longer than a step, and is seldom a multiple of one: what it overshoots is carried over.
    /// </summary>
    void Play()
    {
        if (_speedController.CurrentSpeed.Value == 0)
            return;
        _cameHidden = IsFightHidden ? _messages.Count : Math.Min(_cameHidden, _messages.Count);
        if (IsFightHidden)
            return;
        _untilNextStep -= Math.Min(Clock.UnscaledDelta, LongestFrame);
        while (_untilNextStep <= 0 && _messages.Count > 0 && Clock.UnscaledTime > _executeFrom)
        {
            PlayNext();
            _untilNextStep += Time;
        }
        _untilNextStep = Math.Max(_untilNextStep, 0);

        if (!_isCanBattleEnd || _resultMessage is not { } result)
            return;
        _resultMessage = null;
        Execute(result);
    }

    void PlayNext()
    {
        if (IsFarBehind && _realTimeInUpdate)
            SkipAhead(CACHED_STEPS, isFullRefresh: true);
        else if (_overdue > 0)
            SkipAhead(_messages.Count - _overdue, isFullRefresh: true);
        else if (IsFarBehind && !_gameTimeInUpdate)
            SkipAhead(1, isFullRefresh: false);
        else
            Execute(_messages.Dequeue());
    }

    void SkipAhead(int keep, bool isFullRefresh)
    {
        _overdue = 0;
        while (_messages.Count > keep)
        {
            var skipped = _messages.Dequeue();
            if (skipped.BattleUpdate == null || IsTurningPoint(skipped.BattleUpdate))
                Execute(skipped);
        }
        var next = _messages.Dequeue();
        next.UpdateIsFullRefresh = isFullRefresh;
        Execute(next);
    }

    void Execute(BattleMessage message)
    {
        if (message.BattleUpdate != null)
            ExecuteStep(message.BattleUpdate, message.UpdateIsFullRefresh);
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

    void ExecuteStep(BattleUpdateModel snapshot, bool isFullRefresh)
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
