namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// A projectile whose speed comes from the server. Until the server's first step, it waits at the weapon.
/// </summary>
public class ServerProjectileFxBehaviour : FlyingFxBehaviour
{
    /// <summary>The caster's bind point, if the weapon there is the projectile; otherwise empty.</summary>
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

    /// <summary>The remaining distance according to the server; null until it has sent one.</summary>
    float? _distance;

    float _flightSpeed;
    SceneObject _modelCopyObject;

    public event Action OnStartFinishing;

    public Vector3 CurrentPosition => _projectile.Position;

    protected override bool ShouldTurnToTarget => _isRotateProjectile;

    public void SetDistance(float distance) => _distance = distance;

    public void SetFlightSpeed(float flightSpeed) => _flightSpeed = flightSpeed;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        _distance = null;
        _flightSpeed = 0;

        base.Init(instanceId, fxInputData);
        CopyWeapon();
    }

    /// <summary>Ends the flight, because the projectile no longer exists on the server.</summary>
    public void MoveToEnd()
    {
        if (!_isIgnoreFinishOnServer)
            Finish(ignoreFinishedStage: false);
    }

    protected override void OnForceStop()
    {
        base.OnForceStop();
        DestroyWeaponCopy();
    }

    protected override void Frame()
    {
        bool hasArrived = _distance <= 0;
        if (Stage != FxStage.Active || hasArrived && !_targetTransform)
            return;

        bool hasStarted = _distance != null;
        if (!hasStarted)
        {
            SetStartPosition(); // The caster's arm is still moving.
            TurnToTarget();
            return;
        }

        if (CurrentPosition.GroundDistance(TargetPosition) <= _finishDistance)
            Finish(ignoreFinishedStage: false);

        // The projectile moves at least one step, even if it has just hit.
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

        // Beyond the server's distance, the projectile only follows its target horizontally.
        bool isFollowing = _targetTransform && _distance <= 0;
        if (isFollowing && _isIgnoreYPosition)
            goal.Y = from.Y;

        MoveTowards(goal, _flightSpeed);
        _distance -= Vector3.Distance(from, CurrentPosition);
    }

    /// <param name="ignoreFinishedStage">True for a hook, which enters the stage Finished shortly before it hits.</param>
    public virtual void Finish(bool ignoreFinishedStage)
    {
        if (Stage == FxStage.Destroing || Stage == FxStage.Finished && !ignoreFinishedStage)
            return;

        Hit();
        OnStartFinishing?.Invoke();
        DestroyWeaponCopy();
    }

    /// <summary>
    /// Hides the weapon in the caster's hand, and uses a copy of it as the projectile. An event in the next clip shows
    /// the weapon again.
    /// </summary>
    void CopyWeapon()
    {
        if (string.IsNullOrEmpty(_projectileModelBoneName))
            return;

        var hand = FindPoint(Input.CasterUid, _projectileModelBoneName);
        var weapon = hand?.Object.GetComponentInChildren<ChildModelData>();
        if (weapon == null)
            return;

        _modelCopyObject = ModelCopy.Create(weapon.Object, _projectileModelTransform);
        hand.Object.SetActive(false);
    }

    void DestroyWeaponCopy()
    {
        _modelCopyObject.OrNull()?.Destroy();
        _modelCopyObject = null;
    }
}
