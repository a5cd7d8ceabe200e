namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>The ground of the town: hills, streets and the bed of the river.</summary>
public static class TownLand
{
    public const float BridgeReach = 2.5f;

    const float CellSize = 0.92f;
    const int Columns = 92;
    const int Rows = 71;

    /// <summary>The first row of the ground that is only visible in portrait windows.</summary>
    const int FirstForegroundRow = 63;

    /// <summary>The area of the land in x and z, which is larger than all that the camera can show.</summary>
    public static readonly Rect Area = Rect.FromMinMax(GetGridPoint(0, 0), GetGridPoint(Columns, Rows));

    /// <summary>The colour of the streets, which is darker than walls and people.</summary>
    static readonly Paint Street = Paint.Path.Shade(0.86f);

    /// <summary>Returns the z position of the middle of the river.</summary>
    public static float GetRiverZ(float x) => 11.1f + 0.45f * Sin(x * 0.24f + 0.5f);

    /// <summary>Returns how far a place is from the centre of the town. The wall is at about 1.</summary>
    public static float GetDistanceFromTown(float x, float z) => Pow(Pow(x / 24, 4) + Pow((z + 1) / 17.5f, 4), 0.25f);

    /// <summary>
    /// Returns the brightness of the ground and plants. The surroundings are darker than the town, so that players look
    /// at the town.
    /// </summary>
    public static float GetBrightness(float x, float z) =>
        1 - 0.34f * Math.Clamp(Max((GetDistanceFromTown(x, z) - 0.95f) * 3, (z - 8) / 4), 0, 1);

    public static float GetHeight(float x, float z)
    {
        float y = -Math.Clamp(1.9f - Abs(z - GetRiverZ(x)), 0, 1);
        float hill = Math.Clamp((GetDistanceFromTown(x, z) - 1.06f) * 6, 0, 3.2f);
        // Only the ground behind the town has hills, because the road and the river leave the town on level ground.
        return y + hill * Math.Clamp(-z / 8, 0, 1) * (0.7f + 0.3f * Sin(x * 0.5f) * Cos(z * 0.43f));
    }

    /// <summary>Returns the height of the bridge at this distance from its middle.</summary>
    public static float GetBridgeHeight(float z) => 0.08f + 0.45f * (1 - z * z / (BridgeReach * BridgeReach));

    /// <summary>Returns the height at which people walk on a street or on the bridge.</summary>
    public static float GetStreetHeight(float z) =>
        Abs(z - GetRiverZ(0)) < BridgeReach ? GetBridgeHeight(z - GetRiverZ(0)) : 0.05f;

    public static void Draw(MeshKit m, int level)
    {
        m.BrightnessVariation = 0;
        DrawGround(m, level, 0, FirstForegroundRow);
        Paving(m, level);
        m.BrightnessVariation = 0.05f;
    }

    public static void DrawForeground(MeshKit m, int level)
    {
        m.BrightnessVariation = 0;
        DrawGround(m, level, FirstForegroundRow, Rows);
        m.BrightnessVariation = 0.05f;
    }

    static void DrawGround(MeshKit m, int level, int from, int to)
    {
        static float Noise(float seed) => seed - Floor(seed) - 0.5f;
        Vector3 Point(int i, int j)
        { // moved a little off the grid, so that facets differ
            float x = GetGridPoint(i, j).X + Noise(Sin(i * 12.9f + j * 78.2f) * 43758.5f) * 0.35f;
            float z = GetGridPoint(i, j).Y + Noise(Sin(i * 39.3f + j * 11.1f) * 24634.6f) * 0.35f;
            return new(x, GetHeight(x, z), z);
        }
        void Facet(Vector3 a, Vector3 b, Vector3 c)
        {
            float light = m.GetRandom(0.97f, 1.03f);
            m.Triangle(
                a,
                b,
                c,
                GetGroundPaint(a, level).Shade(light),
                GetGroundPaint(b, level).Shade(light),
                GetGroundPaint(c, level).Shade(light)
            );
        }
        for (int i = 0; i < Columns; i++)
        for (int j = from; j < to; j++)
        {
            Facet(Point(i, j), Point(i, j + 1), Point(i + 1, j + 1));
            Facet(Point(i, j), Point(i + 1, j + 1), Point(i + 1, j));
        }
    }

    static Vector2 GetGridPoint(int column, int row) =>
        new Vector2(GetCellOffset(column - Columns / 2, 26), GetCellOffset(row - 38, 20) - 3) * CellSize;

    /// <summary>Makes cells far from the middle larger, so that a large area has few triangles.</summary>
    static float GetCellOffset(int index, int evenCellCount) =>
        index + Math.Sign(index) * 0.14f * Pow(Math.Max(Math.Abs(index) - evenCellCount, 0), 2);

    static Paint GetGroundPaint(Vector3 p, int level)
    {
        if (p.Y < -0.12f)
            return Paint.Path.Mix(Paint.Earth, Math.Clamp(-p.Y, 0, 1));
        float patch = 0.5f + 0.5f * Sin(p.X * 0.55f + Sin(p.Z * 0.4f) * 2) * Cos(p.Z * 0.5f);
        return Paint
            .Grass.Mix(patch > 0.5f ? Paint.GrassSun : Paint.GrassDark, Abs(patch - 0.5f) * 0.9f)
            .Mix(Street, Math.Clamp(0.5f - TownPlan.GetStreetDistance(new(p.X, p.Z), level) * 1.6f, 0, 1))
            .Shade(GetBrightness(p.X, p.Z));
    }

    /// <summary>Draws flat paving stones on the streets. With each level, they cover a larger area.</summary>
    static void Paving(MeshKit m, int level)
    {
        for (float x = -24; x < 24; x += 0.66f)
        for (float z = -9; z < 10; z += 0.6f)
        {
            float px = x + m.GetRandom(-0.14f, 0.14f);
            float pz = z + m.GetRandom(-0.12f, 0.12f);
            bool isPaved =
                Vector2.Distance(new(px, pz), TownPlan.Square) < level * 5 - 1 + m.GetRandom(-2, 2)
                || m.GetRandom(0, 1) < 0.06f;
            if (!isPaved || TownPlan.GetStreetDistance(new(px, pz), level) > -0.2f || GetHeight(px, pz) < -0.1f)
                continue;
            var stone = Solids.Circle(5, m.GetRandom(0.2f, 0.31f), 0, m.GetRandom(0, 1));
            var paint = Paint.Cobble.Mix(Street, m.GetRandom(0, 0.45f)).Shade(0.86f);
            using (m.Transform(px, GetHeight(px, pz) + 0.04f, pz))
                for (int i = 1; i < 4; i++)
                    m.Triangle(stone[0], stone[i], stone[i + 1], paint);
        }
    }
}
