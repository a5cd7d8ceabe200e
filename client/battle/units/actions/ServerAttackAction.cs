namespace Korvo.Battle.BattleUnit.Actions;

using System.Numerics;
using Korvo.Battle.Weapon;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Interfaces;

/// <summary>
/// Shows an attack. Adjusts the animation so that it hits in the same step as on the server. See "From a cast to its
/// damage" in docs/fighters.md.
/// </summary>
public sealed class ServerAttackAction(
    IWeapon weapon,
    BattleEventsController playback,
    BattleUnitAnimator animator,
    IMover mover,
    SceneObject rootObject
) : IBattleUnitAction
{
    const float WATCH_AT_MIN_DISTANCE = 0.1f;

    readonly CompositeDisposable _timers = new();
    AttackContainer _attack;

    /// <summary>When the attack was requested, and how many steps were left until its end then.</summary>
    double _requestTime;
    int _remainingStepsAtRequest;

    /// <summary>Whether the animation has started.</summary>
    bool _hasBegun;

    public bool Finished { get; private set; } = true;

    AttackData Data => _attack.AttackData;

    public ServerAttackAction SetAttackInfo(AttackContainer attack)
    {
        _attack = attack;
        _requestTime = Clock.Time;
        _remainingStepsAtRequest = attack.RemainCastTime.Value;
        Finished = false;
        return this;
    }

    public void Start()
    {
        float timeUntilServerHits = GetTimeUntilServerHits();
        float timeUntilHit = Math.Max(timeUntilServerHits, playback.StepSeconds); // The swing lasts at least one step.
        float timeUntilSwing = Math.Max(timeUntilHit - Data.AnimationDelay, 0);

        AdjustSwingSpeed(timeUntilHit);
        if (Data.PrestartTrigger != "")
            animator.SetTrigger(Data.PrestartTrigger);

        // Strikes in the frame that is closest to the right time, because a timer fires up to a frame late. At the
        // highest speed, a frame can last a third of the whole swing.
        float halfFrame = Clock.Delta / 2;
        if (timeUntilSwing < halfFrame)
            PlayAttack();
        else
            _timers.Add(Clock.After(timeUntilSwing - halfFrame, PlayAttack, rootObject));

        // Without an additional delay, the unit is free as soon as it swings. The server keeps it busy until it has hit.
        _timers.Add(Clock.After(timeUntilSwing + Data.AdditionalAnimationDelay, () => Finished = true, rootObject));
        _timers.Add(Clock.After(timeUntilServerHits, weapon.ShotItself, rootObject));
    }

    /// <summary>
    /// The seconds until only one step is left, in which the server hits. An attack that has waited for a walk starts
    /// between two steps.
    /// </summary>
    float GetTimeUntilServerHits()
    {
        float stepSeconds = playback.StepSeconds;
        int passedSteps = _remainingStepsAtRequest - _attack.RemainCastTime.Value;
        float waitingTime = (float)(Clock.Time - _requestTime);
        float passedPartOfStep = Math.Clamp(waitingTime - stepSeconds * passedSteps, 0, stepSeconds);
        return stepSeconds * (_attack.RemainCastTime.Value - 1) - passedPartOfStep;
    }

    /// <summary>Speeds up the next swing if it would hit too late.</summary>
    void AdjustSwingSpeed(float timeUntilHit)
    {
        float speed = Math.Max(Data.AnimationDelay / timeUntilHit, 1);
        animator.OnAttackAnimationStart = _ =>
        {
            animator.UpdateAttackSpeed(speed);
            animator.OnAttackAnimationStart = null;
        };
    }

    public void Update()
    {
        if (Data.MainTarget is not { } target || !_attack.IsRotateOnCast)
            return;

        bool isAtTarget = Vector3.Distance(target.Position, mover.Position) <= WATCH_AT_MIN_DISTANCE;
        if (!isAtTarget)
            mover.Watch(target.Position, animateTime: 0);
    }

    /// <summary>
    /// Cancels an attack whose animation has not started yet. Otherwise, a unit that dies before it strikes would stand
    /// up again, and the weapon would repeat the effects of its last attack.
    /// </summary>
    public void Cancel()
    {
        if (!_hasBegun)
            _timers.Dispose();
    }

    /// <summary>Ends the attack and its effects, because the unit is stunned.</summary>
    public void StunCancel()
    {
        _timers.Dispose();
        (weapon as UnitWeapon)?.StopAttackFxes(_attack);
    }

    void PlayAttack()
    {
        _hasBegun = true;
        weapon.StartCast(_attack);
        animator.SetTrigger(Data.Animation);
        weapon.Fire();
        Data.Attacker?.LastAttackAnimation = Data.Animation;
    }
}
