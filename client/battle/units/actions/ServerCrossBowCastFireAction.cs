namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>
/// The stance of a unit with an aura of the type <see cref="AuraTags.Steadfastness"/>. The unit can attack, but it
/// cannot be pushed.
/// </summary>
public sealed class ServerCrossBowCastFireAction(BattleUnitAnimator animator) : IFinishingAction
{
    public event Action OnFinish;

    public bool Finished { get; private set; }

    public void Start()
    {
        animator.SetTrigger(UnitAnimationState.TAUNT);
        animator.SetTrigger(UnitAnimationState.TAUNT_START);
    }

    /// <summary>Called when the aura has ended, and again when another action replaces this one.</summary>
    public void Stop()
    {
        animator.RemoveTrigger(UnitAnimationState.TAUNT);
        if (Finished)
            return;
        Finished = true;
        OnFinish?.Invoke();
    }

    public void Cancel() => animator.RemoveTrigger(UnitAnimationState.TAUNT);

    public void Stun() => animator.SetTrigger(UnitAnimationState.STUN);

    public void StopStun() => animator.RemoveTrigger(UnitAnimationState.STUN);

    /// <summary>Turns the unit to the target of an attack that starts in this stance.</summary>
    public void OnAttack(ServerAttackAction attack) => attack.Update();
}
