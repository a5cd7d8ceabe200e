/*
 * Chooses landmarks and plants by round for an ArenaLand. The landmarks treat any round other than
 * 0 and 1 as the old wood, while the plants test for exactly 2. Landmarks have fixed coordinates,
 * mostly along the back; plants are drawn at the origin of the transform in force, and random
 * numbers from m vary their sizes.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>Clover Vale. The rounds are fought at a farm, at a mill pond and in the old wood.</summary>
public sealed class ValeLand : ArenaLand
{
    protected override Paint Road => Paint.Path;
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.GrassDark, 0.5f).Shade(0.8f);

    /// <summary>
    /// Pine green starts at x = 34 and reaches its limit of 0.45 at x = 47.5.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) =>
        Paint.GrassDark.Mix(Paint.GrassSun, GetNoise(x, z) * 0.8f).Mix(Paint.Pine, Math.Clamp((x - 34) / 30, 0, 0.45f));

    protected override void DrawLandmarks(int round)
    {
        if (round == 0)
            Farmstead();
        else if (round == 1)
            MillPond();
        else
            OldWood();
    }

    protected override void DrawLargeObject(int round)
    {
        // Half of the large objects in round 2 are pines. Its other trees draw a crown number from
        // 0 to 4, those of other rounds from 0 to 5.
        if (round == 2 && RollChance(0.5f))
            m.Pine(0, 0, m.GetRandom(1.4f, 2), Paint.Pine);
        else
            m.Tree(0, 0, m.GetRandom(1.3f, 1.8f), Plants.GetCrownPaint((int)m.GetRandom(0, round == 2 ? 5 : 6)));
    }

    protected override void DrawSmallObject(int round)
    {
        // Each roll happens only if those before it failed: 14% bushes, then 8.6% stones (0.86 *
        // 0.1). Round 2 turns another 23% into toadstools and keeps 54% for tufts; other rounds
        // keep 77%.
        if (RollChance(0.14f))
            m.Bush(0, 0, m.GetRandom(0.8f, 1.3f), Paint.Leaf);
        else if (RollChance(0.1f))
            m.LumpyBall(0, 0.08f, 0, 0.28f, Paint.Stone);
        else if (round == 2 && RollChance(0.3f))
            m.Toadstool(0, 0, 0.45f, Paint.Red);
        else
        {
            // One roll decides both the height and the flower. Blades grow to at most 1.2 times
            // the given height, so 0.25 gives 0.3, just where the petals begin.
            bool isFlower = RollChance(0.6f);
            m.Tuft(Paint.GrassSun.Glow(0.25f), isFlower ? 0.25f : 0.4f);
            if (isFlower)
                m.Flower(RollChance(0.5f) ? Paint.Blossom : Paint.Linen);
        }
    }

    void Farmstead()
    {
        // The two fences leave an opening from x = -2.5 to 3.5.
        House.Fence(Paint.Plank, 0.95f, (-12, -5.5f), (-10.5f, -7.3f), (-2.5f, -7.3f));
        House.Fence(Paint.Plank, 0.95f, (3.5f, -7.3f), (10.5f, -7.3f), (12, -5.5f));
        Farm.Wheat(m, -9.5f, -10, 17);
        House.Wing(6.8f, -10, 4.2f, 2.4f, Paint.Thatch, [WallMaterial.Timbered], -0.6f);
        foreach (var (x, z) in new[] { (0.2f, -9.2f), (2.2f, -8.4f), (-11.6f, 6.4f) })
            Farm.Haystack(m, x, z);
        Barracks.Dummy(m, -2, -8.4f);
        House.Barrel(10.2f, -8.2f, 1.4f);
        House.Wheel(3.9f, 0.7f, -8.5f, 0.65f, Paint.Plank);
        m.Tree(-12.6f, -8.6f, 1.5f, Paint.Blossom);
        m.Tree(12.6f, -8.8f, 1.4f, Paint.Leaf);
    }

    void MillPond()
    {
        Pool(2.5f, -9.2f, 13, 3.8f, Paint.Water, Paint.Path);
        // The remainder scatters the leaves in depth without random numbers: 0.5, 1.3 and 5.5
        // leave 0.5, 0.4 and 0.1, so z is -9.3, -9.2 and -8.9.
        foreach (float x in new[] { 0.5f, 1.3f, 5.5f })
            m.Prism(x, 0.04f, -8.8f - x % 0.9f, 7, 0.32f, 0.04f, Paint.Green);
        House.GabledHouse(-7.6f, -9.4f, 3, 2.8f, Paint.Red, [WallMaterial.Masonry], -0.4f);
        House.Wheel(-4.8f, 1.1f, -8.9f, 1.3f, Paint.Timber, 6);
        for (int i = 0; i < 3; i++)
            m.Ellipsoid(-10 + i * 0.55f, 0.35f, -7.6f - i % 2 * 0.4f, 0.6f, 0.75f, 0.5f, Paint.Linen, 2.6f, 6, 4);
        m.Tree(10.8f, -8.4f, 1.5f, Paint.Autumn);
        Goods.Log(m, 11.4f, 0.3f, 6.2f, 2.2f, 0.3f);
    }

    void OldWood()
    {
        // The angle x * 20 turns each tree differently: by -190, 0, 190 and 260 degrees.
        foreach (var (x, z) in new[] { (-9.5f, -9f), (0, -10.4f), (9.5f, -9f), (13, -5.6f) })
            using (m.Transform(x, 0, z, x * 20))
            {
                // Each root starts at y = -0.1, where the ground hides its end, and thickens
                // towards the trunk.
                m.RepeatAround(
                    5,
                    _ =>
                        m.Tube(
                            Paint.TimberDark,
                            5,
                            [(1.5f, -0.1f, 0, 0.14f), (0.7f, 0.3f, 0, 0.32f), (0.2f, 1.4f, 0, 0.4f)]
                        )
                );
                m.Tree(0, 0, 2.5f, Paint.Leaf.Mix(Paint.Pine, 0.5f));
            }
        var toadstools = new[]
        {
            (-5.6f, -8, 1.6f),
            (-4.2f, -7.6f, 0.9f),
            (3.6f, -7.8f, 1.2f),
            (5.4f, -8.4f, 2),
            (-11.4f, 5.8f, 1),
        };
        foreach (var (x, z, size) in toadstools)
            m.Toadstool(x, z, size, size > 1.5f ? Paint.Red : Paint.Ochre);
    }
}
