namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Something that flies from its caster to its target, with a trail behind it.</summary>
public abstract class FlyingFxBehaviour : BaseFxBehaviour
{
    /// <summary>Steps to a frame.</summary>
    protected int _calculationAccuracy = 1;

    string _hitBindPoint = BindPointNames.Attack;

    [Authored]
    protected Transform _projectile;

    /// <summary>The trail is no child of the projectile, because it stays a while after the hit.</summary>
    [Authored, Optional]
    Transform _trail,
        _trailBindpoint;

    protected Transform _targetTransform;

    protected virtual bool IsTurnedToTarget => true;

    public Vector3 TargetPosition => _targetTransform ? _targetTransform.Position : FirstDestination;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        base.Init(instanceId, fxInputData);
        _projectile.Object.SetActive(true);
        _targetTransform = ExactPointOf(FirstTarget, _hitBindPoint);
        Aim();
        _trail?.Object.SetActive(true);
    }

    /// <summary>A projectile flies on when its target dies.</summary>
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

    /// <summary>
    /// Reports the hit that will not come any more: the damage that the projectile carries must still be shown.
    /// </summary>
    protected override void OnForceStop()
    {
        if (Stage < FxStage.Destroing)
            ReportImpact();
    }

    protected void Aim()
    {
        if (IsTurnedToTarget)
            _projectile.LookAt(TargetPosition);
        _spawnParticle?.Transform.LookAt(TargetPosition);
        CorrectTrail();
    }

    /// <summary>One step straight at a goal.</summary>
    protected void FlyTo(Vector3 goal, float speed)
    {
        _projectile.Position = _projectile.Position.Towards(goal, speed * Clock.Delta / _calculationAccuracy);
        CorrectTrail();
    }

    protected void Hit()
    {
        ChangeStage(FxStage.Destroing);
        _finishParticle?.Transform.Position = _projectile.Position;
        _projectile.Object.SetActive(false);
        ReportImpact();
        TryFinishBehaviour();
    }

    void CorrectTrail()
    {
        if (_trail)
            _trail.Position = (_trailBindpoint.OrNull() ?? _projectile).Position;
    }
}
