namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Engine;

/// <summary>The unit cheers, after a random delay so that not all do so at once.</summary>
public sealed class ServerVictoryAction(BattleUnitAnimator animator, SceneObject rootObject) : IBattleUnitAction
{
    public bool Finished => true;

    public void Start() =>
        Clock.After(Tools.Random.Range(0f, 1f), () => animator.SetTrigger(UnitAnimationState.VICTORY), rootObject);
}
