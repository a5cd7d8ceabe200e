namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.Weapon;
using Korvo.Engine;
using Korvo.Interfaces;

/// <summary>Shows an attack. Adjusts the animation so that it hits in the same step as on the server.</summary>
public sealed class ServerAttackAction(
    IWeapon weapon,
    BattleEventsController playback,
    BattleUnitAnimator animator,
    IMover mover,
    SceneObject rootObject
) : IBattleUnitAction
{
    const float WATCH_AT_MIN_DISTANCE = 0.1f;

    AttackContainer _attack;
    IDisposable _strikeTimer;
    IDisposable _endTimer;
    IDisposable _shotTimer;
    double _requestTime;

    public bool Finished { get; private set; } = true;

    AttackData Data => _attack.AttackData;

    public ServerAttackAction SetAttackInfo(AttackContainer attack)
    {
        _attack = attack;
        _requestTime = Clock.Time;
        Finished = false;
        return this;
    }

    public void Start()
    {
        Finished = false;
        int steps = _attack.RemainCastTime.Value - 1; // The server hits when one step is left.
        float timeUntilHit = playback.StepSeconds * Math.Max(steps, 1);
        float swingTime = Data.AnimationDelay;

        // Speeds up a swing that would hit too late.
        animator.OnAttackAnimationStart = _ =>
        {
            animator.UpdateAttackSpeed(Math.Max(swingTime / timeUntilHit, 1));
            animator.OnAttackAnimationStart = null;
        };
        if (Data.PrestartTrigger != "")
            animator.SetTrigger(Data.PrestartTrigger);

        // Subtracts the part of the current step that has passed: an attack that has waited for a walk starts between
        // two steps.
        float passedTime = (float)(Clock.Time - _requestTime) % playback.StepSeconds;
        float waitingTime = Math.Max(timeUntilHit - swingTime - passedTime, 0);

        // Strikes at once if less than half a frame is left. A timer would fire in the next frame at the earliest, and
        // at the highest speed, a frame can last a third of the whole swing.
        if (waitingTime < Clock.Delta / 2)
            PlayAttack();
        else
            _strikeTimer = Clock.After(waitingTime - Clock.Delta / 2, PlayAttack, rootObject);

        _endTimer = Clock.After(waitingTime + Data.AdditionalAnimationDelay, () => Finished = true, rootObject);
        _shotTimer = Clock.After(playback.StepSeconds * steps, weapon.ShotItself, rootObject);
    }

    public void Update()
    {
        if (
            Data.MainTarget is { } target
            && _attack.IsRotateOnCast
            && Vector3.Distance(target.Position, mover.Position) > WATCH_AT_MIN_DISTANCE
        )
            mover.Watch(target.Position, animateTime: 0);
    }

    /// <summary>
    /// Cancels an attack whose animation has not started yet. Otherwise, a unit that dies before it strikes would stand
    /// up again.
    /// </summary>
    public void Cancel() => _strikeTimer?.Dispose();

    public void StunCancel()
    {
        foreach (var timer in new[] { _strikeTimer, _endTimer, _shotTimer })
            timer?.Dispose();
        (weapon as UnitWeapon)?.StopAttackFxes(_attack);
    }

    void PlayAttack()
    {
        weapon.StartCast(_attack);
        animator.SetTrigger(Data.Animation);
        weapon.Fire();
        Data.Attacker?.LastAttackAnimation = Data.Animation;
    }
}
