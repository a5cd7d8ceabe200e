namespace Korvo.Interfaces;

using System.Numerics;

/// <summary>Moves and turns something on the field, at the pace of the playback.</summary>
public interface IMover
{
    /// <summary>Stands for the object's own speed.</summary>
    const float OwnSpeed = -1;

    /// <summary>Raised only on arrival. A handler may start the next move at once.</summary>
    event Action OnMoveEnd;

    Vector3 Position { get; }

    /// <summary>Null while the object stands still.</summary>
    [Unused]
    Vector3? NextPosition { get; }

    /// <summary>In cells a second.</summary>
    void SetEntitySpeed(float speed);

    void SetPosition(Vector3 position);

    void SetRotation(Vector3 eulerAngles, float animateTime);

    /// <param name="speed">In metres a second, or <see cref="OwnSpeed"/>.</param>
    void MoveTo(Vector3 target, bool changeRotation, float speed);

    void Watch(Vector3 target, float animateTime);

    void StopMoving();
}
