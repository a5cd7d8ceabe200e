namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Battle.WorldSpace;
using Korvo.Interfaces;

/// <summary>The unit is pulled along a path by a hook, with the animation of a stun.</summary>
public sealed class ServerHookedAction(IMover mover, WorldGrid grid, IBattleUnit unit, BattleUnitAnimator animator)
    : ServerPushAction(mover, grid, unit, animator)
{
    protected override string AnimationState => UnitAnimationState.STUN;

    public override void Stop() => Animator.RemoveTrigger(UnitAnimationState.STUN);

    public override void Cancel()
    {
        base.Cancel();
        Stop();
    }
}
