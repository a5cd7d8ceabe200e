namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;

/// <summary>A ghost jumps from cell to cell. What is seen of it glides after, and hovers while it is held.</summary>
public sealed class GhostGlide : Component
{
    /// <summary>Further than this it has not been moved, but put somewhere else.</summary>
    const float LongestGlide = 20;

    [Authored]
    GhostDragble _dragble;

    /// <summary>Metres.</summary>
    float _lift = 0.4f;

    /// <summary>In a second the distance shrinks by e to this power.</summary>
    float _speed = 22;

    Vector3 _shownAt;

    protected override void LateFrame()
    {
        var goal = Transform.Parent.Position + new Vector3(0, _dragble.IsDragble.Value ? _lift : 0, 0);
        if (goal == _shownAt)
            return;
        float distance = Vector3.Distance(goal, _shownAt);
        _shownAt = distance is > LongestGlide or < 0.002f
            ? goal
            : Vector3.Lerp(goal, _shownAt, MathF.Exp(-_speed * Clock.UnscaledDelta));
        Transform.Position = _shownAt;
    }
}
