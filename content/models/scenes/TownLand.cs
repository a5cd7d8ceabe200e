namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>The ground of the town: hills, paths, paving and the river.</summary>
public static class TownLand
{
    readonly record struct Lane(Vector2 From, Vector2 To, float HalfWidth);

    static readonly Lane[] Lanes =
    [
        new(new(0, -4.4f), new(0, 16), 1.35f), new(new(0, -1.2f), new(0, -1), 3.3f), new(new(-7, 1.6f), new(0, -0.2f), 0.95f),
        new(new(7.4f, -1.1f), new(0, -0.6f), 1.0f), new(new(10.3f, 4.6f), new(0.5f, 2.2f), 0.85f), new(new(-10.2f, -5.4f), new(-2.5f, -3.2f), 0.8f),
        new(new(-11, 6.6f), new(0, 4.2f), 0.8f), new(new(6.3f, 7.4f), new(0, 6.2f), 0.7f),
    ];

    const float Cell = 0.85f;
    const int Columns = 88, Rows = 56;

    /// <summary>What the land covers, in x and z: more than the widest window sees from any point of the camera.</summary>
    public static readonly Rect Area = Rect.Between(GridPoint(0, 0), GridPoint(Columns, Rows));

    /// <summary>Where the middle of the river flows at a given x.</summary>
    public static float River(float x) => 11.0f + 1.1f * Sin(x * 0.24f + 0.5f);

    /// <summary>Distance to the nearest path, negative on it.</summary>
    public static float PathDistance(Vector2 p)
    {
        float best = float.MaxValue;
        foreach (var lane in Lanes)
        {
            var along = lane.To - lane.From;
            float t = Math.Clamp(Vector2.Dot(p - lane.From, along) / along.LengthSquared(), 0, 1);
            best = Min(best, (p - lane.From - along * t).Length() - lane.HalfWidth);
        }
        return best;
    }

    /// <summary>How far out of the town a place lies: about 1 at its wall.</summary>
    public static float Outskirts(float x, float z) => Sqrt(x * x / 330 + (z + 1) * (z + 1) / 250);

    public static float Height(float x, float z)
    {
        float y = -Math.Clamp(1.9f - Abs(z - River(x)), 0, 1), hill = (Outskirts(x, z) - 1.06f) * 6;
        if (z < 8 && hill > 0)
            y += Min(hill, 3.2f) * (0.7f + 0.3f * Sin(x * 0.5f) * Cos(z * 0.43f));
        return y + 0.05f * Sin(x * 1.3f) * Cos(z * 1.1f);
    }

    public static void Draw(MeshKit m)
    {
        m.Jitter = 0;
        Ground(m);
        Paving(m);
        Water(m);
        m.Jitter = 0.05f;
    }

    static void Ground(MeshKit m)
    {
        static float Noise(float seed) => seed - Floor(seed) - 0.5f;
        Vector3 Point(int i, int j)
        { // moved a little off the grid, so that facets differ
            float x = GridPoint(i, j).X + Noise(Sin(i * 12.9f + j * 78.2f) * 43758.5f) * 0.35f;
            float z = GridPoint(i, j).Y + Noise(Sin(i * 39.3f + j * 11.1f) * 24634.6f) * 0.35f;
            return new(x, Height(x, z), z);
        }
        for (int i = 0; i < Columns; i++)
            for (int j = 0; j < Rows; j++)
            {
                Vector3 a = Point(i, j), b = Point(i + 1, j), c = Point(i + 1, j + 1), d = Point(i, j + 1);
                float light = m.Random(0.97f, 1.03f);
                m.Triangle(a, d, c, Turf(a).Shade(light), Turf(d).Shade(light), Turf(c).Shade(light));
                light = m.Random(0.97f, 1.03f);
                m.Triangle(a, c, b, Turf(a).Shade(light), Turf(c).Shade(light), Turf(b).Shade(light));
            }
    }

    static Vector2 GridPoint(int column, int row) => new Vector2(Spread(column - Columns / 2, 26), Spread(row - 31, 20) - 3) * Cell;

    /// <summary>Beyond so many cells from the middle they grow, so that the land reaches far at little cost.</summary>
    static float Spread(int cell, int even) => cell + Math.Sign(cell) * 0.14f * Pow(Math.Max(Math.Abs(cell) - even, 0), 2);

    static Paint Turf(Vector3 p)
    {
        if (p.Y < -0.12f)
            return Paint.Path.Mix(Paint.Earth, Math.Clamp(-p.Y, 0, 1));
        float patch = 0.5f + 0.5f * Sin(p.X * 0.55f + Sin(p.Z * 0.4f) * 2) * Cos(p.Z * 0.5f);
        return Paint.Grass.Mix(patch > 0.5f ? Paint.GrassSun : Paint.GrassDark, Abs(patch - 0.5f) * 0.9f)
            .Mix(Paint.Path, Math.Clamp(0.5f - PathDistance(new(p.X, p.Z)) * 1.6f, 0, 1));
    }

    /// <summary>Flat stones on the paths: only their tops, a little above the ground.</summary>
    static void Paving(MeshKit m)
    {
        for (float x = -12; x < 12; x += 0.62f)
            for (float z = -6; z < 15; z += 0.56f)
            {
                float px = x + m.Random(-0.14f, 0.14f), pz = z + m.Random(-0.12f, 0.12f);
                if (PathDistance(new(px, pz)) > -0.22f || Height(px, pz) < -0.1f)
                    continue;
                var stone = Solids.Circle(5, m.Random(0.2f, 0.31f), 0, m.Random(0, 1));
                var paint = Paint.Cobble.Mix(Paint.Plaster, m.Random(0, 0.45f));
                using (m.At(px, Height(px, pz) + 0.05f, pz))
                    for (int i = 1; i < 4; i++)
                        m.Triangle(stone[0], stone[i], stone[i + 1], paint);
            }
    }

    /// <summary>Strips across the river; foam at the banks, while the light on the waves comes from the shader.</summary>
    static void Water(MeshKit m)
    {
        const float step = 0.9f, width = 0.58f;
        const int half = 3;
        m.Motion = -1;
        for (float x = Area.Left; x < Area.Right; x += step)
            for (int s = -half; s < half; s++)
            {
                static Vector3 Point(float x, int strip) => new(x, -0.34f, River(x) + strip * width);
                static Paint Tone(int strip) => Math.Abs(strip) == half ? Paint.Foam : Paint.Water.Shade(0.85f + 0.1f * Math.Abs(strip));
                Vector3 a = Point(x, s), b = Point(x + step, s), c = Point(x + step, s + 1), d = Point(x, s + 1);
                m.Triangle(a, d, c, Tone(s), Tone(s + 1), Tone(s + 1));
                m.Triangle(a, c, b, Tone(s), Tone(s + 1), Tone(s));
            }
        m.Motion = 0;
    }
}
