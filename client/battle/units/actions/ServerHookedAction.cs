namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Battle.WorldSpace;
using Korvo.Interfaces;

/// <summary>Is dragged along a path, reeling.</summary>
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
