namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>The basic solids. All except plates are lofts: rings of points, joined from bottom to top.</summary>
public static class Solids
{
    /// <summary>The corners of a flat rectangle that is smaller by the inset on each side.</summary>
    public static Vector3[] Rectangle(float x, float z, float width, float depth, float y, float inset) =>
        [
            .. Circle(4, Sqrt(2), y, 0.5f)
                .Select(p => new Vector3(x + p.X * (width / 2 - inset), y, z + p.Z * (depth / 2 - inset))),
        ];

    public static Vector3[] Circle(int sides, float radius, float y, float rotation = 0)
    {
        var ring = new Vector3[sides];
        for (int i = 0; i < sides; i++)
        {
            float a = -(i + rotation) / sides * 2 * PI;
            ring[i] = new(radius * Cos(a), y, radius * Sin(a));
        }
        return ring;
    }

    static Vector3[] Rectangle(float width, float depth, float cornerCut, float y)
    {
        float x = width / 2;
        float z = depth / 2;
        if (cornerCut <= 0)
            return [new(x, y, z), new(x, y, -z), new(-x, y, -z), new(-x, y, z)];
        return
        [
            new(x, y, z - cornerCut),
            new(x, y, -z + cornerCut),
            new(x - cornerCut, y, -z),
            new(-x + cornerCut, y, -z),
            new(-x, y, -z + cornerCut),
            new(-x, y, z - cornerCut),
            new(-x + cornerCut, y, z),
            new(x - cornerCut, y, z),
        ];
    }

    /// <summary>Joins rings of equal size from bottom to top and closes both ends.</summary>
    public static void Loft(
        this MeshKit m,
        IReadOnlyList<Vector3[]> rings,
        Paint paint,
        Paint? top = null,
        bool caps = true
    )
    {
        Paint low = m.VaryBrightness(paint);
        Paint high = top ?? low;
        Paint At(int ring) => low.Mix(high, ring / (float)(rings.Count - 1));
        for (int r = 0; r + 1 < rings.Count; r++)
        for (int i = 0; i < rings[r].Length; i++)
        {
            int j = (i + 1) % rings[r].Length;
            m.Triangle(rings[r][i], rings[r][j], rings[r + 1][j], At(r), At(r), At(r + 1));
            m.Triangle(rings[r][i], rings[r + 1][j], rings[r + 1][i], At(r), At(r + 1), At(r + 1));
        }
        if (!caps)
            return;
        for (int i = 1; i + 1 < rings[0].Length; i++)
        {
            m.Triangle(rings[0][0], rings[0][i + 1], rings[0][i], low);
            m.Triangle(rings[^1][0], rings[^1][i], rings[^1][i + 1], high);
        }
    }

    /// <summary>A box. Its edges can be bevelled, and <paramref name="taper"/> scales its top.</summary>
    public static void Box(
        this MeshKit m,
        float x,
        float y,
        float z,
        float width,
        float height,
        float depth,
        Paint paint,
        float bevel = 0,
        float taper = 1,
        Paint? top = null
    )
    {
        using var _ = m.Transform(x, y, z);
        if (bevel <= 0.1f * (1 - m.Detail))
        {
            m.Loft([Rectangle(width, depth, 0, 0), Rectangle(width * taper, depth * taper, 0, height)], paint, top);
            return;
        }
        float b = Min(bevel, Min(width, Min(height, depth)) * 0.45f);
        float inset = 2 * b;
        m.Loft(
            [
                Rectangle(width - inset, depth - inset, b * 0.6f, 0),
                Rectangle(width, depth, b, b),
                Rectangle(width * taper, depth * taper, b * taper, height - b),
                Rectangle(width * taper - inset, depth * taper - inset, b * 0.6f * taper, height),
            ],
            paint,
            top
        );
    }

    /// <summary>Regular prism, or a cone when <paramref name="topScale"/> is 0.</summary>
    public static void Prism(
        this MeshKit m,
        float x,
        float y,
        float z,
        int sides,
        float radius,
        float height,
        Paint paint,
        float topScale = 1,
        float rotation = 0.5f
    )
    {
        using var _ = m.Transform(x, y, z);
        m.Loft([Circle(sides, radius, 0, rotation), Circle(sides, radius * topScale, height, rotation)], paint);
    }

    /// <summary>A lathed solid from pairs of radius and height, from bottom to top.</summary>
    public static void Lathe(
        this MeshKit m,
        float x,
        float y,
        float z,
        int sides,
        Paint paint,
        (float Radius, float Y)[] profile,
        Paint? top = null,
        float rotation = 0.5f
    )
    {
        using var _ = m.Transform(x, y, z);
        sides = m.ReduceByDetail(sides, 4);
        m.Loft([.. profile.Select(p => Circle(sides, p.Radius, p.Y, rotation))], paint, top);
    }

