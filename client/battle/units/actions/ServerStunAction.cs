namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>The unit is stunned until its last stun aura has ended.</summary>
public sealed class ServerStunAction(BattleUnitAnimator animator) : IFinishingAction
{
    public event Action OnFinish;

    public bool Finished { get; private set; }

    public void Start() => animator.SetTrigger(UnitAnimationState.STUN);

    /// <summary>Called when the last aura has ended, and again when another action replaces this one.</summary>
    public void Stop()
    {
        animator.RemoveTrigger(UnitAnimationState.STUN);
        if (Finished)
            return;
        Finished = true;
        OnFinish?.Invoke();
    }

    public void Cancel() => animator.RemoveTrigger(UnitAnimationState.STUN);
}
