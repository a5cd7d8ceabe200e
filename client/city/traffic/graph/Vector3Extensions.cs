namespace Korvo.CityTraffic.AdditionalMath;

using System.Numerics;
using Korvo.Engine;

/// <summary>Helpers for directions on the ground.</summary>
public static class Vector3Extensions
{
    /// <summary>Returns a value that grows with the angle: 0 along +x, 1 along +z, 2 along -x, 3 along -z.</summary>
    public static float DiamondAngleXZ4(this Vector3 v) => Angles.ToDiamondAngle(v.X, v.Z);

    public static Vector3 NormalizedOrZero(this Vector3 v) => v.Length() > 0.00001f ? Vector3.Normalize(v) : default;
}
