namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// Draws on a <see cref="BodySurface"/>, in centimetres: layers such as clothes, hair and armour, and the details that
/// are painted on them.
/// </summary>
public static class Layers
{
    /// <summary>The distance from the surface below which a layer has no rim, because it looks painted on.</summary>
    const float MinRimThickness = 1.4f;

    /// <summary>Covers the whole surface, a little darker at the bottom.</summary>
    public static void Wrap(this MeshKit m, BodySurface surface, Paint paint) =>
        m.Wrap(surface, paint, 0, surface.Bottom, surface.Top);

    /// <summary>Covers the part of the surface between two edges and two angles, at a distance from it.</summary>
    /// <param name="lining">The colour of the inside; null if the inside is never visible.</param>
    public static void Wrap(
        this MeshKit m,
        BodySurface surface,
        Paint paint,
        float thickness,
        LayerEdge lowerEdge,
        LayerEdge upperEdge,
        float startAngle = -180,
        float endAngle = 180,
        Paint? lining = null
    )
    {
        float step = 360f / (m.ReduceByDetail(surface.Sides / 2, 4) * 2);
        float[] angles =
        [
            .. Enumerable
                .Range(-surface.Sides, 2 * surface.Sides + 1)
                .Select(i => i * step)
                .Concat(lowerEdge.BendAngles.Concat(upperEdge.BendAngles).SelectMany(a => new[] { a, a + 360 }))
                .Where(a => a > startAngle + 1 && a < endAngle - 1)
                .Append(startAngle)
                .Append(endAngle)
                .DistinctBy(a => Round(a))
                .Order(),
        ];
        float lowest = angles.Min(lowerEdge.GetHeight);
        float highest = Min(angles.Max(upperEdge.GetHeight), surface.Top);
        var columns = Array.ConvertAll(
            angles,
            a =>
                surface
                    .Heights.Select(y => (Angle: a, Y: Max(lowerEdge.GetHeight(a), Min(y, upperEdge.GetHeight(a)))))
                    .ToArray()
        );
        paint = m.VaryBrightness(paint);

        for (int c = 0; c + 1 < columns.Length; c++)
        {
            var left = columns[c];
            var right = columns[c + 1];
            for (int r = 0; r + 1 < left.Length; r++)
            {
                Face(left[r], right[r], right[r + 1]);
                Face(left[r], right[r + 1], left[r + 1]);
                if (endAngle - startAngle >= 360)
                    continue;
                if (c == 0)
                    Rim(left[r + 1], left[r]);
                if (c == columns.Length - 2)
                    Rim(right[r], right[r + 1]);
            }
            Rim(left[0], right[0]);
            Rim(right[^1], left[^1]);
        }

        Vector3 At((float Angle, float Y) p, float above) => surface.GetPoint(p.Angle, p.Y, above);
        Paint Shaded(float y) =>
            paint.Shade(float.Lerp(0.93f, 1.04f, Math.Clamp((y - lowest) / (highest - lowest), 0, 1)));

        void Face((float, float Y) a, (float, float Y) b, (float, float Y) c)
        {
            m.Triangle(At(a, thickness), At(b, thickness), At(c, thickness), Shaded(a.Y), Shaded(b.Y), Shaded(c.Y));
            if (lining is { } inner)
                m.Triangle(At(a, 0), At(c, 0), At(b, 0), inner);
        }

        void Rim((float, float) a, (float, float) b)
        {
            if (thickness >= MinRimThickness)
                m.Quad(At(a, 0), At(b, 0), At(b, thickness), At(a, thickness), paint.Shade(0.82f));
        }
    }

    /// <summary>Moves the origin to a point on the surface, with +z outwards: for buttons and badges.</summary>
    public static MeshKit.Scope PlaceOn(
        this MeshKit m,
        BodySurface surface,
        float angle,
        float y,
        float lift,
        float roll = 0
    )
    {
        var at = surface.GetPoint(angle, y, lift);
        var normal = surface.GetNormal(angle, y);
        return m.Transform(
            at.X,
            at.Y,
            at.Z,
            float.RadiansToDegrees(Atan2(normal.X, normal.Z)),
            1,
            -float.RadiansToDegrees(Asin(normal.Y)),
            roll
        );
    }

    /// <summary>Paints a shape around a point on the surface. Its outline runs counter-clockwise.</summary>
    public static void PaintOutline(
        this MeshKit m,
        BodySurface surface,
        float angle,
        float y,
        float lift,
        Paint paint,
        (float X, float Y)[] outline
    )
    {
        Vector3 At((float X, float Y) p) => surface.GetPoint(angle + surface.ToDegrees(p.X, y), y + p.Y, lift);
        var middle = At((outline.Average(p => p.X), outline.Average(p => p.Y)));
        for (int i = 0; i < outline.Length; i++)
            m.Triangle(At(outline[i]), At(outline[(i + 1) % outline.Length]), middle, paint);
    }

    /// <summary>Paints a line. Its points are relative to a point on the surface.</summary>
    public static void PaintStroke(
        this MeshKit m,
        BodySurface surface,
        float angle,
        float y,
        float lift,
        Paint paint,
        params (float X, float Y, float Width)[] line
    )
    {
        Vector3 Side(int i, float side)
        {
            var before = line[Math.Max(i - 1, 0)];
            var after = line[Math.Min(i + 1, line.Length - 1)];
            var aside = Vector2.Normalize(new(before.Y - after.Y, after.X - before.X)) * side * line[i].Width / 2;
            return surface.GetPoint(angle + surface.ToDegrees(line[i].X + aside.X, y), y + line[i].Y + aside.Y, lift);
        }
        for (int i = 0; i + 1 < line.Length; i++)
            m.Quad(Side(i, -1), Side(i + 1, -1), Side(i + 1, 1), Side(i, 1), paint);
    }

    /// <summary>A ridge that follows the surface and ends in a point: a lock of hair, a tuft of fur, a leaf.</summary>
    /// <param name="tipDistance">How far the tip stands off the surface.</param>
    public static void Tuft(
        this MeshKit m,
        BodySurface surface,
        Paint paint,
        (float Angle, float Y) root,
        (float Angle, float Y) tip,
        float width,
        float lift = 3,
        float tipDistance = 0
    )
    {
        (float Along, float Wide)[] swell = [(0, 0.55f), (0.3f, 1), (0.65f, 0.85f), (1, 0)];
        Vector3 Spine(float t) =>
            surface.GetPoint(
                float.Lerp(root.Angle, tip.Angle, t),
                float.Lerp(root.Y, tip.Y, t),
                lift + tipDistance * t * t
            );
        m.Loft(
            [
                .. swell.Select(ring =>
                {
                    var up = surface.GetNormal(
                        float.Lerp(root.Angle, tip.Angle, ring.Along),
                        float.Lerp(root.Y, tip.Y, ring.Along)
                    );
                    var side =
                        Vector3.Normalize(Vector3.Cross(Spine(ring.Along + 0.1f) - Spine(ring.Along - 0.1f), up))
                        * ring.Wide
                        * width
                        / 2;
                    var at = Spine(ring.Along);
                    return new[]
                    {
                        at + side - up,
                        at - side - up,
                        at + up * (ring.Along == 0 ? 0 : ring.Wide * width * 0.28f),
                    };
                }),
            ],
            paint.Shade(1.1f),
            paint.Shade(0.97f),
            caps: false
        );
    }
}
