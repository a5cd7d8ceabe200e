namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Interfaces;
using Korvo.Presentation;

/// <summary>
/// Sets the speed of a projectile's effect, which moves by itself. In the time of one step, the effect must cover the
/// distance of a step on the server.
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

    /// <summary>
    /// Makes the effect cover this distance in one step, whatever speed is given. The effect turns by itself.
    /// </summary>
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
