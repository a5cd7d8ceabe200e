namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Flies at its target by itself, and hits it even if it runs.</summary>
public sealed class ProjectileFxBehaviour : BaseFxBehaviour
{
    const float ApproximationSqrValue = 0.0001f;

    /// <summary>About 20 is common, 60 is fast.</summary>
    float _flightSpeed = 20;

    /// <summary>0: exactly into the point.</summary>
    float _hitRadius = 0.1f;

    /// <summary>Steps to a frame.</summary>
    int _calculationAccuracy = 1;

    string _hitBindPoint = BindPointNames.Attack;
    Transform _projectile;

    /// <summary>No child of the projectile: it stays a while after the hit.</summary>
    [Optional] Transform _trail, _trailBindpoint;

    Transform _targetTransform;

    Vector3 TargetPosition => _targetTransform ? _targetTransform.Position : FirstDestination;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        base.Init(instanceId, fxInputData);
        _projectile.Object.SetActive(true);
        _targetTransform = ExactPointOf(FirstTarget, _hitBindPoint);
        _projectile.LookAt(TargetPosition);
        _spawnParticle?.Transform.LookAt(TargetPosition);
        CorrectTrail();
        _trail?.Object.SetActive(true);
    }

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

    public override void OnUnitDie(string unitUid) { }

    protected override void OnForceStop()
    {
        if (Stage < FxStage.Destroing) ReportImpact();
    }

    protected override void Frame()
    {
        for (int i = 0; i < _calculationAccuracy && Stage == FxStage.Active; i++)
        {
            _projectile.Position = _projectile.Position.Towards(TargetPosition, _flightSpeed * Clock.Delta / _calculationAccuracy);
            CorrectTrail();
            _projectile.LookAt(TargetPosition);
            if (Vector3.DistanceSquared(TargetPosition, _projectile.Position) <= _hitRadius * _hitRadius + ApproximationSqrValue) Hit();
        }
    }

    void CorrectTrail()
    {
        if (_trail) _trail.Position = (_trailBindpoint.OrNull() ?? _projectile).Position;
    }

    void Hit()
    {
        ChangeStage(FxStage.Destroing);
        _finishParticle?.Transform.Position = _projectile.Position;
        _projectile.Object.SetActive(false);
        ReportImpact();
        TryFinishBehaviour();
    }
}
