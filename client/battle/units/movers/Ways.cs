namespace Korvo.Battle;

using System.Numerics;

/// <summary>Vector methods for movements over the field.</summary>
public static class Ways
{
    /// <summary>Moves a point towards the goal by this distance, but never beyond it.</summary>
    public static Vector3 MoveTowards(this Vector3 start, Vector3 goal, float step)
    {
        float left = Vector3.Distance(start, goal);
        return left <= step ? goal : start + (goal - start) * (step / left);
    }

    /// <summary>The distance between two points, ignoring their heights.</summary>
    public static float GroundDistance(this Vector3 start, Vector3 end) =>
        Vector3.Distance(start with { Y = 0 }, end with { Y = 0 });
}
