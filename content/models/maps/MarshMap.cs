/*
 * Supplies the colours, landmarks, water and random plants of one landscape, which MapLand.Draw
 * puts together. Landmarks and scattered objects are drawn around the origin in metres, and the
 * base class moves them into place, whereas DrawFeatures works with positions on the map in
 * pixels. Its river and lakes reserve their area before the scattering starts, which keeps random
 * objects out of the water. RollChance shares one seeded sequence with the scattered positions, so
 * an additional roll changes everything scattered after it.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>Mistfen Marsh: pools, giant toadstools and ruins, up to the hut of Mother Mire.</summary>
sealed class MarshMap : MapLand
{
    static readonly Paint Bog = Teal.Mix(Water, 0.35f);
    /// <summary>
    /// Must stay above Mossy and Bank, because static fields are initialized in the order of the
    /// text and both mix this colour.
    /// </summary>
    static readonly Paint Moss = Pine.Mix(Teal, 0.25f);
    static readonly Paint Mossy = Stone.Mix(Moss, 0.25f);
    static readonly Paint Bank = Moss.Mix(Ink, 0.4f);

    protected override Paint Road => Path.Mix(StoneDark, 0.45f);

    /// <summary>
    /// Builds a new dictionary on each access, so Draw reads it once. A mission whose id is missing
    /// here simply gets no landmark.
    /// </summary>
    protected override Dictionary<string, Action> Landmarks =>
        new()
        {
            ["camp_2_1"] = () =>
            {
                Pond(Bog);
                Bridge(6, Plank.Mix(Moss, 0.3f));
            },
            ["camp_2_2"] = () =>
            {
                Pond(Bog);
                // Five lilies from x = -2.2 to 2.2, alternating between z = -0.7 and 0.7.
                for (int i = 0; i < 5; i++)
                    Lily(-2.2f + i * 1.1f, i % 2 * 1.4f - 0.7f, 1.3f, Blossom);
            },
            ["camp_2_3"] = () =>
                m.Mirror(() =>
                {
                    m.DeadTree(2.4f, -0.4f);
                    foreach (var (x, y) in new[] { (0.5f, 1.2f), (1.2f, 2.6f), (3.4f, 1.4f) })
                        m.Ball(x, y, 0.4f, 0.5f, Foam.Mix(Water, 0.3f).Glow(1));
                }),
            ["camp_2_4"] = () =>
            {
                Pond(Earth.Shade(0.8f));
                // Depth and size both repeat after three balls: z is -1, 0, 1 and the size 0.5,
                // 0.8, 1.1. The largest ones are therefore in front.
                for (int i = 0; i < 6; i++)
                    m.Ball(-2.4f + i * 0.95f, 0.1f, i * 7 % 3 - 1, 0.5f + i % 3 * 0.3f, Earth, 8);
                using (m.Transform(0.6f, 0, -0.6f, roll: 25))
                    House.Wheel(0, 0.5f, 0, 1.1f, Plank);
            },
            ["camp_2_5"] = () =>
            {
                // Only the middle toadstool is larger than 4, so it alone is Wine. The door
                // belongs to it.
                foreach (var (x, z, size) in new[] { (0, -0.8f, 4.2f), (-2.8f, 0.4f, 2.4f), (2.8f, 0.4f, 2.7f) })
                    m.Toadstool(x, z, size, size > 4 ? Wine : Violet);
                House.Door(0, 0.1f, Gold);
            },
            ["camp_2_6"] = () =>
            {
                Pond(Bog);
                // Lasts until the end of the function, so the building sinks by 0.7 metres and
                // leans. The pond is drawn before it to stay level.
                using var _ = m.Transform(0, -0.7f, -0.4f, 0, 1, 0, 10);
                House.Wing(0.8f, 0, 3, 2, Night, [WallMaterial.Masonry]);
                House.SpiredTower(-1.4f, 0.2f, 0.85f, 3.4f, Mossy, Night);
            },
            ["camp_2_7"] = () =>
            {
                House.GabledHouse(0, -0.5f, 3, 2.4f, Night, [WallMaterial.Masonry], 0);
                m.Mirror(() =>
                {
                    Column(1.7f, 1.1f, 2.2f);
                    for (int i = 0; i < 2; i++)
                        m.Ellipsoid(2.7f + i * 0.9f, 0.4f, 0.8f - i, 0.7f, 1.3f, 0.25f, Stone, 3, 8, 4);
                });
            },
            ["camp_2_8"] = () =>
            {
                Pond(Bog);
                m.RepeatAround(4, _ => m.Prism(1.2f, 0, 1, 5, 0.2f, 1.6f, TimberDark));
                m.Box(0, 1.5f, 0, 4.4f, 0.2f, 3.4f, Plank);
                // The deck starts at 1.5 and is 0.2 thick, so the house stands on its top at 1.7.
                // The chimney and the lantern are moved and tilted along with the house.
                using var _ = m.Transform(0, 1.7f, -0.2f, 0, 1, 0, -4);
                House.GabledHouse(0, 0, 2.8f, 2.4f, Violet, [WallMaterial.Boards], 0);
                House.Chimney(0.9f, -0.4f, 4.2f);
                House.Lantern(-1.9f, 1.3f);
            },
            ["side_2_1"] = () =>
            {
                Pond(Bog);
                Lily(0, 0, 4.2f, Foam);
            },
            ["grind_herb"] = () =>
            {
                House.Fence(TimberDark, 0.9f, (-3.2f, 1.2f), (-3, -1.8f), (3, -1.8f), (3.2f, 1.2f));
                Paint[] herbs = [Violet, Potion, Leaf];
                // Two rows of five. The colours repeat after three, so the two bushes of a column
                // differ: the first column has herbs[0] behind and herbs[2] in front.
                for (int i = 0; i < 10; i++)
                    m.Bush(-2.2f + i % 5 * 1.1f, i / 5 * 1.4f - 0.9f, 0.95f, herbs[i % 3]);
            },
            ["grind_ore"] = () =>
            {
                Pond(Rust.Mix(Earth, 0.5f));
                for (int i = 0; i < 4; i++)
                    Boulder(-2.6f + i * 1.2f, -1.2f + i % 2 * 0.6f, 0.9f - i * 0.1f, Iron);
                House.Crane(2.6f, -0.8f, 3, 180, () => House.Barrel(0, 0));
            },
        };

    /// <summary>
    /// The range is reversed on purpose of the formula: GrassDark is at its full share at x = 0 and
    /// gone from x = 500 on. Noise then varies the share of Night from 0.08 to 0.5.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float y) =>
        Moss.Mix(GrassDark, InverseLerp(x, 500, 0)).Mix(Night, 0.08f + GetNoise(x, y) * 0.42f);

    protected override void DrawFeatures()
    {
        // The width of a river is in metres, but its points are in pixels of the map.
        River(
            3.4f,
            Bog,
            Bank,
            (3300, 800),
            (2900, 900),
            (2400, 870),
            (1950, 950),
            (1500, 900),
            (1300, 1000),
            (1150, 1180)
        );
        // Middle, width and depth, all in pixels. The first pool reaches 330 / 2 / 30 = 5.5 metres
        // to each side.
        var pools = new[]
        {
            (560, 390, 330, 130),
            (330, 860, 420, 150),
            (900, 200, 380, 120),
            (1690, 190, 300, 110),
            (2480, 230, 460, 140),
            (1720, 740, 260, 90),
            (3080, 430, 300, 150),
            (2450, 720, 250, 80),
            (120, 230, 300, 110),
        };
        foreach (var (x, y, width, depth) in pools)
        {
            Lake(x, y, width, depth, Bog, Bank);
            // The offsets stay below half the width and depth, so the middle of each lily is on
            // the water even at the extremes. The clearance is 0 because Lake has already reserved
            // the area.
            for (int i = 0; i < 4; i++)
                PlaceObject(
                    x + m.GetRandom(-0.35f, 0.35f) * width,
                    y + m.GetRandom(-0.25f, 0.25f) * depth,
                    0,
                    () => Lily(0, 0, 1.1f, Blossom)
                );
        }
    }

    protected override void DrawLargeObject(float x, float y)
    {
        // In the middle of the map the chance is 0.1, or 0.45 where the noise is above 0.7. At the
        // edges it rises to 0.7, or to certainty. Returning without drawing tells ScatterObjects
        // to reserve no space.
        if (!RollChance(GetEdgeFraction(y) * 0.6f + (GetNoise(x, y) > 0.7f ? 0.45f : 0.1f)))
            return;
        // Each roll applies only to what the previous ones left: 30% toadstools, then 0.7 * 0.62 =
        // 43% trees. Columns take none of the rest up to x = 1700 and half of it from 2200 on.
        // Dead trees get the remainder.
        if (RollChance(0.3f))
        {
            float height = m.GetRandom(1.4f, 2.7f);
            var cap = Violet;
            if (!RollChance(0.5f))
                cap = RollChance(0.5f) ? Water : Blossom;
            m.Toadstool(0, 0, height, cap.Glow(0.15f));
        }
        else if (RollChance(0.62f))
            m.Tree(0, 0, m.GetRandom(1.2f, 1.7f), Moss.Mix(Violet, m.GetRandom(0, 0.5f)));
        else if (RollChance(InverseLerp(x, 1700, 2200) * 0.5f))
            Column(0, 0, m.GetRandom(1, 3));
        else
            m.DeadTree(0, 0);
    }

    protected override void DrawSmallObject(float x, float y)
    {
        // About 18% toadstools, 0.82 * 0.1 = 8% boulders and 74% tufts. Small objects reserve no
        // space, so they may overlap each other.
        if (RollChance(0.18f))
            m.Toadstool(0, 0, m.GetRandom(0.45f, 0.7f), (RollChance(0.5f) ? Blossom : Water).Glow(0.5f));
        else if (RollChance(0.1f))
            Boulder(0, 0, 0.45f, Mossy);
        else
        {
            m.Tuft(Leaf.Mix(Teal, 0.3f), 1.1f);
            m.Prism(0, 0.8f, 0, 4, 0.09f, 0.4f, Timber);
        }
    }

    /// <summary>
    /// The liquid is 0.02 higher than the bank, so it covers all but a rim 0.3 wide. Enlarged by
    /// 1.25 as a landmark, the pond reaches 4.9 metres, just within the 5 that Draw keeps free.
    /// </summary>
    void Pond(Paint liquid)
    {
        using var _ = m.Stretch(1, 1, 0.62f);
        m.Prism(0, 0, 0, 16, 3.9f, 0.08f, Bank);
        m.Prism(0, 0, 0, 16, 3.6f, 0.1f, liquid);
    }

    void Lily(float x, float z, float size, Paint flower)
    {
        // Lifts the lily to 0.1, the height of the liquid in Pond. The size scales the leaf and
        // the flower together.
        using var _ = m.Transform(x, 0.1f, z, 0, size);
        m.Prism(0, 0, 0, 9, 0.45f, 0.03f, Leaf);
        m.RepeatAround(
            7,
            _ => m.Tube(flower.Glow(0.5f), 4, [(0.03f, 0.03f, 0, 0.03f), (0.18f, 0.16f, 0, 0.08f), (0.26f, 0.4f, 0, 0)])
        );
        m.Ball(0, 0.16f, 0, 0.16f, Ember);
    }

    /// <summary>
    /// The upper block rests on the shaft, so the column is 0.25 taller than the given height.
    /// </summary>
    void Column(float x, float z, float height)
    {
        m.Box(x, 0, z, 0.9f, 0.35f, 0.9f, Mossy);
        m.Prism(x, 0, z, 8, 0.34f, height, StoneWarm.Mix(Moss, 0.2f), 0.9f);
        m.Box(x, height, z, 0.8f, 0.25f, 0.8f, Mossy);
    }
}
