/*
 * Turns and moves its object a step towards the destination in each frame. UnitNavMeshAgent sets
 * the points and watches RemainingDistance to know when the next one is due.
 */
namespace Korvo.DevTools;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;

/// <summary>Moves in a straight line to its destination, because the tournament's arena has no obstacles.</summary>
public sealed class NavMeshAgent : Component
{
    const float SecondsToTurn = 0.15f;

    Vector3? _destination;

    /// <summary>In metres per second.</summary>
    public float Speed { get; set; } = 1.6f;

    /// <summary>
    /// Stays true after arrival, because nothing clears the destination.
    /// </summary>
    public bool HasPath => _destination != null;
    public float RemainingDistance => _destination is { } goal ? Vector3.Distance(Transform.Position, goal) : 0;

    public void SetDestination(Vector3 destination) => _destination = destination;

    public void Warp(Vector3 place) => Transform.Position = place;

    protected override void Frame()
    {
        // At the goal the difference is a zero vector, which has no direction to look in.
        if (_destination is not { } goal || goal == Transform.Position)
            return;
        var there = Angles.LookRotation(goal - Transform.Position);
        // A frame of 0.03 seconds turns by a fifth of the remaining angle; the limit of 1 prevents
        // turning too far in long frames.
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, there, Math.Min(1, Clock.Delta / SecondsToTurn));
        Transform.Position = Transform.Position.MoveTowards(goal, Speed * Clock.Delta);
    }
}
