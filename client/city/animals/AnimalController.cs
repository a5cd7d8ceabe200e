namespace Korvo.Buildings.Animals;

using Korvo.Engine;

/// <summary>Plays random animations of an animal, one after the other.</summary>
public sealed class AnimalController : Component
{
    [Authored]
    string[] _startAnims = [];

    /// <summary>The possible next animations for each state.</summary>
    [Authored("habits")]
    List<RandomTransaction> _randomTransactions = [];

    string _lastTriggerName;
    string _nextTriggerName;
    bool _hasStarted;
    bool _needSetNewTrigger;
    int? _startAnimHash;

    /// <summary>
    /// The time of the next trigger. Not a timer, because that would allocate memory for each animation.
    /// </summary>
    double _triggerTime;

    Animator Animator => field ??= GetComponent<Animator>();

    [Unused]
    public int GetStateHash() => Animator.StateHash;

    /// <summary>Starts with the current animation of another animal. Has no effect after the start.</summary>
    public void SetAnim(AnimalController anim) => _startAnimHash = anim.Animator.State?.Hash;

    // The animator controller is content, which is loaded some frames after the animal.
    protected override void Frame()
    {
        if (Animator.Controller == null)
            return;

        if (!_hasStarted)
        {
            StartAnimation();
        }
        else if (_needSetNewTrigger)
        {
            // The possible next triggers depend on the state into which the last one leads.
            bool hasChangedState = !Animator.IsInTransition && !Animator.IsTriggerSet(_lastTriggerName);
            if (!hasChangedState)
                return;
            _needSetNewTrigger = false;
            TrySetTriggerTimer();
        }
        else if (_nextTriggerName != null && Clock.Time >= _triggerTime)
        {
            Animator.SetTrigger(_nextTriggerName);
            _lastTriggerName = _nextTriggerName;
            _nextTriggerName = null;
            _needSetNewTrigger = true;
        }
    }

    void StartAnimation()
    {
        _hasStarted = true;
        int state = _startAnimHash ?? Animator.GetStateHash(_startAnims.PickRandom());
        Animator.Play(state, GameRandom.Range(0f, 1f)); // From anywhere, so that equal animals do not move in step.
        Clock.NextFrame(TrySetTriggerTimer, this);
    }

    /// <summary>Selects the next trigger. An animal without triggers for its current state stays in it.</summary>
    void TrySetTriggerTimer()
    {
        _nextTriggerName = null;
        foreach (var habit in _randomTransactions)
        {
            if (!Animator.IsInState(habit.AnimName))
                continue;
            if (habit.TryGetRandomTrigger(out _nextTriggerName))
                _triggerTime = Clock.Time + habit.Wait.RandomValue;
            return;
        }
    }
}
