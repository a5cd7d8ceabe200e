namespace Korvo.Interfaces;

using System.Numerics;

/// <summary>Places and turns one thing on the field, and carries it to a point at the pace of the playback.</summary>
public interface IMover
{
    /// <summary>In place of a speed.</summary>
    const float OwnSpeed = -1;

    /// <summary>Raised only when it has arrived; a handler may send it on at once.</summary>
    event Action OnMoveEnd;

    Vector3 Position { get; }

    /// <summary>Null while it stands.</summary>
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
