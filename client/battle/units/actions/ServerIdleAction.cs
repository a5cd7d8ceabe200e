/*
 * Sets the idle trigger and counts as finished at once, so later actions need not wait.
 */
namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>The unit stands ready.</summary>
public sealed class ServerIdleAction(BattleUnitAnimator animator) : IBattleUnitAction
{
    public bool Finished => true;

    public void Start() => animator.SetTrigger(UnitAnimationState.IDLE);
}
