namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Engine;

/// <summary>Cheers, a little earlier or later than the others.</summary>
public sealed class ServerVictoryAction(BattleUnitAnimator animator, SceneObject rootObject) : IBattleUnitAction
{
    public bool Finished => true;

    public void Start() =>
        Clock.After(Tools.Random.Range(0f, 1f), () => animator.SetTrigger(UnitAnimationState.VICTORY), rootObject);
}
