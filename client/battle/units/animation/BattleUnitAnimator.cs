/*
 * Links a unit's animator with the battle code. Events in the clips call the signal methods, which
 * pass their argument to the subscribers of the matching AnimationEvents, such as the take-off in
 * ServerJumpAction. Attack states report their start through OnAttackAnimationStart, where
 * ServerAttackAction sets the swing speed. Construct has to run before Initialize, which
 * subscribes to the messenger stored there.
 */
namespace Korvo.Battle.BattleUnit;

using Korvo.Battle.Messenger;
using Korvo.Engine;

/// <inheritdoc cref="IBattleUnitAnimator"/>
public sealed class BattleUnitAnimator : UnitAnimator, IBattleUnitAnimator
{
    BattleMessenger _battleMessenger;

    public string Uid { get; private set; }

    /// <summary>Called with the length of the clip when an attack animation starts.</summary>
    public Action<float> OnAttackAnimationStart { get; set; }

    public AnimationEvents<float> HitObservable { get; } = new();

    public AnimationEvents<float> ShotObservable { get; } = new();

    public AnimationEvents<string> HideBoneObservable { get; } = new();

    public AnimationEvents<string> ShowBoneObservable { get; } = new();

    public AnimationEvents<string> StartEffectObservable { get; } = new();

    public AnimationEvents<string> EndEffectObservable { get; } = new();

    /// <summary>
    /// A jump event carries no data, so the empty tuple fills the type argument and Raise gets its
    /// default.
    /// </summary>
    public AnimationEvents<ValueTuple> JumpStartObservable { get; } = new();

    public AnimationEvents<ValueTuple> JumpEndObservable { get; } = new();

    /// <summary>Outside a battle, both parameters are null.</summary>
    [Inject]
    public void Construct(BattleMessenger battleMessenger = null, [Id("Uid")] string uid = null)
    {
        _battleMessenger = battleMessenger;
        Uid = uid;
    }

    public override void Initialize()
    {
        _battleMessenger?.Subscribe<SyncUnitAnimationSignal>(Synchronize);
        CheckAnimatorAndDo(animator =>
        {
            // The lambda reads OnAttackAnimationStart anew on each state entry. A handler assigned
            // after Initialize is therefore still called, and one that resets the property to
            // null, as in ServerAttackAction, runs only once.
            foreach (var state in animator.Behaviours.OfType<AnimatorAttackState>())
                state.OnStateEnterEvent += (_, length) => OnAttackAnimationStart?.Invoke(length);
        });
    }

    public override void Dispose()
    {
        base.Dispose();
        _battleMessenger?.Unsubscribe<SyncUnitAnimationSignal>(Synchronize);
    }

    void Synchronize(SyncUnitAnimationSignal signal)
    {
        // The subscription is not limited to one unit, so signals for other ids are dropped here.
        if (signal.UnitId != Uid)
            return;
        // Passes the animator's own state hash back to it, so the signal supplies only the time
        // and not the state to play.
        CheckAnimatorAndDo(animator => animator.Play(animator.StateHash, signal.Time));
        UpdateIdleOffset(signal.IdleOffset);
    }

    // ---- called by events in animation clips ----

    public void AnimationHitSignal(float share) => HitObservable.Raise(share);

    public void AnimationShotSignal(float share) => ShotObservable.Raise(share);

    public void AnimationHideBoneSignal(string bone) => HideBoneObservable.Raise(bone);

    public void AnimationShowBoneSignal(string bone) => ShowBoneObservable.Raise(bone);

    public void StartEffectSignal(string names) => StartEffectObservable.Raise(names);

    public void EndEffectSignal(string names) => EndEffectObservable.Raise(names);

    public void JumpStartSignal() => JumpStartObservable.Raise(default);

    public void JumpEndSignal() => JumpEndObservable.Raise(default);
}
