namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static TownLand;

/// <summary>Everything between the houses that grows with the town hall, such as streets, wall and bridge.</summary>
public static class Town
{
    /// <summary>
    /// The direction to the camera of the town. It never rotates, so triangles that face away from it need not be
    /// drawn.
    /// </summary>
    public static readonly Vector3 TowardsCamera = new(0, 21.9f, 30.6f);

    /// <summary>
    /// The right half of the wall, from the river to the back; the gate is the gap between the second and third corner.
    /// </summary>
    static readonly Vector2[] WallLine =
    [
        new(23, 8.4f),
        new(23.5f, 3.6f),
        new(23.5f, -1.4f),
        new(23, -8),
        new(20, -14.5f),
        new(12.5f, -17),
        new(4.4f, -17.4f),
    ];

    /// <summary>The positions of the cottages. Each level of the town replaces two trees by cottages.</summary>
    static readonly (float X, float Z, float Yaw)[] Cottages =
    [
        (-18.6f, -2, 20),
        (18.6f, -2, -20),
        (-21, 5.4f, 24),
        (21, 5.4f, -24),
        (13.2f, -14.4f, -10),
        (-13.2f, -14.4f, 10),
        (21.2f, -5, -30),
        (-21.2f, -5, 30),
        (-5.2f, -15, 0),
        (5.2f, -15, 0),
    ];

    public static Model CreateModel(string name, int level) => Draw(level).ToSceneryModel(name, TowardsCamera);

    public static MeshKit Draw(int level)
    {
        var m = new MeshKit();
        var house = new HouseKit(m);
        TownLand.Draw(m, level);
        using (m.Transform(TownPlan.Square.X, 0, TownPlan.Square.Y))
            Fountain.Draw(house, level);
        foreach (var (i, (x, z, yaw)) in Cottages.Index())
            if (i >= level * 2)
                m.Tree(x, z, 1.2f, Plants.GetCrownPaint(i));
            else
                using (m.Transform(x, 0, z, yaw, 0.92f))
                    Cottage.Draw(house, i / 2 + i, level > 2);
        Walls(house, level);
        Bridge(m, level > 2);
        var lanterns = new[] { (1.7f, 8.9f), (4.3f, -0.4f), (4.1f, -5.6f), (14, -0.3f), (12.6f, -7.7f) };
        foreach (var (x, z) in lanterns.Take(level))
            m.Mirror(() => house.Lantern(x, z));
        foreach (var (i, (x, z)) in new[] { (-5.3f, -3.2f), (5.3f, -3.2f) }.Index())
            m.Tree(x, z, 1, Plants.GetCrownPaint(i * 5));
        m.BakeOcclusion(0.26f, 0.8f);
        TownDecorations.Draw(m, level); // after the baking, so that small bright objects stay clean
        DrawForeground(m, level);
        m.BakeLights(house.Lights);
        return m;
    }

    static void Walls(HouseKit house, int level)
    {
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < WallLine.Length; i++)
            {
                Vector2 from = WallLine[i];
                Vector2 to = i + 1 < WallLine.Length ? WallLine[i + 1] : new(0, from.Y);
                from.X *= side;
                to.X *= side;
                if (i != 1)
                    TownWall.Section(house, side < 0 ? from : to, side < 0 ? to : from, level);
                if (level > 2 && i is 1 or 2 or 5)
                    TownWall.Tower(house, from, level);
            }
    }

    static void Bridge(MeshKit m, bool isStone)
    {
        using var _ = m.Transform(0, 0, GetRiverZ(0));
        for (int i = 0; i < 12; i++)
        {
            float z = (i / 11f * 2 - 1) * BridgeReach;
            m.Box(0, GetBridgeHeight(z) - 0.14f, z, 2.6f, 0.14f, 0.44f, isStone ? Paint.StoneWarm : Paint.Plank);
        }
        m.Mirror(() =>
        {
            Vector3 Post(int i) => new(1.3f, GetBridgeHeight(i * 1.1f), i * 1.1f);
            for (int i = -2; i <= 2; i++)
            {
                m.Box(1.3f, -0.6f, Post(i).Z, 0.22f, Post(i).Y + 1.35f, 0.22f, isStone ? Paint.Stone : Paint.Timber);
                if (i < 2)
                    m.Rod(
                        Post(i) + new Vector3(0, 0.55f, 0),
                        Post(i + 1) + new Vector3(0, 0.55f, 0),
                        0.09f,
                        0.09f,
                        isStone ? Paint.StoneWarm : Paint.Timber,
                        4
                    );
            }
        });
    }
}
