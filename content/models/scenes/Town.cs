/*
 * Assembles the town in one MeshKit, which the HouseKit shares with the buildings. Make sets the
 * order: land, buildings, walls, bridge, lanterns and near trees come before the occlusion bake,
 * the far forest and trimmings after it. The light of the lamps is baked last, from the list in
 * the HouseKit, so whatever adds a lamp must be drawn earlier. The level is handed on to most
 * drawing code, while this class itself tells apart just level 1 and the levels above.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;
using static TownLand;

/// <summary>The whole town in one of its two stages; each building is a part that the game can find by name.</summary>
public static class Town
{
    /// <summary>The city's camera moves sideways but never turns, so that much need not be drawn.</summary>
    static readonly Vector3 TowardsCamera = new(0, 21.9f, 30.6f);

    /// <summary>
    /// Corners from the front left round the back to the front right. Walls joins neighbours in
    /// this order and leaves the front open. They lie inside Outskirts 1.06, where TownLand starts
    /// its hills: (17.2, 0) gives about 0.95.
    /// </summary>
    static readonly Vector2[] WallLine =
    [
        new(-16, 7), new(-17.2f, 0), new(-15.5f, -7.5f), new(-10.5f, -13.2f), new(-3.6f, -14.6f),
        new(3.6f, -14.6f), new(10.5f, -13.2f), new(15.5f, -7.5f), new(17.2f, 0), new(16, 7),
    ];

    /// <summary>
    /// Leaf stands here twice, so a random index picks it in two of six cases, but autumn and
    /// blossom in one of six each.
    /// </summary>
    static readonly Paint[] Crowns =
        [Paint.Leaf, Paint.Leaf.Shade(1.12f), Paint.Leaf.Mix(Paint.GrassSun, 0.4f), Paint.Leaf, Paint.Autumn, Paint.Blossom];

    public static Model Make(string name, int level)
    {
        var m = new MeshKit();
        var house = new HouseKit(m);
        TownLand.Draw(m);
        Buildings(house, level);
        Walls(house, level);
        Bridge(m, level);
        foreach (var (x, z) in new[] { (-1.7f, 8.2f), (1.7f, 8.2f), (-3.6f, 1.4f), (3.6f, 1.4f), (-3.3f, -4.2f), (3.3f, -4.2f), (-5.6f, 4.2f), (7.6f, 2.6f) })
            house.Lantern(x, z);
        Trees(m);
        m.BakeOcclusion(0.22f, 0.8f);
        // Comes after the bake, so the far trees neither take part in it nor are darkened by it.
        FarForest(m);
        TownTrimmings.Draw(m, level); // after the bake, so that small bright things stay clean
        m.BakeLamps(house.Lamps);
        return m.ToScenery(name, TowardsCamera);
    }

    static void Buildings(HouseKit house, int level)
    {
        var m = house.Kit;
        bool big = level > 1;
        // Draws inside a named part that ends once draw returns. The callback must run at once:
        // the stall lambdas capture the loop variable i and would see its final value if they ran
        // later.
        void Put(string name, float x, float z, float yaw, Action draw)
        {
            using (m.NewPart(name, x, z, yaw))
                draw();
        }
        Put("Hall", 0, -7.8f, 0, () => Hall.Draw(house, level));
        Put("Fountain", 0, -1.2f, 0, () => Fountain.Draw(house, level));
        Put("Forge", -7.4f, -0.9f, 14, () => Forge.Draw(house, level));
        Put("Tailor", 7.6f, -3.4f, -14, () => Tailor.Draw(house, level));
        Put("Alchemist", 11.2f, 3.0f, -22, () => Alchemist.Draw(house, level));
        Put("Mine", -11.6f, -8.0f, 30, () => Mine.Draw(house, level));
        Paint[] stripes = [Paint.Red, Paint.Ochre, Paint.Teal, Paint.Violet, Paint.Blue, Paint.Green];
        for (int i = 0; i < (big ? 6 : 4); i++)
        {
            // Stalls alternate left and right, and i / 2 moves each pair 2.55 further along the
            // street: i = 3 is Stall 4, at x 2.75 and z 5.55.
            int side = i % 2 == 0 ? -1 : 1;
            Put($"Stall {i + 1}", side * 2.75f, 3.0f + i / 2 * 2.55f, side * -52, () => Stall.Draw(house, stripes[i], i % 4));
        }
        Put("Cottage 1", -7.0f, 6.9f, 14, () => Cottage.Draw(house, big ? Paint.Red : Paint.Thatch, Paint.Plaster));
        Put("Cottage 2", -12.2f, 4.0f, 28, () => Cottage.Draw(house, big ? Paint.Ochre : Paint.Thatch, Paint.Plaster));
        Put("Cottage 3", 7.3f, 7.3f, -12, () => Cottage.Draw(house, big ? Paint.Green : Paint.Thatch, Paint.Plaster));
        Put("Cottage 4", 8.6f, -9.2f, -16, () => Cottage.Draw(house, big ? Paint.Red : Paint.Thatch, Paint.Plaster));
        if (!big)
            return;
        Put("Cottage 5", 12.6f, -5.6f, -30, () => Cottage.Draw(house, Paint.Teal, Paint.Plaster));
        Put("Cottage 6", -13.8f, -0.8f, 40, () => Cottage.Draw(house, Paint.Violet, Paint.Plaster));
    }

    static void Walls(HouseKit house, int level)
    {
        // Ten corners give nine stretches. The last argument is true for even i and for 7, so
        // stretches 6, 7 and 8 have it in a row.
        for (int i = 0; i + 1 < WallLine.Length; i++)
            TownWall.Draw(house, WallLine[i], WallLine[i + 1], level, i % 2 == 0 || i == 7);
        TownWall.Draw(house, WallLine[^1], WallLine[^1] + new Vector2(0.1f, 0.6f), level, true);
    }

    static void Bridge(MeshKit m, int level)
    {
        bool big = level > 1;
        float z = River(0);
        for (int i = 0; i < 12; i++)
        {
            // Runs from -1 to 1 with both ends included, as 12 planks have 11 steps between them.
            // The deck is a parabola, 0.44 high at u = 0 and -0.06 at the ends.
            float u = i / 11f * 2 - 1;
            m.Box(0, 0.5f - 0.5f * u * u - 0.06f, z + u * 2.5f, 2.6f, 0.14f, 0.42f, big ? Paint.StoneWarm : Paint.Plank, 0.03f);
            // Lets through i = 1, 4, 7 and 10, so the posts stand evenly about the middle, at u of
            // about -0.82, -0.27, 0.27 and 0.82.
            if (i % 3 != 1)
                continue;
            foreach (int s in new[] { -1, 1 })
                m.Box(s * 1.3f, 0.2f - 0.4f * u * u, z + u * 2.5f, 0.2f, 1.0f, 0.2f, big ? Paint.Stone : Paint.Timber, 0.04f);
        }
        foreach (int s in new[] { -1, 1 })
            for (int i = 0; i < 4; i++)
            {
                // Each b equals the next a, so the four straight pieces join into a curve with
                // heights 0.6, 0.94, 1.05, 0.94 and 0.6.
                float a = i / 2f - 1, b = (i + 1) / 2f - 1;
                m.Rod(new(s * 1.3f, 1.05f - 0.45f * a * a, z + a * 2.1f), new(s * 1.3f, 1.05f - 0.45f * b * b, z + b * 2.1f), 0.08f, 0.08f,
                    big ? Paint.StoneWarm : Paint.Timber, 4);
            }
    }

    /// <summary>Crowns in four greens with a few blossom and autumn trees as accents; a forest outside the wall.</summary>
    static void Trees(MeshKit m)
    {
        // The fixed seed repeats the same forest in every build. Trees take their numbers in turn,
        // so an extra draw or a changed condition below alters the trees that follow.
        var random = new Random(11);
        (float X, float Z, float Size)[] inTown =
        [
            (-4.4f, -5.6f, 1.0f), (4.6f, -6.0f, 1.05f), (-14.2f, 7.6f, 1.2f), (4.3f, 9.5f, 0.8f), (11.2f, 7.6f, 1.1f), (13.9f, 6.2f, 1.2f),
            (-3.9f, 9.0f, 0.85f), (-10.3f, 8.2f, 1.0f), (12.0f, -1.2f, 1.0f), (5.4f, -11.6f, 1.1f), (-4.8f, -11.4f, 1.2f), (14.2f, 0.6f, 0.9f),
        ];
        foreach (var (x, z, size) in inTown)
            m.Tree(x, z, size, Crowns[random.Next(Crowns.Length)]);
        for (int i = 0; i < 150; i++)
        {
            // Spans x from -25 to 25 and z from -21 to 15. Rejected places are not replaced, so
            // 150 is an upper limit.
            float x = random.NextSingle() * 50 - 25, z = random.NextSingle() * 36 - 21;
            bool isTown = z < 8 && Outskirts(x, z) < 1.1f, isRiver = Abs(z - River(x)) < 2.3f;
            bool isRoad = Abs(x) < 2.2f && z > 0, isView = z is > 7 and < 13 && Abs(x) < 16;
            if (isTown || isRiver || isRoad || isView)
                continue;
            // Lifts by the height of the ground alone, since Pine and Tree get x and z themselves.
            using (m.At(0, Height(x, z), 0))
                if (random.Next(3) > 0)
                    m.Pine(x, z, 0.9f + random.NextSingle() * 0.7f, Paint.Pine.Mix(Paint.Leaf, random.NextSingle() * 0.6f));
                else
                    m.Tree(x, z, 0.9f + random.NextSingle() * 0.5f, Crowns[random.Next(Crowns.Length)]);
        }
    }

    /// <summary>Beside and behind the town's own forest. Only wide windows see much of it, so its pines are two cones each.</summary>
    static void FarForest(MeshKit m)
    {
        var random = new Random(23);
        for (int i = 0; i < 520; i++)
        {
            float x = (random.NextSingle() * 2 - 1) * 52, z = random.NextSingle() * 52 - 35, size = 1 + random.NextSingle() * 0.7f;
            // isNear leaves out the ground that Trees plants. The limit of isUnseen narrows
            // towards the camera: 53.5 at z -30, but 35.5 at z 10.
            bool isNear = Abs(x) < 25 && z > -21, isUnseen = Abs(x) > 40 - z * 0.45f;
            if (isNear || isUnseen || Abs(z - River(x)) < 2.6f)
                continue;
            var paint = Paint.Pine.Mix(Paint.Leaf, random.NextSingle() * 0.6f);
            using (m.At(x, Height(x, z), z, random.Next(360), size))
                for (int tier = 0; tier < 2; tier++)
                    m.Prism(0, tier * 0.95f, 0, 6, 0.92f - tier * 0.26f, 1.7f, paint.Shade(0.85f + tier * 0.14f), 0);
        }
    }
}
