namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>The board for battles, and the white marks that the game colours and places on it.</summary>
sealed class BoardModels : IModelProvider
{
    const int Columns = 12;
    const int Rows = 8;
    const float Pitch = 1.43f;
    const float Width = Columns * Pitch;
    const float Depth = Rows * Pitch;

    public void AddModels(ModelList all)
    {
        all.Add("battle_board", CreateFlagstones);
        all.Add("mark_cell", name => CreateMark(name, CellPlate));
        all.Add("mark_fence", name => CreateMark(name, Fence));
        all.Add("mark_posts", name => CreateMark(name, Posts));
        all.Add("mark_ring", name => CreateMark(name, Ring));
        all.Add("mark_arrow", name => CreateMark(name, ArrowHead));
    }

    static Model CreateFlagstones(string name)
    {
        var m = new MeshKit();
        DrawBoard(m, Paint.StoneDark);
        m.BakeOcclusion(0.12f, 0.45f);
        return m.ToSceneryModel(name);
    }

    /// <summary>
    /// Draws the board around the origin. Its stones differ very little and are darker than all units, so that the
    /// units stand out.
    /// </summary>
    public static void DrawBoard(MeshKit m, Paint stone)
    {
        float jitter = m.BrightnessVariation;
        m.Box(0, -0.6f, 0, Width + 1.2f, 0.5f, Depth + 1.2f, stone.Shade(0.62f), 0.1f);
        m.BrightnessVariation = 0.025f;
        for (int c = 0; c < Columns; c++)
        for (int r = 0; r < Rows; r++)
            Flagstone(
                m,
                (c + 0.5f) * Pitch - Width / 2,
                (r + 0.5f) * Pitch - Depth / 2,
                Pitch * 0.965f,
                Pitch * 0.965f,
                0,
                (c + r) % 2 == 0 ? stone : stone.Shade(0.93f)
            );
        var kerb = stone.Shade(1.12f);
        foreach (int side in new[] { -1, 1 })
        {
            for (int i = 0; i < 20; i++)
                Flagstone(
                    m,
                    (i - 9.5f) * (Width + 1.1f) / 20,
                    side * (Depth / 2 + 0.3f),
                    0.85f,
                    0.48f,
                    m.GetRandom(0.08f, 0.16f),
                    kerb
                );
            for (int i = 0; i < 13; i++)
                Flagstone(
                    m,
                    side * (Width / 2 + 0.3f),
                    (i - 6) * Depth / 13,
                    0.48f,
                    0.82f,
                    m.GetRandom(0.08f, 0.16f),
                    kerb
                );
        }
        m.BrightnessVariation = jitter;
    }

    /// <summary>A stone with sloping sides. It needs far fewer triangles than a bevelled box.</summary>
    static void Flagstone(MeshKit m, float x, float z, float width, float depth, float top, Paint paint)
    {
        Vector3[] Ring(float inset, float y) => Solids.Rectangle(x, z, width, depth, y, inset);
        m.Loft([Ring(-0.015f, -0.12f), Ring(0.035f, top)], paint);
    }

    static Model CreateMark(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit { BrightnessVariation = 0 };
        draw(m);
        return m.ToSceneryModel(name);
    }

    /// <summary>A long arrowhead with a notch, because a plain triangle could point in any direction.</summary>
    static void ArrowHead(MeshKit m)
    {
        Vector3 tip = new(0, 0.07f, 0.46f);
        Vector3 notch = new(0, 0.07f, -0.2f);
        Vector3 wing = new(0.24f, 0.07f, -0.34f);
        m.Triangle(tip, wing, notch, Paint.White);
        m.Triangle(tip, notch, wing with { X = -wing.X }, Paint.White);
    }

    /// <summary>
    /// The mark for a cell, one metre wide. Its frame is drawn in several layers, so that it is less transparent than
    /// the plate.
    /// </summary>
    static void CellPlate(MeshKit m)
    {
        m.Quad(
            new(-0.5f, 0.01f, 0.5f),
            new(0.5f, 0.01f, 0.5f),
            new(0.5f, 0.01f, -0.5f),
            new(-0.5f, 0.01f, -0.5f),
            Paint.White
        );
        for (int i = 0; i < 2; i++)
            Band(m, Square(0.5f, 0.015f + i * 0.005f), Square(0.44f, 0.015f + i * 0.005f));
    }

    static void Fence(MeshKit m) => Band(m, Square(0.5f, 0), Square(0.5f, 0.22f));

    static void Posts(MeshKit m)
    {
        foreach (var corner in Square(0.46f, 0))
            m.Box(corner.X, 0, corner.Z, 0.07f, 0.7f, 0.07f, Paint.White, 0);
    }

    static void Ring(MeshKit m) => Band(m, Solids.Circle(24, 0.58f, 0.05f), Solids.Circle(24, 0.47f, 0.05f));

    static Vector3[] Square(float half, float y) => Solids.Circle(4, half * MathF.Sqrt(2), y, 0.5f);

    static void Band(MeshKit m, Vector3[] from, Vector3[] to) => m.Loft([from, to], Paint.White, caps: false);
}
