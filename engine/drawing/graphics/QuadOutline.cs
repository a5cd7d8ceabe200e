namespace Korvo.Engine;

using System.Numerics;
using SkiaSharp;

/// <summary>
/// Creates a path around the quads of a <see cref="MeshGraphic"/>. Quads that form a strip get a common outline.
/// </summary>
static class QuadOutline
{
    public static SKPath Create(ReadOnlySpan<VertexBuffer.Quad> quads)
    {
        using var builder = new SKPathBuilder();
        int first = 0;
        while (first < quads.Length)
        {
            int end = first + 1;
            if (HasOneWinding(quads[first]))
            {
                while (end < quads.Length && ContinuesStrip(quads[end - 1], quads[end]))
                    end++;
                AddStrip(builder, quads[first..end]);
            }
            else
                AddFoldedQuad(builder, quads[first]);
            first = end;
        }
        return builder.Detach();
    }

    /// <summary>Converts a position to Skia's direction, with y pointing down.</summary>
    public static SKPoint ToSkiaPoint(VertexBuffer.Corner corner) => new(corner.Position.X, -corner.Position.Y);

    /// <summary>Positive if the three points are in anticlockwise order.</summary>
    static float GetWinding(VertexBuffer.Corner a, VertexBuffer.Corner b, VertexBuffer.Corner c)
    {
        Vector2 one = b.Position - a.Position;
        Vector2 other = c.Position - a.Position;
        return one.X * other.Y - one.Y * other.X;
    }

    /// <summary>Whether both triangles of the quad have the same winding. If not, the quad is folded.</summary>
    static bool HasOneWinding(in VertexBuffer.Quad q) => GetWinding(q.A, q.B, q.C) * GetWinding(q.A, q.C, q.D) >= 0;

    /// <summary>
    /// Whether a quad continues a strip: it starts where the last one ends, and has the same winding.
    /// </summary>
    static bool ContinuesStrip(in VertexBuffer.Quad last, in VertexBuffer.Quad next) =>
        next.A.Position == last.D.Position
        && next.B.Position == last.C.Position
        && HasOneWinding(next)
        && GetWinding(next.A, next.B, next.C) * GetWinding(last.A, last.B, last.C) > 0;

    /// <summary>
    /// Adds one outline around all quads. Filling each quad separately would take four times as long.
    /// </summary>
    static void AddStrip(SKPathBuilder builder, ReadOnlySpan<VertexBuffer.Quad> quads)
    {
        // B - C - C - C    Each quad starts where the last one ends. The outline goes from the first B along each C to
        // A - D - D - D    the end of the strip, and back along each D to the first A.
        var points = new SKPoint[quads.Length * 2 + 2];
        points[0] = ToSkiaPoint(quads[0].B);
        points[^1] = ToSkiaPoint(quads[0].A);
        for (int i = 0; i < quads.Length; i++)
        {
            points[i + 1] = ToSkiaPoint(quads[i].C);
            points[^(i + 2)] = ToSkiaPoint(quads[i].D);
        }

        // AddOutline reverses the points if the winding is negative. All quads of a strip have the same winding. One
        // triangle of the first quad may have no area, so both count.
        var (a, b, c, d, _) = quads[0];
        float winding = GetWinding(a, b, c) + GetWinding(a, c, d);
        AddOutline(builder, points, winding);
    }

    static void AddFoldedQuad(SKPathBuilder builder, in VertexBuffer.Quad q)
    {
        AddOutline(builder, [ToSkiaPoint(q.A), ToSkiaPoint(q.B), ToSkiaPoint(q.C)], GetWinding(q.A, q.B, q.C));
        AddOutline(builder, [ToSkiaPoint(q.A), ToSkiaPoint(q.C), ToSkiaPoint(q.D)], GetWinding(q.A, q.C, q.D));
    }

    /// <summary>
    /// Gives all outlines the same winding. Otherwise overlapping ones would cut holes into each other.
    /// </summary>
    static void AddOutline(SKPathBuilder builder, SKPoint[] points, float winding)
    {
        if (winding < 0)
            Array.Reverse(points); // All callers pass a new array.
        builder.MoveTo(points[0]);
        foreach (var point in points.AsSpan(1))
            builder.LineTo(point);
        builder.Close();
    }
}
