namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>Falls. It never finishes, so whatever waits for it never comes.</summary>
public sealed class ServerDeathAction(BattleUnitAnimator animator) : IBattleUnitAction
{
    public bool Finished => false;

    public void Start() => animator.SetTrigger(UnitAnimationState.DEATH);
}
