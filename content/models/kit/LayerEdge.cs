namespace Korvo.ContentBuilder.Models;

/// <summary>
/// The upper or lower edge of a layer on a <see cref="BodySurface"/>: its height at each angle. A single number stands
/// for a level edge.
/// </summary>
public sealed class LayerEdge((float Angle, float Y)[] points)
{
    public static implicit operator LayerEdge(float y) => new([(0, y)]);

    public static LayerEdge operator +(LayerEdge edge, float rise) =>
        new([.. edge.Points.Select(p => (p.Angle, p.Y + rise))]);

    (float Angle, float Y)[] Points => points;

    /// <summary>The angles at which the edge bends.</summary>
    public IEnumerable<float> BendAngles => points.Length == 1 ? [] : points.Select(p => p.Angle);

    /// <summary>Creates a symmetrical edge through these points, from the front (0) to the back (180).</summary>
    public static LayerEdge Symmetric(params (float Angle, float Y)[] frontToBack) =>
        new([.. frontToBack.Where(p => p.Angle > 0).Reverse().Select(p => (-p.Angle, p.Y)), .. frontToBack]);

    /// <summary>Creates an edge with teeth that hang down from <paramref name="y"/>.</summary>
    public static LayerEdge Jagged(float y, float depth, int teeth) =>
        Symmetric([.. Enumerable.Range(0, teeth + 1).Select(i => (i * 180f / teeth, i % 2 == 0 ? y - depth : y))]);

    public float GetHeight(float angle)
    {
        if (angle > 180)
            angle -= 360;
        int next = Array.FindIndex(points, p => p.Angle >= angle);
        if (next <= 0)
            return points[next == 0 ? 0 : ^1].Y;
        var a = points[next - 1];
        var b = points[next];
        return float.Lerp(a.Y, b.Y, (angle - a.Angle) / (b.Angle - a.Angle));
    }
}
