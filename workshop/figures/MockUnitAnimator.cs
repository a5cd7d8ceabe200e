/*
 * Implements a unit's animator without an engine animator behind it. Subscribers get real event
 * objects, which nothing in this class raises, and SetTrigger deactivates the root object for a
 * single state. The methods that take an animator or a speed throw, so code that runs with this
 * class must not call them.
 */
namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>A unit animator without animations. Its events never occur, and a death only hides the unit.</summary>
public sealed class MockUnitAnimator(SceneObject root) : IBattleUnitAnimator
{
    public AnimationEvents<float> HitObservable { get; } = new();
    public AnimationEvents<float> ShotObservable { get; } = new();
    public AnimationEvents<string> HideBoneObservable { get; } = new();
    public AnimationEvents<string> ShowBoneObservable { get; } = new();
    public AnimationEvents<string> StartEffectObservable { get; } = new();
    public AnimationEvents<string> EndEffectObservable { get; } = new();
    public AnimationEvents<ValueTuple> JumpStartObservable { get; } = new();
    public AnimationEvents<ValueTuple> JumpEndObservable { get; } = new();

    public void SetTrigger(string state)
    {
        // Other states are ignored without an error.
        if (state == UnitAnimationState.DEATH)
            root.SetActive(false);
    }

    public void AddAnimator(Animator animator) => throw new NotImplementedException();

    public void UpdateWalkSpeed(float walkSpeed) => throw new NotImplementedException();

    public void UpdateAttackSpeed(float attackSpeed) => throw new NotImplementedException();
}
