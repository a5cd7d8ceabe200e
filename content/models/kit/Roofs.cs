/*
 * Adds roof geometry to a MeshKit, relative to a given point whose height is the foot of the roof.
 * Gable samples one slope curve row by row, hands each pair of neighbouring points to Shingles,
 * and reuses the curve for the barge boards and end walls, so that a change of the curve moves
 * them together. Spire instead stacks overlapping lofts from Solids. Nothing is returned, and the
 * brightness of shingles and layers varies with the kit's random numbers.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Roofs of stepped shingle rows with a concave slope, which gives the fairy-tale outline.</summary>
public static class Roofs
{
    /// <summary>A gable roof along X for a house of this width and depth. The eaves hang over.</summary>
    public static void Gable(
        this MeshKit m,
        float x,
        float y,
        float z,
        float width,
        float depth,
        float height,
        Paint paint,
        float overhang = 0.25f,
        int rows = 6,
        Paint? gableWall = null
    )
    {
        using var _ = m.Transform(x, y, z);
        // The slope ends below the foot of the roof: with height 2 and overhang 0.25, the eaves
        // are at -0.0875.
        float half = depth / 2 + overhang;
        float length = width + 2 * overhang;
        // The horizontal distance and the height on the slope, from the ridge (0) to the eaves (1).
        Vector2 Slope(float t) => new(half * t, height * Pow(1 - t, 1.25f) - overhang * 0.35f * t);
        // Shingles builds a slope towards +z only, so the second pass turns it round for the back.
        // Row 0 lies at the ridge and is the brightest.
        foreach (float yaw in new[] { 0f, 180f })
            using (m.Transform(0, 0, 0, yaw))
                for (int r = 0; r < rows; r++)
                    Shingles(
                        m,
                        Slope(r / (float)rows),
                        Slope((r + 1f) / rows),
                        length,
                        paint,
                        1.06f - 0.12f * r / rows
                    );
        m.Box(0, height - 0.05f, 0, length + 0.08f, 0.13f, 0.2f, paint.Shade(0.75f));
        var wall = gableWall ?? Paint.Plaster;
        foreach (int side in new[] { -1, 1 })
        foreach (int face in new[] { -1, 1 })
            for (int r = 0; r < rows; r++)
            {
                // wall and barge boards follow the same curve
                Vector2 a = Slope(r / (float)rows);
                Vector2 b = Slope((r + 1f) / rows);
                float board = side * (length / 2 + 0.01f);
                float wallX = side * width / 2;
                m.Rod(
                    new(board, a.Y + 0.02f, face * a.X),
                    new(board, b.Y + 0.02f, face * b.X),
                    0.06f,
                    0.06f,
                    paint.Shade(0.62f),
                    4
                );
                // The wall stops at the house's depth and at height 0, while the slope goes on
                // into the overhang. With depth 4, overhang 0.25 and six rows, the last row spans
                // 1.875 to 2.25, but its wall ends at 2.
                float nearZ = face * Min(a.X, depth / 2);
                float farZ = face * Min(b.X, depth / 2);
                Vector3 top = new(wallX, a.Y, nearZ);
                Vector3 low = new(wallX, Max(b.Y, 0), farZ);
                Vector3 foot = new(wallX, 0, farZ);
                Vector3 inner = new(wallX, 0, nearZ);
                if (side * face > 0)
                    m.Quad(inner, foot, low, top, wall);
                else
                    m.Quad(top, low, foot, inner, wall);
            }
    }

    static void Shingles(MeshKit m, Vector2 upper, Vector2 lower, float length, Paint paint, float brightness)
    {
        const float lift = 0.07f;
        // Rounding down makes shingles at least 0.46 wide, unless the minimum of two applies: a
        // length of 4.5 gives nine, each 0.5 wide.
        int count = Math.Max(2, (int)(length / 0.46f));
        for (int i = 0; i < count; i++)
        {
            float left = -length / 2 + length * i / count;
            float right = left + length / count;
            var shingle = paint.Shade(m.GetRandom(0.9f, 1.1f) * brightness);
            Vector3 Lip(float x, float above) => new(x, lower.Y + above, lower.X + 0.03f);
            m.Quad(
                new(left, upper.Y, upper.X),
                Lip(left, lift),
                Lip(right, lift),
                new(right, upper.Y, upper.X),
                shingle
            );
            // The front edge reaches 0.03 below the point where the next row starts, so the rows
            // overlap.
            m.Quad(Lip(left, lift), Lip(left, -0.03f), Lip(right, -0.03f), Lip(right, lift), shingle.Shade(0.72f));
        }
    }

    /// <summary>Pointed roof for towers (many sides) and square houses (4 sides).</summary>
    public static void Spire(
        this MeshKit m,
        float x,
        float y,
        float z,
        int sides,
        float radius,
        float height,
        Paint paint,
        int rows = 5,
        float flare = 1.45f
    )
    {
        using var _ = m.Transform(x, y, z);
        // The radius is measured to the corners, so a 4-sided roof of radius 2 reaches only about
        // 1.41 to each side. The added 0.02 keeps the tip from shrinking to a point.
        float Radius(float t) => radius * Pow(1 - t, flare) + 0.02f;
        for (int i = 0; i < rows; i++)
        {
            float low = i / (float)rows;
            float high = (i + 1f) / rows;
            m.Loft(
                [
                    Solids.Circle(sides, Radius(low) * 0.9f, height * low - 0.05f, 0.5f),
                    Solids.Circle(sides, Radius(low) + 0.035f, height * low, 0.5f),
                    Solids.Circle(sides, Radius(high), height * high + 0.02f, 0.5f),
                ],
                paint.Shade(m.GetRandom(0.95f, 1.05f) * (0.92f + 0.16f * low)),
                null,
                i == 0
            );
        }
        // Covers the last layer's open top, as only the lowest layer has caps.
        m.Prism(0, height - 0.05f, 0, 5, 0.05f, 0.3f, Paint.Gold, 0.2f);
    }
}
