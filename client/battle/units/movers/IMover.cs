namespace Korvo.Interfaces;

using System.Numerics;

/// <summary>Moves and turns an object on the field, at the speed of the playback.</summary>
public interface IMover
{
    /// <summary>Passed to <see cref="MoveTo"/> to use the speed from <see cref="SetEntitySpeed"/>.</summary>
    const float OwnSpeed = -1;

    /// <summary>Raised only on arrival. A handler can start the next move at once.</summary>
    event Action OnMoveEnd;

    Vector3 Position { get; }

    /// <summary>Null while the object stands still.</summary>
    [Unused]
    Vector3? NextPosition { get; }

    /// <summary>Sets the object's own speed, in cells per second.</summary>
    void SetEntitySpeed(float speed);

    void SetPosition(Vector3 position);

    void SetRotation(Vector3 eulerAngles, float animateTime);

    /// <param name="speed">In metres per second, or <see cref="OwnSpeed"/>.</param>
    void MoveTo(Vector3 target, bool changeRotation, float speed);

    void Watch(Vector3 target, float animateTime);

    void StopMoving();
}
