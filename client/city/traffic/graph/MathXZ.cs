namespace Korvo.CityTraffic.AdditionalMath;

using System.Numerics;

/// <summary>Turning on the ground without sines.</summary>
public static class MathXZ
{
    /// <param name="limit">In quarter turns.</param>
    public static Vector3 RotateWithLimit(Vector3 from, Vector3 to, float limit)
    {
        float a = from.DiamondAngleXZ4(),
            turn = to.DiamondAngleXZ4() - a;
        // A point straight above or below has no direction, and would leave the walker nowhere for ever.
        if (turn == 0 || float.IsNaN(turn))
            return from;
        a += Math.Clamp(
            turn < -2 ? turn + 4
                : turn > 2 ? turn - 4
                : turn,
            -limit,
            limit
        );
        return new Vector3(a < 2 ? 1 - a : a - 3, 0, a < 3 ? (a > 1 ? 2 - a : a) : a - 4).NormalizedOrZero();
    }
}
