/*
 * Passes the speed and the remaining distance to an active projectile in each frame, and finishes
 * it when that distance is at most Arrival. EffectsStage attaches it and sets the speed.
 */
namespace Common.Vfx;

using System.Numerics;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Moves a projectile in the effects scene. In a battle, updates from the server do this.</summary>
public sealed class ServerProjectileTestMover : Component
{
    const float Arrival = 0.01f;

    float _flightSpeed = 6;
    ServerProjectileFxBehaviour _projectile;

    protected override void Created() => _projectile = GetComponent<ServerProjectileFxBehaviour>();

    public void SetSpeed(float speed) => _flightSpeed = speed;

    protected override void Frame()
    {
        if (_projectile.Stage != FxStage.Active)
            return;
        // Repeated in each frame, so a call of SetSpeed also affects a projectile in flight.
        _projectile.SetFlightSpeed(_flightSpeed);
        float distance = Vector3.Distance(_projectile.CurrentPosition, _projectile.TargetPosition);
        _projectile.SetDistance(distance);
        if (distance <= Arrival)
            _projectile.Finish(ignoreFinishedStage: false);
    }
}
