namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>A light that never moves, so that it can be baked.</summary>
/// <param name="Colour">The colour in linear light. Values above 1 are allowed.</param>
public readonly record struct StaticLight(Vector3 Position, float Range, Vector3 Colour);

/// <summary>Calculates light and shadow at build time, so that they cost nothing at run time.</summary>
public static class Baking
{
    const int StepsPerRay = 6;

    /// <summary>
    /// Bakes ambient occlusion: darkens corners that other triangles hide from their surroundings. Short rays are
    /// traced through a coarse grid of all triangles. Nothing else improves the look of models as much.
    /// </summary>
    /// <param name="cellSize">The size of a grid cell. Rays are about eight times as long.</param>
    public static void BakeOcclusion(this MeshKit m, float cellSize = 0.2f, float strength = 0.75f)
    {
        if (m.Corners.Length == 0)
            return;
        Vector3 min = m.Corners[0].Position;
        Vector3 max = min;
        foreach (ref var corner in m.Corners)
        {
            min = Vector3.Min(min, corner.Position);
            max = Vector3.Max(max, corner.Position);
        }
        min -= new Vector3(cellSize * 2);
        var size = (max - min) / cellSize;
        int nx = (int)size.X + 4;
        int ny = (int)size.Y + 4;
        int nz = (int)size.Z + 4;
        var solid = new bool[nx * ny * nz];
        int Index(Vector3 p)
        {
            var q = (p - min) / cellSize;
            int x = (int)q.X;
            int y = (int)q.Y;
            int z = (int)q.Z;
            return x < 0 || y < 0 || z < 0 || x >= nx || y >= ny || z >= nz ? -1 : (y * nz + z) * nx + x;
        }
        for (int t = 0; t < m.Corners.Length; t += 3)
        {
            Vector3 a = m.Corners[t].Position;
            Vector3 side = m.Corners[t + 1].Position - a;
            Vector3 other = m.Corners[t + 2].Position - a;
            int n = 1 + (int)(Max(side.Length(), other.Length()) / cellSize * 1.5f);
            for (int i = 0; i <= n; i++)
            for (int j = 0; j <= n - i; j++)
            {
                var onFace = a + side * (i / (float)n) + other * (j / (float)n);
                int at = Index(onFace - m.Corners[t].Normal * cellSize * 0.3f);
                if (at >= 0)
                    solid[at] = true;
            }
        }
        var rays = new Vector3[18];
        for (int i = 0; i < rays.Length; i++)
        { // spread evenly over the sphere
            float y = 1 - 2 * (i + 0.5f) / rays.Length;
            float a = i * 2.399963f;
            float radius = Sqrt(1 - y * y);
            rays[i] = new(radius * Cos(a), y, radius * Sin(a));
        }
        Parallel.For(
            0,
            m.Corners.Length,
            i =>
            {
                ref var corner = ref m.Corners[i];
                if (corner.Paint.Matte < 200 || corner.Motion < 0 || corner.HaloSize > 0)
                    return;
                var start = corner.Position + corner.Normal * cellSize * 1.6f;
                float open = 0;
                float all = 0;
                foreach (var ray in rays)
                {
                    float weight = Vector3.Dot(ray, corner.Normal);
                    if (weight < 0.1f)
                        continue;
                    float seen = 1;
                    for (int s = 1; s <= StepsPerRay && seen == 1; s++)
                        if (Index(start + ray * (cellSize * s * 1.3f)) is >= 0 and var at && solid[at])
                            seen = s / (StepsPerRay + 2f);
                    all += weight;
                    open += weight * seen;
                }
                corner.Paint = corner.Paint.Shade(1 - strength * (1 - open / Max(all, 0.01f)));
            }
        );
    }

    public static void BakeLights(this MeshKit m, IEnumerable<StaticLight> lights)
    {
        foreach (var lamp in lights)
        foreach (ref var corner in m.Corners)
        {
            if (corner.HaloSize > 0)
                continue;
            var way = lamp.Position - corner.Position;
            float distance = way.Length();
            if (distance >= lamp.Range)
                continue;
            float near = 1 - distance / lamp.Range;
            corner.BakedLight +=
                lamp.Colour * near * near * (0.12f + 0.88f * Max(0, Vector3.Dot(corner.Normal, way / distance)));
        }
    }
}
