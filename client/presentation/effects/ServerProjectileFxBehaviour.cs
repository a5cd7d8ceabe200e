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

    // Templates can change these values, but none does.
    bool _isRotateProjectile = true;
    bool _isIgnoreYPosition = true;

    [Unused]
    bool _isIgnoreFinishOnServer;

    [Authored]
    float _finishDistance = 0.5f;

    /// <summary>The distance that is left of the server's latest step; null until the first one.</summary>
    float? _distance;

    float _flightSpeed;
    SceneObject _modelCopyObject;

    /// <summary>Raised after the hit, when the projectile has disappeared.</summary>
    public event Action OnStartFinishing;

    public Vector3 CurrentPosition => _projectile.Position;

    protected override bool ShouldTurnToTarget => _isRotateProjectile;

    public void SetDistance(float distance) => _distance = distance;

    public void SetFlightSpeed(float flightSpeed) => _flightSpeed = flightSpeed;

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        _distance = null; // Until the server's first step.
        _flightSpeed = 0;

        base.Init(instanceId, fxInputData);
        CopyWeapon();
    }

    /// <summary>Ends the flight where the projectile is, because it no longer exists on the server.</summary>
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
        if (Stage != FxStage.Active)
            return;

        // Without a target, the projectile waits for the server's next step. Otherwise, it flies on to the target.
        if (IsAheadOfServer && !_targetTransform)
            return;

        if (CurrentPosition.GroundDistance(TargetPosition) <= _finishDistance)
        {
            Finish(ignoreFinishedStage: false);
            FlyStep(); // Brings the trail nearer to the target.
            return;
        }

        bool isWaitingForServer = _distance == null;
        if (isWaitingForServer)
        {
            SetStartPosition(); // The caster's arm is still moving.
            TurnToTarget();
            return;
        }

        int stepsPerFrame = _calculationAccuracy;
        for (int i = 0; i < stepsPerFrame; i++)
            FlyStep();
    }

    /// <summary>Whether the projectile has covered the distance of the server's latest step.</summary>
    bool IsAheadOfServer => _distance <= 0;

    /// <summary>Moves the projectile by one of the steps into which a frame is divided.</summary>
    protected void FlyStep()
    {
        var from = CurrentPosition;
        var goal = TargetPosition;

        // Ahead of the server, the projectile follows its target only horizontally.
        if (IsAheadOfServer && _targetTransform && _isIgnoreYPosition)
            goal.Y = from.Y;

        MoveTowards(goal, _flightSpeed * Clock.Delta / _calculationAccuracy);
        _distance -= Vector3.Distance(from, CurrentPosition);
    }

    /// <summary>Hits the target, unless the projectile has already done so.</summary>
    /// <param name="ignoreFinishedStage">
    /// True for a hook, which enters the stage Finished shortly before it hits. Other projectiles enter it at the end.
    /// </param>
    public virtual void Finish(bool ignoreFinishedStage)
    {
        bool hasEnded = Stage == FxStage.Finished && !ignoreFinishedStage;
        if (hasEnded || Stage == FxStage.Destroing)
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
