namespace Korvo.Buildings.Animals;

using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>Lets an animal wander through its moves at random, for ever.</summary>
public sealed class AnimalController : Component
{
    string[] _startAnims = [];
    [Authored("habits")] List<RandomTransaction> _randomTransactions = [];

    string _lastTriggerName;
    bool _hasBegun, _needSetNewTrigger;
    int? _startAnimHash;
    IDisposable _triggerTimer;

    Animator Animator => field ??= Get<Animator>();

    public int GetStateHash() => Animator.StateHash;

    /// <summary>It will begin with what the other is doing.</summary>
    public void SetAnim(AnimalController anim) => _startAnimHash = anim.Animator.State?.Hash;

    // Its moves are content, and come some frames after the animal.
    protected override void Frame()
    {
        if (Animator.Controller == null) return;
        if (!_hasBegun) Begin();
        else if (_needSetNewTrigger && !Animator.IsInTransition && !Animator.IsTriggerSet(_lastTriggerName))
        {
            TrySetTriggerTimer();
            _needSetNewTrigger = false;
        }
    }

    void Begin()
    {
        _hasBegun = true;
        Animator.Play(_startAnimHash ?? Animator.Hash(_startAnims.Pick()), Dice.Between(0, 1));
        Clock.Next(TrySetTriggerTimer, this);
    }

    void TrySetTriggerTimer()
    {
        _triggerTimer?.Dispose();
        if (_randomTransactions.Find(habit => Animator.IsIn(habit.AnimName)) is not { } found || !found.TryGetRandomTrigger(out string trigger)) return;
        _triggerTimer = Clock.After(found.Wait.RandomValue, () =>
        {
            Animator.SetTrigger(trigger);
            (_lastTriggerName, _needSetNewTrigger) = (trigger, true);
        }, this);
    }
}
