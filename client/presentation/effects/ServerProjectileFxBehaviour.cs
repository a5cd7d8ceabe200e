namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Flies at its target as fast as the server's steps say; until the first of them it waits at the weapon.
/// </summary>
public class ServerProjectileFxBehaviour : FlyingFxBehaviour
{
    /// <summary>The point of the caster whose weapon flies itself; empty if it does not.</summary>
    [Authored]
    string _projectileModelBoneName = "";

    [Authored, Optional]
    Transform _projectileModelTransform;

    bool _isRotateProjectile = true;
    bool _isIgnoreYPosition = true;

    [Unused]
    bool _isIgnoreFinishOnServer;

    [Authored]
    float _finishDistance = 0.5f;

    /// <summary>How far the server still lets it fly; null until it has said so.</summary>
    float? _distance;

    float _flightSpeed;
    SceneObject _modelCopyObject;

    public event Action OnStartFinishing;

    public Vector3 CurrentPosition => _projectile.Position;

    protected override bool IsTurnedToTarget => _isRotateProjectile;

    public void SetDistance(float distance) => _distance = distance;

    public void SetFlightSpeed(float flightSpeed) => _flightSpeed = flightSpeed;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        _distance = null;
        _flightSpeed = 0;
        base.Init(instanceId, fxInputData);
        TakeWeapon();
    }

    /// <summary>Ends the flight, because the server no longer knows the projectile.</summary>
    public void MoveToEnd()
    {
        if (!_isIgnoreFinishOnServer)
            Finish(ignoreFinishedStage: false);
    }

    protected override void OnForceStop()
    {
        base.OnForceStop();
        DropWeapon();
    }

    protected override void Frame()
    {
        if (Stage != FxStage.Active || _distance <= 0 && !_targetTransform)
            return;
        if (_distance == null)
        {
            SetStartPosition(); // the arm that will throw it is still swinging
            Aim();
            return;
        }
        if (CurrentPosition.GroundDistance(TargetPosition) <= _finishDistance)
            Finish(ignoreFinishedStage: false);
        for (int i = 0; i < _calculationAccuracy; i++)
        {
            Fly();
            if (Stage != FxStage.Active)
                return;
        }
    }

    protected void Fly()
    {
        var from = CurrentPosition;
        var goal = TargetPosition;
        if (_targetTransform && _distance <= 0 && _isIgnoreYPosition)
            goal.Y = from.Y;
        FlyTo(goal, _flightSpeed);
        _distance -= Vector3.Distance(from, CurrentPosition);
    }

    public virtual void Finish(bool ignoreFinishedStage)
    {
        if (Stage == FxStage.Destroing || Stage == FxStage.Finished && !ignoreFinishedStage)
            return;
        Hit();
        OnStartFinishing?.Invoke();
        DropWeapon();
    }

    /// <summary>
    /// Hides the weapon in the caster's hand, since it is the weapon itself that flies. An event of his next clip gives
    /// him a new one.
    /// </summary>
    void TakeWeapon()
    {
        if (
            string.IsNullOrEmpty(_projectileModelBoneName)
            || ExactPointOf(Input.CasterUid, _projectileModelBoneName) is not { } hand
        )
            return;
        if (hand.Object.GetDownFirst<ChildModelData>() is not { } weapon)
            return;
        _modelCopyObject = ModelCopy.Of(weapon.Object, _projectileModelTransform);
        hand.Object.SetActive(false);
    }

    void DropWeapon()
    {
        _modelCopyObject.OrNull()?.Destroy();
        _modelCopyObject = null;
    }
}
