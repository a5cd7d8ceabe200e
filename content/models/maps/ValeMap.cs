/*
 * Supplies the colours, landmarks, fixed features and scattered plants of a green landscape to its
 * base class MapLand. The x coordinate sets the mood: the hall, towers and most cottages are near
 * the left edge, fields follow, and from x = 2200 on the ground darkens and the wood thickens.
 * Landmark delegates draw around their own origin, and DrawFeatures places models at map
 * coordinates. Fold and Beast are shared by several landmarks, and the drawing goes through the
 * inherited `m` and `House`, so a transform on `m` applies to both until it is disposed.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>Clover Vale: from the town's gate over the river and the fields into the old wood.</summary>
sealed class ValeMap : MapLand
{
    protected override Paint Road => Path;

    protected override Dictionary<string, Action> Landmarks =>
        new()
        {
            ["camp_1_1"] = Picnic,
            ["camp_1_2"] = () => Fold(5),
            ["camp_1_3"] = () =>
            {
                House.GabledHouse(0.8f, 0, 2, 2, Brick, [WallMaterial.Boards], 0);
                // A striped bar of five pieces that rises by 0.12 per piece towards the post at x
                // = -0.7. The pieces are 0.56 wide and 0.55 apart, so they touch.
                for (int i = 0; i < 5; i++)
                    m.Box(-3.2f + i * 0.55f, 0.9f + i * 0.12f, 1, 0.56f, 0.24f, 0.2f, i % 2 == 0 ? Red : Linen);
                m.Box(-0.7f, 0, 1, 0.3f, 1.6f, 0.3f, Timber);
            },
            ["camp_1_4"] = Mill,
            ["camp_1_5"] = () =>
            {
                House.Wing(0, -0.6f, 4.2f, 2.4f, Red, [WallMaterial.Boards], 0);
                // Eight sacks in two heaps: i % 2 selects the side, i / 2 % 3 the place in the row
                // and i / 6 the layer. So i = 5 lies on the ground at x = 5 - 2.9 + 1 = 3.1, while
                // i = 6 lies at height 1 on the first sack of the left heap, at x = -2.9.
                for (int i = 0; i < 8; i++)
                    m.Ellipsoid(
                        i % 2 * 5 - 2.9f + i / 2 % 3 * 0.5f,
                        0.4f + i / 6 * 0.6f,
                        1.2f,
                        0.7f,
                        0.9f,
                        0.6f,
                        White,
                        2.6f,
                        6,
                        4
                    );
            },
            ["camp_1_6"] = () => Farm.Draw(House, 3),
            ["camp_1_7"] = () =>
            {
                using (m.Transform(0, 0.7f, 0, 15, 1, 0, 9))
                    m.Box(0, 0, 0, 2.8f, 0.7f, 1.5f, Plank);
                House.Wheel(0.8f, 0.7f, 0.9f, 0.7f, Timber);
                foreach (var (x, paint) in new[] { (-0.6f, Teal), (0.4f, Blossom) })
                    m.Ellipsoid(x, 1.7f, 0, 1.2f, 1, 1.1f, paint, 2.6f, 6, 4);
                House.Barrel(-2.4f, 0.5f, 1.3f);
                House.Crate(2.5f, 0.4f, 0.8f, 20);
            },
            ["camp_1_8"] = () => m.Mirror(() => Oak(2, 0, 1.9f)),
            ["camp_1_9"] = () =>
                m.RepeatAround(11, i => m.Toadstool(2.6f, 0, 0.9f + i % 3 * 0.2f, i % 2 == 0 ? Red : Ochre)),
            ["camp_1_10"] = () =>
                m.Mirror(() =>
                {
                    // Half of a palisade; Mirror adds the other half and leaves the passage in the
                    // middle. The pales are 0.45 apart with a radius of 0.24, so they overlap
                    // slightly and form a closed wall.
                    for (int i = 0; i < 6; i++)
                    {
                        (float, float)[] pale = [(0.24f, 0), (0.24f, 1.7f + i % 2 * 0.3f), (0, 2.4f)];
                        // The shoulder alternates between 1.7 and 2, but the points all end at
                        // 2.4.
                        m.Lathe(1.1f + i * 0.45f, 0, 0, 5, Plank, pale);
                    }
                    m.Toadstool(1.2f, -0.8f, 2.6f, Red);
                }),
            ["camp_1_11"] = Stump,
            ["side_1_1"] = () =>
            {
                House.Shed(-1, 0, 2.2f, 1.6f, 1.7f, Blue);
                m.Box(1.5f, 0, 0.4f, 0.2f, 1.2f, 0.2f, Timber);
                m.Box(1.5f, 1.2f, 0.4f, 0.9f, 0.8f, 0.7f, Red, 0.12f);
            },
            ["grind_wood"] = () =>
            {
                // A pile: three logs, two on them, and one on top.
                (float Along, float Up)[] logs =
                [
                    (0, 0.4f),
                    (1, 0.4f),
                    (2, 0.4f),
                    (0.5f, 1.05f),
                    (1.5f, 1.05f),
                    (1, 1.7f),
                ];
                // `along` counts in steps of 0.8. The half steps of the upper layers put a log
                // above the gap between two lower ones: the ground layer is at -1.6, -0.8 and 0,
                // the next at -1.2 and -0.4.
                foreach (var (along, up) in logs)
                    using (m.Transform(-1.6f + along * 0.8f, 0, 0, 75))
                        Goods.Log(m, 0, up, 0, 2.8f, 0.42f);
                m.Pine(2.4f, -0.6f, 1.7f, Pine);
            },
            ["grind_hide"] = () =>
            {
                House.Fence(Timber, 0.9f, (-3.4f, 1.2f), (-3.2f, -1.8f), (3.2f, -1.8f), (3.4f, 1.2f));
                // The same animal as in the fold, but with a dark coat. The numbers are x, z and
                // yaw.
                foreach (var (x, z, yaw) in new[] { (-1.8f, 0, 60), (0.3f, -0.6f, -50), (2, 0.5f, -80) })
                    Beast(x, z, yaw, TimberDark, Blossom);
            },
            ["grind_wool"] = () => Fold(7),
        };

    /// <summary>
    /// Noise varies the meadow between a quarter and more of GrassSun. The dark tone of the wood
    /// comes on top and grows with x: at x = 2650, halfway, its share is 0.275.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float y) =>
        GrassDark.Mix(GrassSun, 0.25f + GetNoise(x, y) * 0.6f).Mix(Pine, InverseLerp(x, 2200, 3100) * 0.55f);

    protected override void DrawFeatures()
    {
        // The river crosses the map from above its upper edge, at y = -80, downwards. The bridge
        // stands near its point (1165, 590) and must be moved along with it.
        River(
            3.6f,
            Water,
            Foam.Mix(Path, 0.5f),
            (1200, -80),
            (1130, 180),
            (1190, 400),
            (1165, 590),
            (1260, 800),
            (1220, 1160)
        );
        PlaceObject(1166, 592, 3, () => Bridge(5.5f, Plank), yaw: 22);
        Lake(2620, 900, 380, 120, Water.Mix(Teal, 0.4f), GrassSun);
        PlaceObject(90, 470, 6, () => Hall.Draw(House, 3), 1.15f);
        // The third number selects the cottage's variant.
        var cottages = new[]
        {
            (230, 330, 0),
            (60, 250, 1),
            (70, 790, 2),
            (200, 880, 3),
            (400, 280, 1),
            (1480, 920, 0),
        };
        // A foreach loop has new variables in every pass, so the delegate may use x and `number`
        // even if it runs later. The test x < 300 is true for the four cottages nearest to the
        // left edge.
        foreach (var (x, y, number) in cottages)
            PlaceObject(x, y, 2.6f, () => Cottage.Draw(House, number, x < 300), 1.15f);
        // Two towers with a free passage of 130 map units between them. The one with the smaller y
        // is 3.4 high, the other 1.4.
        foreach (int y in (int[])[585, 715])
            PlaceObject(215, y, 2, () => House.SpiredTower(0, 0, 0.85f, y < 600 ? 3.4f : 1.4f, StoneWarm, Blue));
        var fields = new[]
        {
            (420, 880),
            (440, 950),
            (1400, 770),
            (1660, 940),
            (1690, 1010),
            (2160, 330),
            (2190, 400),
            (560, 200),
        };
        foreach (var (x, y) in fields)
            PlaceObject(x, y, 3.4f, () => Farm.Wheat(m, -2.6f, -0.6f, 15), 1.2f);
        foreach (var (x, y) in new[] { (590, 960), (1830, 990), (1450, 690), (2330, 380) })
            PlaceObject(x, y, 1, () => Farm.Haystack(m, 0, 0), 1.3f);
    }

    protected override void DrawLargeObject(float x, float y)
    {
        // How deep in the wood the place is: 0 at x = 2200, 0.5 at 2450 and 1 at 2700. It raises
        // the density here and changes the choice, size and colour of the plants below.
        float wood = InverseLerp(x, 2200, 2700);
        // For example, halfway into the wood with an edge fraction of 0.5 and low noise, the
        // chance is 0.4 + 0.275 + 0.03 = 0.705.
        if (!RollChance(GetEdgeFraction(y) * 0.8f + wood * 0.55f + (GetNoise(x, y) > 0.82f ? 0.4f : 0.03f)))
            return;
        // Outside the wood the split is 20 % pines and 80 % trees. Deep in it, it is 10 % giant
        // toadstools, 36 % pines and 54 % trees.
        if (RollChance(wood * 0.1f))
            m.Toadstool(0, 0, m.GetRandom(1.4f, 2.4f), RollChance(0.6f) ? Red : Ochre);
        else if (RollChance(0.2f + wood * 0.2f))
            m.Pine(0, 0, m.GetRandom(1.2f, 1.7f), Pine);
        else
            m.Tree(
                0,
                0,
                m.GetRandom(1.1f, 1.5f) + wood * 0.3f,
                RollChance(0.85f) ? Plants.GetCrownPaint((int)m.GetRandom(0, 4)).Mix(Pine, wood * 0.4f) : Accent()
            );

        // Rolled when a tree doesn't get a normal crown. From a wood value of 0.5 on the result is
        // Autumn, so blossoming trees stay out of the deep wood.
        Paint Accent() => RollChance(0.5f + wood) ? Autumn : Blossom;
    }

    protected override void DrawSmallObject(float x, float y)
    {
        // The rolls follow one another, so a later chance applies to what the earlier ones left
        // over. Up to x = 1500 there are no toadstools, and tufts and flowers get about 41 % each.
        // At x = 2450 toadstools take about 17 %, and tufts and flowers drop to 33 % each.
        if (RollChance(0.12f))
            m.Bush(0, 0, m.GetRandom(0.9f, 1.4f), Leaf);
        else if (RollChance(0.06f))
            Boulder(0, 0, m.GetRandom(0.3f, 0.6f), Stone);
        else if (RollChance(InverseLerp(x, 1500, 3400) * 0.4f))
            m.Toadstool(0, 0, 0.55f, Red);
        else if (RollChance(0.5f))
            m.Tuft(GrassSun, 0.5f);
        else
            Flowers(x);
    }

    void Picnic()
    {
        // A blanket of 4 × 4 squares. Adding the row i / 4 shifts the pattern by one square per
        // row: i = 0 is red and i = 4, next to it in the second row, is linen. With i alone the
        // blanket would have stripes.
        for (int i = 0; i < 16; i++)
            m.Box(i % 4 * 0.6f - 1.8f, 0, i / 4 * 0.6f - 0.6f, 0.6f, 0.06f, 0.6f, (i + i / 4) % 2 == 0 ? Red : Linen);
        House.Barrel(-1.2f, -0.2f);
        using (m.Transform(-0.3f, 0.3f, 0.5f, pitch: -50))
            Farm.Emblem(m);
        m.Tree(1.8f, -0.6f, 1.5f, Blossom);
    }

    /// <summary>
    /// Needs at least two sheep, because the spacing divides by sheep - 1. They are spread from x =
    /// -2.4 to 2.4, so five are 1.2 apart and seven 0.8. z alternates between -1 and 0.6, so that
    /// neighbours don't overlap.
    /// </summary>
    void Fold(int sheep)
    {
        House.Fence(Linen, 0.8f, (-3.4f, 1.2f), (-3.2f, -2), (3.2f, -2), (3.4f, 1.2f));
        for (int i = 0; i < sheep; i++)
            Beast(-2.4f + i * 4.8f / (sheep - 1), i % 2 * 1.6f - 1, i * 77 - 60, White, Ink);
    }

    void Beast(float x, float z, float yaw, Paint coat, Paint face)
    {
        // Disposed at the end of the method, so the position and yaw apply to body, head and legs
        // together.
        using var _ = m.Transform(x, 0, z, yaw);
        m.Ellipsoid(0, 0.62f, 0, 0.9f, 0.8f, 1.25f, coat, 2.4f, 7, 4);
        m.Ellipsoid(0, 0.75f, 0.68f, 0.42f, 0.42f, 0.5f, face, 2.4f, 6, 4);
        // One leg off the centre on both axes, repeated by quarter turns, gives the four corners.
        // The legs are 0.4 high and reach into the body, which starts at about 0.22.
        m.RepeatAround(4, _ => m.Box(0.24f, 0, 0.24f, 0.14f, 0.4f, 0.14f, Ink));
    }

    void Mill()
    {
        m.Prism(0, 0, 0, 8, 1.45f, 3.6f, Plaster, 0.7f);
        // The roof starts at 3.6, the height of the tower below it.
        m.Spire(0, 3.6f, 0, 8, 1.1f, 1.6f, Red);
        House.Door(0, 1.3f, Timber);
        // Four sails around a hub at height 3.5, just in front of the tower. The 35 degrees keep
        // the cross from standing upright.
        for (int i = 0; i < 4; i++)
            using (m.Transform(0, 3.5f, 1.45f, roll: i * 90 + 35))
            {
                m.Box(0, 0, 0, 0.14f, 2.9f, 0.12f, TimberDark);
                // The cloth covers x from 0.05 to 0.75, so it hangs on one side of its arm, as on
                // a real windmill.
                m.Box(0.4f, 0.7f, 0, 0.7f, 2.1f, 0.06f, Linen);
            }
        House.Wing(2.5f, 0, 2.2f, 1.9f, Thatch, [WallMaterial.Timbered]);
    }

    void Oak(float x, float z, float size)
    {
        using var _ = m.Transform(x, 0, z);
        // Five roots around the trunk. They get thicker inwards, from 0.12 to 0.32, and their
        // outer ends are at y = -0.1, so that they vanish into the ground.
        m.RepeatAround(
            5,
            _ => m.Tube(TimberDark, 5, [(1.2f, -0.1f, 0, 0.12f), (0.55f, 0.3f, 0, 0.26f), (0.15f, 1.2f, 0, 0.32f)])
        );
        m.Tree(0, 0, size, Leaf.Mix(Pine, 0.4f));
    }

    void Stump()
    {
        // Moves the whole stump back until the method ends, since its foot has a radius of 3.
        using var _ = m.Transform(0, 0, -1.2f);
        m.Lathe(0, 0, 0, 10, Timber, [(3, 0), (2.2f, 0.8f), (2, 3.6f)], Plank);
        // Splinters along the broken edge, with heights of 0.9, 1.35 and 1.8 in turn. They start
        // at 3.5, below the stump's top at 3.6, so that no gap shows.
        m.RepeatAround(9, i => m.Prism(1.75f, 3.5f, 0, 4, 0.5f, 0.9f + i % 3 * 0.45f, Timber, 0.1f));
        m.Ellipsoid(0, 0.9f, 2.1f, 1.5f, 2.2f, 0.9f, Ink, 2.6f, 8, 4);
        House.Flag(0, 4.6f, 0, Wine);
        // The flag's pole. It starts inside the wood at 3 and ends at 4.8, just above the flag's
        // position at 4.6.
        m.Prism(0, 3, 0, 5, 0.08f, 1.8f, TimberDark);
        m.Mirror(() =>
        {
            House.Banner(1.3f, 3.1f, 1.85f, Wine, 1.5f);
            m.Toadstool(3.3f, 1, 2, Red);
        });
    }
}
