namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Interfaces;
using Korvo.Presentation;

/// <summary>
/// Sets the flight speed of a projectile's effect, so that the effect covers each step of the server in the time of one
/// step. The effect moves by itself.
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
