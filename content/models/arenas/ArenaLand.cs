namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>
/// The landscape around the boards of a battle. +z points towards the camera, and the board of each round lies further
/// along +x.
/// </summary>
public abstract class ArenaLand
{
    protected const float RoundDistance = 26;
    protected const float GroundHeight = -0.16f;

    static readonly Vector3 TowardsCamera = new(0, 17, -20);

    readonly Random _random = new(3);
    readonly List<(Vector3 Middle, Vector3 Reach)> _pools = [];

    protected ArenaLand() => House = new(m);

    protected MeshKit m { get; } = new();
    protected HouseKit House { get; }
    protected virtual int Rounds => 3;

    public Model CreateModel(string name)
    {
        using (m.Transform(0, GroundHeight, 0, 180))
        {
            // Each round is a separate part, so that parts out of sight are not drawn. The first and the last part have
            // no board and are only visible in wide windows.
            for (int round = -1; round <= Rounds; round++)
                using (m.NewPart($"Round {round + 1}", round * RoundDistance, 0))
                {
                    int look = Math.Clamp(round, 0, Rounds - 1);
                    DrawGround(round);
                    if (round == look)
                    {
                        using (m.Transform(0, -GroundHeight, 0))
                            BoardModels.DrawBoard(m, Flagstone);
                        DrawLandmarks(round);
                    }
                    ScatterObjects(round, 46, z => z < -11.5f, () => DrawLargeObject(look));
                    ScatterObjects(round, 200, z => z > -14, () => DrawSmallObject(look));
                }
        }
        m.BakeOcclusion(0.3f, 0.7f);
        m.BakeLights(House.Lights);
        return m.ToSceneryModel(name, TowardsCamera);
    }

    protected abstract Paint GetGroundPaint(float x, float z);
    protected abstract Paint Road { get; }

    /// <summary>The colour of the board. It fits the landscape and is darker than the units on it.</summary>
    protected abstract Paint Flagstone { get; }

    /// <summary>Draws the landmarks of a round around the centre of its board.</summary>
    protected abstract void DrawLandmarks(int round);

    /// <summary>Draws a large object for the background at the origin.</summary>
    protected abstract void DrawLargeObject(int round);

    /// <summary>Draws a small object at the origin. It must not hide any unit.</summary>
    protected abstract void DrawSmallObject(int round);

    /// <summary>Returns noise from 0 to 1 that varies smoothly over the ground.</summary>
    protected static float GetNoise(float x, float z) =>
        0.5f + 0.5f * Sin(x * 0.47f + Sin(z * 0.4f) * 2) * Cos(z * 0.53f + Sin(x * 0.21f));

    protected bool RollChance(float probability) => _random.NextSingle() < probability;

    /// <summary>Draws a pool of water or lava with a shore.</summary>
    protected void Pool(float x, float z, float width, float depth, Paint liquid, Paint shore)
    {
        var rim = Solids
            .Circle(14, 1, 0)
            .Select(p => new Vector3(p.X * width / 2, 0, p.Z * depth / 2) * m.GetRandom(0.88f, 1.08f))
            .ToArray();
        _pools.Add((m.ToModelSpace(new(x, 0, z)), new(width / 2 + 0.3f, 1, depth / 2 + 0.3f)));
        using var _ = m.Transform(x, 0.03f, z);
        foreach (var (a, b) in rim.Zip(rim.Skip(1).Append(rim[0])))
        {
            m.Quad(a, a + Vector3.Normalize(a) * 0.35f, b + Vector3.Normalize(b) * 0.35f, b, shore);
            m.Motion = liquid.Matte < 200 ? 0 : -0.2f;
            m.Triangle(default, a, b, liquid.Shade(0.85f), liquid.Shade(1.15f), liquid.Shade(1.15f));
            m.Motion = 0;
        }
    }

    protected void Brazier(float x, float z, Paint light)
    {
        m.Lathe(x, 0, z, 8, Paint.Iron, [(0.32f, 0), (0.14f, 0.3f), (0.14f, 0.8f), (0.45f, 1.1f)]);
        for (int i = 0; i < 4; i++)
            m.Prism(
                x + 0.17f * Cos(i * 1.6f),
                1.05f,
                z + 0.17f * Sin(i * 1.6f),
                5,
                0.19f,
                0.5f + 0.25f * (i & 1),
                light.Glow(0.9f),
                0
            );
        House.AddLight(x, 1.5f, z, 2.2f, light);
    }

    void DrawGround(int round)
    {
        const int columns = 18;
        const float cell = RoundDistance / columns;
        Vector3 Point(int i, int j)
        {
            int along = round * columns + i;
            return new(
                i * cell + 0.35f * Sin(along * 3.1f + j * 5.7f),
                0,
                j * cell + 0.35f * Sin(along * 7.3f + j * 2.1f)
            );
        }
        Paint Tone(Vector3 p) =>
            GetGroundPaint(p.X + round * RoundDistance, p.Z)
                .Mix(Road, Math.Clamp(2.2f - Abs(p.Z - Sin(p.X * Tau / RoundDistance)) * 0.8f, 0, 1));
        void Facet(Vector3 a, Vector3 b, Vector3 c)
        {
            float light = m.GetRandom(0.97f, 1.03f);
            m.Triangle(a, b, c, Tone(a).Shade(light), Tone(b).Shade(light), Tone(c).Shade(light));
        }
        // The ground reaches far towards the camera, which moves back for a long row of winners.
        for (int i = -columns / 2; i < columns / 2; i++)
        for (int j = -19; j < 20; j++)
        {
            Facet(Point(i, j), Point(i, j + 1), Point(i + 1, j + 1));
            Facet(Point(i, j), Point(i + 1, j + 1), Point(i + 1, j));
        }
    }

    void ScatterObjects(int round, int tries, Func<float, bool> isAllowedZ, Action draw)
    {
        bool hasField = round >= 0 && round < Rounds;
        for (int i = 0; i < tries; i++)
        {
            float x = (_random.NextSingle() - 0.5f) * RoundDistance;
            float z = _random.NextSingle() * 33 - 21;
            float yaw = _random.Next(360);
            bool isWet = _pools.Exists(pool =>
                ((m.ToModelSpace(new(x, 0, z)) - pool.Middle) / pool.Reach).Length() < 1
            );
            // The winners cheer in front of the board, so this area stays free.
            bool isOnField = hasField && Abs(x) < 9.8f && z is > -6.9f and < 9.5f;
            if (!isAllowedZ(z) || isWet || Abs(z) < 3.5f || isOnField)
                continue;
            using (m.Transform(x, 0, z, yaw))
                draw();
        }
    }
}
