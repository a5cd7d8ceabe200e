/*
 * Builds the arena scenery as one mesh, and the small marker models that lie on its cells.
 * CreateModel passes a single MeshKit through Board, Turf, Ruins and Forest, which append their
 * shapes to it, and bakes occlusion and lamp light at the end. The playing surface lies at y = 0
 * with its centre at the origin, and the ruins stand on its -z side. The markers have a MeshKit of
 * their own and share only the cell size with the board.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>An arena with a board between ruins and a forest, and the markers for its cells.</summary>
public static class Arena
{
    /// <summary>
    /// The slab and the tiles follow these constants. The border stones, the braziers, the gap in
    /// the turf and the ruins have fixed coordinates that fit 10 by 6 cells, so a new size means
    /// moving those too.
    /// </summary>
    public const int Columns = 10;
    public const int Rows = 6;
    public const float Cell = 1.62f;

    static readonly Vector3 TowardsCamera = new(0, 11.45f, 16.1f);

    /// <summary>
    /// Centres the grid on the origin: column 0 gives (0 - 4.5) * 1.62 = -7.29 and column 9 gives
    /// 7.29. The 2f matters, because integer division would turn 4.5 into 4 and shift the board.
    /// </summary>
    static Vector3 GetCellCentre(int column, int row) =>
        new((column - (Columns - 1) / 2f) * Cell, 0, (row - (Rows - 1) / 2f) * Cell);

    public static Model CreateModel(string name)
    {
        var m = new MeshKit();
        Board(m);
        Turf(m);
        Ruins(m);
        var lamps = new List<StaticLight>();
        foreach (var (x, z) in new[] { (-8.6f, -5.3f), (8.6f, -5.3f), (-8.6f, 5.3f), (8.6f, 5.3f) })
        {
            m.Lathe(x, -0.1f, z, 8, Paint.Iron, [(0.3f, 0), (0.14f, 0.3f), (0.14f, 0.7f), (0.45f, 1.0f)]);
            m.Flames(x, 0.85f, z, 0.17f, 0.25f);
            lamps.Add(new(new(x, 1.4f, z), 4.2f, new(1.9f, 0.9f, 0.3f)));
        }
        Forest(m);
        // Baking waits until the last tree is drawn, so that the mesh is complete by then.
        m.BakeOcclusion(0.18f, 0.7f);
        m.BakeLights(lamps);
        return m.ToSceneryModel(name, TowardsCamera);
    }

    static void Board(MeshKit m)
    {
        m.Box(0, -0.62f, 0, Columns * Cell + 1.3f, 0.5f, Rows * Cell + 1.3f, Paint.StoneDark, 0.1f);
        m.BrightnessVariation = 0.07f;
        var light = Paint.StoneWarm.Shade(0.92f);
        var dark = Paint.Path.Mix(Paint.StoneWarm, 0.55f).Shade(0.86f);
        for (int c = 0; c < Columns; c++)
        for (int r = 0; r < Rows; r++)
        {
            var at = GetCellCentre(c, r);
            // A tile starts at -0.16, which is 0.04 below the top of the slab, and ends at exactly
            // 0. The 5% that it lacks in width leaves a dark joint.
            m.Box(at.X, -0.16f, at.Z, Cell * 0.95f, 0.16f, Cell * 0.95f, (c + r) % 2 == 0 ? light : dark, 0.05f);
        }
        foreach (int s in new[] { -1, 1 })
        {
            for (int i = 0; i < 26; i++)
                m.Box(-9 + i * 0.72f, -0.14f, s * 5.3f, 0.66f, m.GetRandom(0.2f, 0.3f), 0.5f, Paint.Stone, 0.05f);
            for (int i = 0; i < 14; i++)
                m.Box(s * 8.6f, -0.14f, -4.7f + i * 0.72f, 0.5f, m.GetRandom(0.2f, 0.3f), 0.66f, Paint.Stone, 0.05f);
        }
        m.BrightnessVariation = 0.05f;
    }

    static void Turf(MeshKit m)
    {
        // The waves depend only on the indices, so neighbouring quads get identical corners and
        // the ground has no cracks. A shift of at most 0.35 on a spacing of 1.3 can't make two
        // corners change places.
        static Vector3 Point(int i, int j) =>
            new(
                i * 1.3f + 0.35f * Sin(i * 3.1f + j * 5.7f),
                -0.45f + 0.08f * Sin(i * 2.3f + j),
                j * 1.3f + 0.35f * Sin(i * 7.3f + j * 2.1f)
            );
        static Paint Tone(Vector3 p) =>
            Paint.Grass.Mix(Paint.GrassDark, 0.45f + 0.4f * Sin(p.X * 0.6f) * Cos(p.Z * 0.7f));
        for (int i = -14; i < 14; i++)
        for (int j = -11; j < 7; j++)
        {
            Vector3 a = Point(i, j);
            Vector3 b = Point(i, j + 1);
            Vector3 c = Point(i + 1, j + 1);
            Vector3 d = Point(i + 1, j);
            // Skips i from -5 to 5 and j from -2 to 2. These quads reach at most x = 8.15 and z =
            // 4.25, well inside the slab's edges at 8.75 and 5.51, so the gap stays hidden.
            if (Abs(a.X) < 7 && Abs(a.Z) < 3)
                continue; // under the board
            m.Triangle(a, b, c, Tone(a), Tone(b), Tone(c));
            m.Triangle(a, c, d, Tone(a), Tone(c), Tone(d));
        }
    }

    /// <summary>Columns. Some are broken and overgrown, and the others have the banners of both sides.</summary>
    static void Ruins(MeshKit m)
    {
        var house = new HouseKit(m);
        for (int i = 0; i < 6; i++)
        {
            float x = -7.5f + i * 3f;
            bool isBroken = i % 3 == 1;
            m.Box(x, -0.4f, -6.5f, 1.0f, 0.45f, 1.0f, Paint.Stone, 0.06f);
            m.Prism(x, 0, -6.5f, 8, 0.38f, isBroken ? 1.7f : 3.1f, Paint.StoneWarm, 0.9f);
            if (isBroken)
            {
                m.LumpyBall(x, 1.7f, -6.5f, 0.4f, Paint.Leaf, 0.5f);
                continue;
            }
            m.Box(x, 3.1f, -6.5f, 1.0f, 0.3f, 1.0f, Paint.Stone, 0.06f);
            house.Banner(x, 2.9f, -6.0f, i < 3 ? Paint.Blue : Paint.Red, 1.5f);
        }
    }

    static void Forest(MeshKit m)
    {
        // The fixed seed repeats the same forest in each build. An added or removed NextSingle
        // call changes all the trees after it.
        var random = new Random(4);
        for (int i = 0; i < 46; i++)
        {
            float x = random.NextSingle() * 34 - 17;
            float z = -7.6f - random.NextSingle() * 6;
            if (i > 30)
            { // beside the board instead of behind it
                x = (i % 2 == 0 ? -1 : 1) * (10.3f + random.NextSingle() * 5);
                z = random.NextSingle() * 12 - 6;
            }
            if (i % 3 > 0)
                m.Pine(x, z, 1 + random.NextSingle() * 0.7f, Paint.Pine.Mix(Paint.Leaf, random.NextSingle() * 0.5f));
            else
                m.Tree(x, z, 1 + random.NextSingle() * 0.5f, i % 9 == 0 ? Paint.Autumn : Paint.Leaf);
        }
    }

    /// <summary>A plate with a bright frame that marks a cell. The meaning depends on the colour.</summary>
    public static Model CreateCellMarker(string name, Paint paint)
    {
        var m = new MeshKit { BrightnessVariation = 0 };
        const float half = Cell * 0.44f;
        m.Box(0, 0.005f, 0, half * 2, 0.015f, half * 2, paint.Mix(Paint.StoneWarm, 0.42f).Glow(0.3f));
        foreach (int s in new[] { -1, 1 })
        {
            // The bars are 0.1 longer than the plate, which closes the corners. The outer width of
            // 1.53 still fits on a tile of 1.54.
            m.Box(s * half, 0.005f, 0, 0.1f, 0.05f, half * 2 + 0.1f, paint.Glow(0.75f));
            m.Box(0, 0.005f, s * half, half * 2 + 0.1f, 0.05f, 0.1f, paint.Glow(0.75f));
        }
        return m.ToSceneryModel(name);
    }

    /// <summary>A disc that shows the side of the unit above it by its colour.</summary>
    public static Model CreateSideDisc(string name, Paint paint)
    {
        var m = new MeshKit { BrightnessVariation = 0 };
        m.Lathe(0, 0.01f, 0, 16, paint.Glow(0.5f), [(0.60f, 0), (0.60f, 0.035f), (0.50f, 0.04f)]);
        // Ends at 0.052, just above the rim's inner edge at 0.05, so that the dark centre stays
        // visible.
        m.Prism(0, 0.02f, 0, 16, 0.5f, 0.032f, paint.Shade(0.55f));
        return m.ToSceneryModel(name);
    }
}
