namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>Flies at its target as fast as the server's steps say; until the first of them it waits at the weapon.</summary>
public class ServerProjectileFxBehaviour : BaseFxBehaviour
{
    /// <summary>Steps to a frame.</summary>
    int _calculationAccuracy = 1;

    string _hitBindPoint = BindPointNames.Attack;
    Transform _projectile;

    /// <summary>No child of the projectile: it stays a while after the hit.</summary>
    [Optional] Transform _trail;

    bool _isRotateProjectile = true, _isIgnoreYPosition = true, _isIgnoreFinishOnServer;
    float _finishDistance = 0.5f;

    /// <summary>How far the server still lets it fly; null until it has said so.</summary>
    float? _distance;

    float _flightSpeed;
    Transform _targetTransform;

    public event Action OnStartFinishing;

    public Vector3 CurrentPosition => _projectile.Position;

    Vector3 TargetPosition => _targetTransform ? _targetTransform.Position : FirstDestination;

    public void SetDistance(float distance) => _distance = distance;

    public void SetFlightSpeed(float flightSpeed) => _flightSpeed = flightSpeed;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        base.Init(instanceId, fxInputData);
        (_distance, _flightSpeed, _targetTransform) = (null, 0, PointOf(FirstTarget, _hitBindPoint));
        _projectile.Object.SetActive(true);
        Aim();
    }

    /// <summary>The server has dropped it.</summary>
    public void MoveToEnd()
    {
        if (!_isIgnoreFinishOnServer) Finish();
    }

    public override void OnUnitDie(string unitUid) { }

    protected override void OnForceStop()
    {
        if (Stage < FxStage.Destroing) ReportImpact();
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
        for (int i = 0; i < _calculationAccuracy; i++) Fly(_flightSpeed * Clock.Delta / _calculationAccuracy);
        if (CurrentPosition.GroundDistance(TargetPosition) <= _finishDistance) Finish();
    }

    void Aim()
    {
        PlaceAt(Transform.Position);
        if (_isRotateProjectile) _projectile.LookAt(TargetPosition);
    }

    void Fly(float step)
    {
        var from = CurrentPosition;
        PlaceAt(from.Towards(_distance <= 0 && _isIgnoreYPosition ? TargetPosition with { Y = from.Y } : TargetPosition, step));
        _distance -= Vector3.Distance(from, CurrentPosition);
    }

    void PlaceAt(Vector3 position)
    {
        _projectile.Position = position;
        _trail?.Position = position;
    }

    void Finish()
    {
        if (Stage >= FxStage.Destroing) return;
        ChangeStage(FxStage.Destroing);
        _finishParticle?.Transform.Position = CurrentPosition;
        _projectile.Object.SetActive(false);
        ReportImpact();
        OnStartFinishing?.Invoke();
        TryFinishBehaviour();
    }
}
