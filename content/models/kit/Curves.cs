/*
 * Turns paths and 2D outlines into triangles of a MeshKit. Tubes, tori and studs are computed as
 * rings of points that Loft joins, while flat solids start from a list of corners in XY. The
 * outline helpers return plain arrays without touching a kit, so their results can be scaled and
 * then passed to a plate or to Layers.PaintOutline. The class has no state of its own: shapes are
 * placed by the kit's current transformation, which is changed only inside using scopes and so is
 * restored afterwards.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Curved solids, and flat ones that are cut from an outline.</summary>
public static class Curves
{
    /// <summary>A tube along a path of points, each with its radius: horns, braids, hafts.</summary>
    /// <param name="flatness">Below 1, the tube is flattened. At the start of the path, this is along z.</param>
    public static void Tube(
        this MeshKit m,
        Paint paint,
        int sides,
        (float X, float Y, float Z, float Radius)[] path,
        Paint? endPaint = null,
        float flatness = 1
    )
    {
        Vector3 At(int i)
        {
            // Clamping lets the first and last ring ask for a neighbour beyond the path; they get
            // the end point itself, so their direction is that of the end segment.
            var (x, y, z, _) = path[Math.Clamp(i, 0, path.Length - 1)];
            return new(x, y, z);
        }
        // The starting direction must not be parallel to the path, or the projection below would
        // leave a zero vector. Y replaces z when the first segment is within about 26 degrees of
        // the z axis.
        var front = Abs(Vector3.Normalize(At(1) - At(0)).Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ;
        var rings = new Vector3[path.Length][];
        for (int i = 0; i < path.Length; i++)
        {
            var along = Vector3.Normalize(At(i + 1) - At(i - 1));
            // Carries the previous ring's direction over, minus its part along the path, so that
            // the cross-section turns with the path without twisting between rings. The rings must
            // therefore be computed in order.
            front = Vector3.Normalize(front - along * Vector3.Dot(front, along));
            var side = Vector3.Cross(along, front);
            rings[i] =
            [
                .. Solids
                    .Circle(m.ReduceByDetail(sides, Math.Min(sides, 4)), path[i].Radius, 0)
                    .Select(p => At(i) + side * p.X + front * p.Z * flatness),
            ];
        }
        m.Loft(rings, paint, endPaint);
    }

    /// <summary>A torus that faces +z.</summary>
    public static void Torus(
        this MeshKit m,
        float x,
        float y,
        float z,
        float radius,
        float thickness,
        Paint paint,
        int sides = 10,
        int tubeSides = 4
    )
    {
        sides = m.ReduceByDetail(sides, 6);
        // The last ring repeats the first at a full turn, so 10 sides give 11 rings. This closes
        // the loop, which is why no caps are needed.
        m.Loft(
            [
                .. Enumerable
                    .Range(0, sides + 1)
                    .Select(i =>
                        Solids
                            .Circle(tubeSides, thickness, 0)
                            .Select(p => new Vector3(
                                x + (radius + p.X) * Cos(i * Tau / sides),
                                y + (radius + p.X) * Sin(i * Tau / sides),
                                z + p.Z
                            ))
                            .ToArray()
                    ),
            ],
            paint,
            caps: false
        );
    }

    public static void Ball(this MeshKit m, float x, float y, float z, float size, Paint paint, int sides = 6) =>
        m.Ellipsoid(x, y, z, size, size, size, paint.Shade(0.92f), 2, sides, sides / 2 + 1, paint.Shade(1.08f));

    /// <summary>A cut gem or a stud that faces +z.</summary>
    public static void Stud(this MeshKit m, float x, float y, float z, float size, Paint paint, int sides = 4)
    {
        using var _ = m.Transform(x, y, z, pitch: 90);
        // Up to 4 sides, the upper ring has radius 0 and forms a point. With more, it is a flat
        // top of half the base radius: size 12 gives radii 6 and 3 and a height of 4.
        m.Loft(
            [Solids.Circle(sides, size / 2, 0), Solids.Circle(sides, sides > 4 ? size / 4 : 0, size / 3)],
            paint,
            paint.Shade(1.25f),
            caps: sides > 4
        );
    }

    /// <summary>A flat solid in XY whose faces rise to a point, like a badge.</summary>
    public static void Badge(
        this MeshKit m,
        float x,
        float y,
        float z,
        Paint paint,
        (float X, float Y)[] outline,
        float ridge = 2
    )
    {
        using var _ = m.Transform(x, y, z);
        m.Plate([.. outline.Select(p => new Vector2(p.X, p.Y))], 0, paint, ridge);
    }

    /// <summary>A flat solid in XY with bevelled edges: blades, wings, leaves. The outline may be concave.</summary>
    public static void BevelledPlate(
        this MeshKit m,
        Paint paint,
        float thickness,
        float bevel,
        (float X, float Y)[] outline,
        Paint? edge = null
    )
    {
        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
        var outer = outline.Select(p => new Vector2(p.X, p.Y)).ToList();
        int count = outer.Count;
        // The sum is twice the signed area, negative for a clockwise outline. The inset and the
        // ear test below both rely on counter-clockwise order.
        if (outer.Select((p, i) => Cross(p, outer[(i + 1) % count])).Sum() < 0)
            outer.Reverse();
        var inner = outer
            .Select(
                (p, i) =>
                {
                    // Neighbouring points must differ, including the last and the first, because
                    // normalizing a zero vector gives NaN.
                    Vector2 before = Vector2.Normalize(p - outer[(i + count - 1) % count]);
                    Vector2 after = Vector2.Normalize(outer[(i + 1) % count] - p);
                    // Moves the corner along the sum of both edges' inward normals, scaled to lie
                    // bevel away from each edge. At a right angle the dot product is 0 and the
                    // corner moves 1.41 times bevel. The minimum of 0.35 keeps very sharp corners
                    // from shooting far inwards.
                    return p
                        + new Vector2(-before.Y - after.Y, before.X + after.X)
                            * bevel
                            / Max(0.35f, 1 + Vector2.Dot(before, after));
                }
            )
            .ToList();

        foreach (int side in new[] { 1, -1 })
        {
            // The second pass mirrors the half in z. Triangle swaps two corners when the
            // transformation mirrors, so the back still faces outwards.
            using var _ = m.Stretch(1, 1, side);
            Vector3 Raised(Vector2 p) => new(p, thickness / 2);
            for (int i = 0, j = count - 1; i < count; j = i++)
                m.Quad(
                    new(outer[j], 0),
                    new(outer[i], 0),
                    Raised(inner[i]),
                    Raised(inner[j]),
                    edge ?? paint.Shade(1.2f)
                );
            // Divides the face into triangles by ear clipping: cuts off corners whose triangle contains no other
            // corner.
            for (var rest = inner.ToList(); rest.Count > 2; )
            {
                (Vector2 A, Vector2 B, Vector2 C) Corner(int i) =>
                    (rest[(i + rest.Count - 1) % rest.Count], rest[i], rest[(i + 1) % rest.Count]);
                // An ear must be a left turn. The strict comparisons keep the triangle's own
                // corners from counting as inside it. If no ear is found, the result is 0, so a
                // corner is still removed and the loop ends; 5 corners always give 3 triangles.
                int ear = Enumerable
                    .Range(0, rest.Count)
                    .FirstOrDefault(i =>
                        Corner(i) is var (a, b, c)
                        && Cross(b - a, c - b) > 0
                        && !rest.Exists(p =>
                            Cross(b - a, p - a) > 0 && Cross(c - b, p - b) > 0 && Cross(a - c, p - c) > 0
                        )
                    );
                m.Triangle(Raised(Corner(ear).A), Raised(Corner(ear).B), Raised(Corner(ear).C), paint);
                rest.RemoveAt(ear);
            }
        }
    }

    /// <summary>
    /// Starts at the top and runs counter-clockwise, because x is negated: 4 sides of a 2 by 2 oval
    /// give (0, 1), (-1, 0), (0, -1), (1, 0).
    /// </summary>
    public static (float X, float Y)[] Oval(float width, float height, int sides = 8, float x = 0, float y = 0) =>
        [
            .. Enumerable
                .Range(0, sides)
                .Select(i => (x - width / 2 * Sin(i * Tau / sides), y + height / 2 * Cos(i * Tau / sides))),
        ];

    /// <summary>
    /// Scales the corners of a unit circle alternately, starting with an outer tip at the top; 5
    /// points give 10 corners.
    /// </summary>
    public static (float X, float Y)[] Star(int points, float outerRadius, float innerRadius) =>
        [
            .. Oval(2, 2, points * 2)
                .Select(
                    (p, i) =>
                        i % 2 == 0 ? (p.X * outerRadius, p.Y * outerRadius) : (p.X * innerRadius, p.Y * innerRadius)
                ),
        ];

    /// <summary>Creates a symmetrical outline from its right half, which runs from bottom to top.</summary>
    public static (float X, float Y)[] MirrorOutline(params (float X, float Y)[] rightHalf) =>
        [.. rightHalf, .. rightHalf.Where(p => p.X != 0).Reverse().Select(p => (-p.X, p.Y))];

    /// <summary>
    /// Scales about (0, 0), so an outline that is off-centre also moves.
    /// </summary>
    public static (float X, float Y)[] ScaleOutline((float X, float Y)[] outline, float scale) =>
        [.. outline.Select(p => (p.X * scale, p.Y * scale))];

    /// <summary>Draws something twice, the second time mirrored in x.</summary>
    public static void Mirror(this MeshKit m, Action draw)
    {
        draw();
        using (m.Stretch(-1, 1, 1))
            draw();
    }

    /// <summary>Draws something several times, evenly rotated around y.</summary>
    public static void RepeatAround(this MeshKit m, int count, Action<int> draw)
    {
        // Each scope ends before the next begins, so the angles do not add up: a count of 4 gives
        // 0, 90, 180 and 270 degrees.
        for (int i = 0; i < count; i++)
            using (m.Transform(0, 0, 0, i * 360f / count))
                draw(i);
    }
}
