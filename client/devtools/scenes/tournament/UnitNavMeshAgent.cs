namespace Korvo.DevTools;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>Moves a unit to the next point of its path, with the animation for walking.</summary>
public sealed class UnitNavMeshAgent : Component
{
    const float DISTANCE_TO_TARGET = 0.5f;

    /// <summary>Raised in every frame while the unit is at a point of its path. A handler must set the next one.</summary>
    public event Action<UnitNavMeshAgent> OnCompletePath;

    public NavMeshAgent nmAgent;
    public UnitAnimator unitAnimator;

    protected override void Created()
    {
        nmAgent ??= Object.GetOrAddComponent<NavMeshAgent>();
        unitAnimator ??= GetComponent<UnitAnimator>();
    }

    public void SetDestinationToNextPosition(Vector3 position)
    {
        nmAgent.SetDestination(position);
        unitAnimator.SetTrigger(UnitAnimationState.WALK);
    }

    protected override void Frame()
    {
        if (nmAgent.HasPath && nmAgent.RemainingDistance < DISTANCE_TO_TARGET)
            OnCompletePath?.Invoke(this);
    }
}
