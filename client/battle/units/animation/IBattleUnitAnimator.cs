namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>Controls the animations of a unit, and reports the events in them.</summary>
public interface IBattleUnitAnimator
{
    [Unused]
    AnimationEvents<float> HitObservable { get; }

    [Unused]
    AnimationEvents<float> ShotObservable { get; }

    AnimationEvents<string> HideBoneObservable { get; }

    AnimationEvents<string> ShowBoneObservable { get; }

    /// <summary>Raised with the names of effects, separated by semicolons.</summary>
    AnimationEvents<string> StartEffectObservable { get; }

    AnimationEvents<string> EndEffectObservable { get; }

    [Unused]
    AnimationEvents<ValueTuple> JumpStartObservable { get; }

    [Unused]
    AnimationEvents<ValueTuple> JumpEndObservable { get; }

    void AddAnimator(Animator animator);

    void SetTrigger(string state);

    void UpdateWalkSpeed(float newValue);

    [Unused]
    void UpdateAttackSpeed(float attackSpeed);
}