    /// <summary>A round rod between two points, also for limbs, beams and horns.</summary>
    public static void Rod(
        this MeshKit m,
        Vector3 start,
        Vector3 end,
        float startRadius,
        float endRadius,
        Paint paint,
        int sides = 6
    )
    {
        sides = m.ReduceByDetail(sides, 4);
        var along = Vector3.Normalize(end - start);
        var side = Vector3.Normalize(Vector3.Cross(Abs(along.Y) > 0.95f ? Vector3.UnitX : Vector3.UnitY, along));
        var front = Vector3.Cross(side, along);
        Vector3[] Ring(Vector3 centre, float radius) =>
            [.. Circle(sides, radius, 0, 0.5f).Select(p => centre + side * p.X + front * p.Z)];
        m.Loft([Ring(start, startRadius), Ring(end, endRadius)], paint);
    }

    /// <summary>
    /// An ellipsoid around its centre: heads, fists, loaves, stones. The higher <paramref name="squareness"/>, the more
    /// it is like a box.
    /// </summary>
    public static void Ellipsoid(
        this MeshKit m,
        float x,
        float y,
        float z,
        float width,
        float height,
        float depth,
        Paint paint,
        float squareness = 2.6f,
        int sides = 12,
        int rows = 6,
        Paint? top = null
    )
    {
        using var _ = m.Transform(x, y, z);
        sides = m.ReduceByDetail(sides, 5);
        rows = m.ReduceByDetail(rows, 3);
        float Bulge(float v) => Sign(v) * Pow(Abs(v), 2 / squareness);
        var rings = new Vector3[rows + 1][];
        for (int r = 0; r <= rows; r++)
        {
            float a = -PI / 2 + PI * r / rows;
            float radius = Max(0.02f, Bulge(Cos(a)));
            rings[r] = new Vector3[sides];
            for (int i = 0; i < sides; i++)
            {
                float t = -(i + 0.5f) / sides * 2 * PI;
                rings[r][i] = new(
                    Bulge(Cos(t)) * radius * width / 2,
                    Bulge(Sin(a)) * height / 2,
                    Bulge(Sin(t)) * radius * depth / 2
                );
            }
        }
        m.Loft(rings, paint, top);
    }

    /// <summary>A flat outline in XY, thick along Z, with faces that rise to the middle: shields, badges.</summary>
    public static void Plate(
        this MeshKit m,
        Vector2[] outline,
        float thickness,
        Paint paint,
        float ridge = 0,
        Paint? edge = null,
        Vector2? middle = null
    )
    {
        Paint face = m.VaryBrightness(paint);
        Paint rim = edge ?? face.Shade(0.8f);
        var centre = middle ?? outline.Aggregate(Vector2.Zero, (sum, p) => sum + p) / outline.Length;
        float area = 0;
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i];
            Vector2 q = outline[(i + 1) % outline.Length];
            area += p.X * q.Y - q.X * p.Y;
        }
        Vector2[] points = area > 0 ? outline : [.. outline.AsEnumerable().Reverse()];
        float front = thickness / 2;
        float peak = front + ridge;
        for (int i = 0; i < points.Length; i++)
        {
            Vector2 p = points[i];
            Vector2 q = points[(i + 1) % points.Length];
            m.Triangle(new(p, front), new(q, front), new(centre, peak), face);
            m.Triangle(new(q, -front), new(p, -front), new(centre, -peak), face);
            m.Quad(new(p, -front), new(q, -front), new(q, front), new(p, front), rim);
        }
    }

    /// <summary>
    /// A lumpy ball, darker below and lighter above, for rocks and snow. Three to five of them make a tree crown, a
    /// bush or a cloud.
    /// </summary>
    public static void LumpyBall(
        this MeshKit m,
        float x,
        float y,
        float z,
        float radius,
        Paint paint,
        float heightScale = 0.85f
    )
    {
        using var _ = m.Transform(x, y, z, m.GetRandom(0, 360));
        int sides = m.ReduceByDetail(7, 5);
        (float Up, float Wide)[] rows = [(-0.9f, 0.5f), (-0.35f, 1.0f), (0.35f, 0.93f), (0.9f, 0.42f)];
        // Each ring is rotated by half a side. Its points are only slightly uneven, because more looks like crumpled
        // paper.
        m.Loft(
            [
                .. rows.Select(
                    (row, i) =>
                        Circle(sides, radius * row.Wide, row.Up * radius * heightScale, -i * 0.5f)
                            .Select(p => p * m.GetRandom(0.94f, 1.06f))
                            .ToArray()
                ),
            ],
            paint.Shade(0.74f),
            paint.Shade(1.14f)
        );
    }
}
