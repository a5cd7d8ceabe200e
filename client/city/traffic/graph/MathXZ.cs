namespace Korvo.CityTraffic.AdditionalMath;

using System.Numerics;

/// <summary>Rotations on the ground, without trigonometric functions.</summary>
public static class MathXZ
{
    /// <param name="limit">The largest rotation, in quarter turns.</param>
    public static Vector3 RotateWithLimit(Vector3 from, Vector3 to, float limit)
    {
        float a = from.DiamondAngleXZ4();
        float turn = to.DiamondAngleXZ4() - a;
        // Does not rotate a vector that points straight up or down, because it has no direction on the ground. The
        // result would be NaN, and would stay so.
        if (turn == 0 || float.IsNaN(turn))
            return from;
        // Uses the shorter rotation.
        if (turn < -2)
            turn += 4;
        else if (turn > 2)
            turn -= 4;
        a += Math.Clamp(turn, -limit, limit);
        float x = a < 2 ? 1 - a : a - 3;
        float z = a switch
        {
            >= 3 => a - 4,
            > 1 => 2 - a,
            _ => a,
        };
        return new Vector3(x, 0, z).NormalizedOrZero();
    }
}
