namespace Korvo.Battle;

using System.Numerics;

/// <summary>Straight ways over the field.</summary>
public static class Ways
{
    /// <summary>A step further; never beyond the goal.</summary>
    public static Vector3 Towards(this Vector3 start, Vector3 goal, float step)
    {
        float left = Vector3.Distance(start, goal);
        return left <= step ? goal : start + (goal - start) * (step / left);
    }

    /// <summary>As seen from above.</summary>
    public static float GroundDistance(this Vector3 start, Vector3 to) =>
        Vector3.Distance(start with { Y = 0 }, to with { Y = 0 });
}
