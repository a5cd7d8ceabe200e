namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;

/// <summary>
/// Moves a ghost's model smoothly, because the ghost itself jumps from cell to cell. The model hovers while it is
/// dragged.
/// </summary>
public sealed class GhostGlide : Component
{
    /// <summary>
    /// The maximum distance for a smooth move, in metres. Over longer distances, the model jumps, because hidden ghosts
    /// are far away.
    /// </summary>
    const float MaxSmoothDistance = 20;

    /// <summary>The remaining distance at which the model has arrived, in metres.</summary>
    const float ArrivalDistance = 0.002f;

    [Authored]
    GhostDragble _dragble;

    /// <summary>The height at which a dragged ghost hovers, in metres.</summary>
    float _hoverHeight = 0.4f;

    /// <summary>The rate at which the remaining distance shrinks, per second. The decay is exponential.</summary>
    float _speed = 22;

    Vector3 _modelPosition;

    protected override void LateFrame()
    {
        float height = _dragble.IsDragble.Value ? _hoverHeight : 0;
        var goal = Transform.Parent.Position + new Vector3(0, height, 0);
        if (goal == _modelPosition)
            return;

        float distance = Vector3.Distance(goal, _modelPosition);
        _modelPosition = distance is > MaxSmoothDistance or < ArrivalDistance
            ? goal
            : Vector3.Lerp(goal, _modelPosition, MathF.Exp(-_speed * Clock.UnscaledDelta));
        Transform.Position = _modelPosition;
    }
}
