namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Interfaces;
using Korvo.Presentation;

/// <summary>
/// Tells a projectile's effect how fast to fly, so that it covers each of the server's steps in the time of one. The
/// effect does the rest.
/// </summary>
public sealed class ServerProjectileMover(
    BattleEventsController playback,
    ServerProjectileFxBehaviour projectileFxBehaviour
) : IMover
{
    Vector3 _currentPosition;

    public event Action OnMoveEnd
    {
        add { }
        remove { }
    }

    public Vector3 Position => projectileFxBehaviour.CurrentPosition;

    public Vector3? NextPosition { get; private set; }

    public void SetPosition(Vector3 position) => _currentPosition = position;

    public void MoveTo(Vector3 target, bool changeRotation, float speed)
    {
        NextPosition = target;
        float distance = _currentPosition.GroundDistance(target);
        projectileFxBehaviour.SetFlightSpeed(distance / playback.StepSeconds);
        projectileFxBehaviour.SetDistance(distance);
    }

    public void SetEntitySpeed(float speed) { }

    public void SetRotation(Vector3 eulerAngles, float animateTime) { }

    public void Watch(Vector3 target, float animateTime) { }

    public void StopMoving() { }
}
