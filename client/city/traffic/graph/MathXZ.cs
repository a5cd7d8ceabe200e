namespace Korvo.CityTraffic.AdditionalMath;

using System.Numerics;

/// <summary>Rotations on the ground, without trigonometric functions.</summary>
public static class MathXZ
{
    /// <param name="limit">The largest rotation, in quarter turns.</param>
    public static Vector3 RotateWithLimit(Vector3 from, Vector3 to, float limit)
    {
        // Diamond angles grow from 0 to 4 in a full rotation, and are computed without trigonometric functions.
        float angle = from.DiamondAngleXZ4();
        float turn = to.DiamondAngleXZ4() - angle;
        // Does not rotate a vector that points straight up or down, because it has no direction on the ground. The
        // result would be NaN, and would stay so.
        if (turn == 0 || float.IsNaN(turn))
            return from;

        // Uses the shorter rotation.
        if (turn < -2)
            turn += 4;
        else if (turn > 2)
            turn -= 4;
        angle += Math.Clamp(turn, -limit, limit);

        // Converts the angle back to a direction. Slightly below 0 or above 4, the error is too small to be visible.
        float x = angle < 2 ? 1 - angle : angle - 3;
        float z = angle switch
        {
            >= 3 => angle - 4,
            > 1 => 2 - angle,
            _ => angle,
        };
        return new Vector3(x, 0, z).NormalizedOrZero();
    }
}
