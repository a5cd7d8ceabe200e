namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A projectile that flies from the caster to the target, with a trail behind it.</summary>
public abstract class FlyingFxBehaviour : BaseFxBehaviour
{
    /// <summary>
    /// The number of steps into which the movement of a frame is divided. Fast projectiles need more.
    /// </summary>
    protected int _calculationAccuracy = 1;

    string _hitBindPoint = BindPointNames.Attack; // Templates can change it, but none does.

    [Authored]
    protected Transform _projectile;

    /// <summary>
    /// The trail behind the projectile. It is not a child of the projectile, because it stays visible longer.
    /// </summary>
    [Authored, Optional]
    Transform _trail;

    /// <summary>The point of the projectile where the trail starts; null for the projectile's own position.</summary>
    [Authored, Optional]
    Transform _trailBindpoint;

    protected Transform _targetTransform;

    protected virtual bool ShouldTurnToTarget => true;

    public Vector3 TargetPosition => _targetTransform ? _targetTransform.Position : FirstDestination;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        base.Init(instanceId, fxInputData);
        _projectile.Object.SetActive(true);
        _targetTransform = FindPoint(FirstTarget, _hitBindPoint);
        TurnToTarget();
        _trail?.Object.SetActive(true); // PrepareFx has hidden it.
    }

    /// <summary>Does nothing, because a projectile continues when its target dies.</summary>
    public override void OnUnitDie(string unitUid) { }

    protected override void PrepareFx()
    {
        base.PrepareFx();
        _trail?.Object.SetActive(false);
    }

    protected override void SetStartPosition()
    {
        base.SetStartPosition();
        _projectile.LocalPosition = Vector3.Zero;
    }

    /// <summary>Reports the hit, because the damage of the projectile must be shown even if it never arrives.</summary>
    protected override void OnForceStop()
    {
        if (Stage is FxStage.Create or FxStage.Spawn or FxStage.Active)
            ReportImpact();
    }

    protected void TurnToTarget()
    {
        if (ShouldTurnToTarget)
            _projectile.LookAt(TargetPosition);
        _spawnParticle?.Transform.LookAt(TargetPosition);
        CorrectTrail();
    }

    /// <summary>Moves the projectile straight towards a position, but not beyond it.</summary>
    protected void MoveTowards(Vector3 goal, float distance)
    {
        _projectile.Position = _projectile.Position.MoveTowards(goal, distance);
        CorrectTrail();
    }

    protected void Hit()
    {
        ChangeStage(FxStage.Destroing); // From now on, OnForceStop does not report the hit again.
        _finishParticle?.Transform.Position = _projectile.Position;
        _projectile.Object.SetActive(false);
        ReportImpact();
        TryFinishBehaviour();
    }

    void CorrectTrail()
    {
        _trail?.Position = (_trailBindpoint ?? _projectile).Position;
    }
}
