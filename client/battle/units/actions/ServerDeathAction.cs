namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>The unit dies. This action never finishes, so no other one follows it.</summary>
public sealed class ServerDeathAction(BattleUnitAnimator animator) : IBattleUnitAction
{
    public bool Finished => false;

    public void Start() => animator.SetTrigger(UnitAnimationState.DEATH);
}
