namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Flies at its target as fast as the server's steps say; until the first of them it waits at the weapon.</summary>
public class ServerProjectileFxBehaviour : BaseFxBehaviour
{
    /// <summary>The point of the caster whose weapon flies itself; empty if it does not.</summary>
    string _projectileModelBoneName = "";
    [Optional] Transform _projectileModelTransform;

    /// <summary>Steps to a frame.</summary>
    protected int _calculationAccuracy = 1;

    string _hitBindPoint = BindPointNames.Attack;
    protected Transform _projectile;

    /// <summary>No child of the projectile: it stays a while after the hit.</summary>
    [Optional] Transform _trail, _trailBindpoint;

    bool _isRotateProjectile = true, _isIgnoreYPosition = true, _isIgnoreFinishOnServer;
    float _finishDistance = 0.5f;

    /// <summary>How far the server still lets it fly; null until it has said so.</summary>
    float? _distance;

    float _flightSpeed;
    Transform _targetTransform;
    SceneObject _modelCopyObject;

    public event Action OnStartFinishing;

    public Vector3 CurrentPosition => _projectile.Position;

    protected Vector3 TargetPosition => _targetTransform ? _targetTransform.Position : FirstDestination;

    public void SetDistance(float distance) => _distance = distance;

    public void SetFlightSpeed(float flightSpeed) => _flightSpeed = flightSpeed;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        base.Init(instanceId, fxInputData);
        (_distance, _flightSpeed) = (null, 0);
        _projectile.Object.SetActive(true);
        TakeWeapon();
        _targetTransform = ExactPointOf(FirstTarget, _hitBindPoint);
        Aim();
        _trail?.Object.SetActive(true);
    }

    /// <summary>The server has dropped it.</summary>
    public void MoveToEnd()
    {
        if (!_isIgnoreFinishOnServer) Finish(ignoreFinishedStage: false);
    }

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

    protected override void OnForceStop()
    {
        if (Stage < FxStage.Destroing) ReportImpact();
        DropWeapon();
    }

    protected override void Frame()
    {
        if (Stage != FxStage.Active || _distance <= 0 && !_targetTransform) return;
        if (_distance == null)
        {
            SetStartPosition(); // the arm is still swinging
            Aim();
            return;
        }
        if (CurrentPosition.GroundDistance(TargetPosition) <= _finishDistance) Finish(ignoreFinishedStage: false);
        for (int i = 0; i < _calculationAccuracy; i++)
        {
            Fly();
            if (Stage != FxStage.Active) return;
        }
    }

    protected void Fly()
    {
        var from = CurrentPosition;
        var goal = _targetTransform && _distance <= 0 && _isIgnoreYPosition ? TargetPosition with { Y = from.Y } : TargetPosition;
        _projectile.Position = from.Towards(goal, _flightSpeed * Clock.Delta / _calculationAccuracy);
        CorrectTrail();
        _distance -= Vector3.Distance(from, CurrentPosition);
    }

    protected virtual void Finish(bool ignoreFinishedStage)
    {
        if (Stage == FxStage.Destroing || Stage == FxStage.Finished && !ignoreFinishedStage) return;
        ChangeStage(FxStage.Destroing);
        _finishParticle?.Transform.Position = CurrentPosition;
        _projectile.Object.SetActive(false);
        ReportImpact();
        TryFinishBehaviour();
        OnStartFinishing?.Invoke();
        DropWeapon();
    }

    void Aim()
    {
        if (_isRotateProjectile) _projectile.LookAt(TargetPosition);
        _spawnParticle?.Transform.LookAt(TargetPosition);
        CorrectTrail();
    }

    void CorrectTrail()
    {
        if (_trail) _trail.Position = (_trailBindpoint.OrNull() ?? _projectile).Position;
    }

    /// <summary>An event of the caster's next clip gives him a new one.</summary>
    void TakeWeapon()
    {
        if (string.IsNullOrEmpty(_projectileModelBoneName) || ExactPointOf(Input.CasterUid, _projectileModelBoneName) is not { } hand) return;
        if (hand.Object.GetDownFirst<ChildModelData>() is not { } weapon) return;
        _modelCopyObject = ModelCopy.Of(weapon.Object, _projectileModelTransform);
        hand.Object.SetActive(false);
    }

    void DropWeapon()
    {
        _modelCopyObject.OrNull()?.Destroy();
        _modelCopyObject = null;
    }
}
