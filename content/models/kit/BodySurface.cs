namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// A rounded surface on which <see cref="Layers"/> draws, such as a skull, a chest or a skirt. A position on it is an
/// angle in degrees (0 is the front, 90 is towards +x) and a height.
/// </summary>
/// <param name="square">The shape of a cross section: 2 is round, higher values are more like a rectangle.</param>
/// <param name="rows">
/// The cross sections from bottom to top: height, half width, half depth, and how far the centre is moved forward.
/// </param>
public sealed class BodySurface(int sides, float square, params (float Y, float Wide, float Deep, float Ahead)[] rows)
{
    public int Sides => sides;
    public float Bottom => rows[0].Y;
    public float Top => rows[^1].Y;
    public IEnumerable<float> Heights => rows.Select(row => row.Y);

    /// <summary>For cloth: how far every other edge stands out at the bottom, relative to the radius.</summary>
    public float Folds { get; init; }

    /// <param name="distance">The distance from the surface.</param>
    public Vector3 GetPoint(float angle, float y, float distance = 0) =>
        GetSurfacePoint(angle, y) + GetNormal(angle, y) * distance;

    public Vector3 GetNormal(float angle, float y)
    {
        float turn = 180f / sides;
        float rise = (Top - Bottom) / 24;
        var normal = Vector3.Cross(
            GetSurfacePoint(angle + turn, y) - GetSurfacePoint(angle - turn, y),
            GetSurfacePoint(angle, y + rise) - GetSurfacePoint(angle, y - rise)
        );
        if (normal.LengthSquared() > 1e-8f)
            return Vector3.Normalize(normal);
        return y > Bottom ? Vector3.UnitY : -Vector3.UnitY;
    }

    /// <summary>Converts a width at this height to degrees.</summary>
    public float ToDegrees(float width, float y) => float.RadiansToDegrees(width / GetRow(y).Y);

    /// <summary>
    /// Returns a point on the flat facets and not on the rounded surface, so that thin layers are parallel to the
    /// facets.
    /// </summary>
    Vector3 GetSurfacePoint(float angle, float y)
    {
        var row = GetRow(y);
        float place = angle * sides / 360;
        float first = Floor(place);
        return Vector3.Lerp(Edge(first), Edge(first + 1), place - first);

        Vector3 Edge(float number)
        {
            var (sin, cos) = SinCos(number * Tau / sides);
            float reach =
                Pow(Pow(Abs(sin), square) + Pow(Abs(cos), square), -1 / square)
                * (1 + Abs(number % 2) * Folds * (Top - row.X) / (Top - Bottom));
            return new(sin * reach * row.Y, row.X, cos * reach * row.Z + row.W);
        }
    }

    Vector4 GetRow(float y)
    {
        y = Math.Clamp(y, Bottom, Top);
        int upper = Math.Max(1, Array.FindIndex(rows, row => row.Y >= y));
        var a = rows[upper - 1];
        var b = rows[upper];
        return Vector4.Lerp(
            new(a.Y, a.Wide, a.Deep, a.Ahead),
            new(b.Y, b.Wide, b.Deep, b.Ahead),
            (y - a.Y) / (b.Y - a.Y)
        );
    }
}
