namespace Korvo.CityTraffic.AdditionalMath;

using System.Numerics;

/// <summary>Turning on the ground without sines.</summary>
public static class MathXZ
{
    /// <param name="limit">In quarter turns.</param>
    public static Vector3 RotateWithLimit(Vector3 from, Vector3 to, float limit)
    {
        float a = from.DiamondAngleXZ4();
        float turn = to.DiamondAngleXZ4() - a;
        // A point straight above or below has no direction, and would leave the walker nowhere for ever.
        if (turn == 0 || float.IsNaN(turn))
            return from;
        // The shorter way round.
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
