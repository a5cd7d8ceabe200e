/*
 * Supplies the snow and lava region's colours, landmarks, fixed features and scattered objects to
 * its base class MapLand. The x coordinate steers the look: grass gives way to snow, then to dark
 * rock and basalt, and crystals, rocks and trees switch paint or chance at x = 1900. Landmarks are
 * delegates that draw around their own origin, while DrawFeatures works in map coordinates and
 * places models with PlaceObject. The methods draw through the inherited `m` and `House`, so a
 * transform set on `m` also moves whatever is drawn until it is disposed.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>Cinder Peaks, from the snow line to the volcano, with a river of soup beside the path.</summary>
sealed class PeaksMap : MapLand
{
    /// <summary>
    /// The river, its highlights and its floating pieces share this width, so that they cover the
    /// same strip.
    /// </summary>
    const float SoupWidth = 4;

    static readonly Paint Snow = White.Mix(Steel, 0.35f);
    static readonly Paint Basalt = Ink.Mix(StoneDark, 0.55f);
    static readonly Paint Lava = Fire.Mix(Red, 0.25f);
    static readonly Paint Soup = GrassDark.Mix(Ochre, 0.35f);

    /// <summary>
    /// Map coordinates from the right down to beyond the left edge. The bridge at (2214, 646) and
    /// the ladles at (1480, 915) and (560, 950) were given positions on this line, so they have to
    /// move with it: at x = 1480 the river is at about y = 911.
    /// </summary>
    static readonly (float X, float Y)[] SoupRiver =
    [
        (2150, 500),
        (2215, 570),
        (2205, 700),
        (2080, 840),
        (1800, 930),
        (1300, 900),
        (800, 960),
        (300, 930),
        (-100, 990),
    ];

    protected override Paint Road => StoneWarm.Mix(Earth, 0.35f);

    /// <summary>
    /// Reading the property builds a new dictionary, but nothing is drawn until a delegate is
    /// invoked.
    /// </summary>
    protected override Dictionary<string, Action> Landmarks =>
        new()
        {
            ["camp_3_1"] = () =>
            {
                // The tent is drawn while the arguments are evaluated. Its result is the height at
                // which the flag stands, at the tent's own x and z.
                House.Flag(-1.4f, Market.Tent(m, -1.4f, -0.4f, 1.4f, Red), -0.4f, Ochre);
                // Two rows of three sacks: i % 3 selects x from 0.9, 1.7 and 2.5, and the
                // whole-number division i / 3 selects z from -0.3 and 0.5.
                for (int i = 0; i < 6; i++)
                {
                    (float, float)[] sack = [(0.2f, 0), (0.42f, 0.3f), (0.3f, 0.6f), (0, 1)];
                    m.Lathe(0.9f + i % 3 * 0.8f, 0, i / 3 * 0.8f - 0.3f, 7, Ochre, sack);
                }
            },
            ["camp_3_2"] = () =>
            {
                // z alternates between -0.6 and 0.4, and the last angle runs -14, -7, 0, 7, 14, so
                // the stones lean symmetrically around the middle one.
                for (int i = 0; i < 5; i++)
                    using (m.Transform(-2.8f + i * 1.4f, 0, i % 2 - 0.6f, 0, 1, 0, i * 7 - 14))
                    {
                        m.Box(0, 0, 0, 1, 1.6f + i % 3 * 0.6f, 0.7f, StoneDark, 0.16f, 0.8f);
                        // The height repeats the stone's own term i % 3 * 0.6, which keeps the
                        // glowing eyes 0.5 below the top of a stone of any height.
                        m.Mirror(() => m.Stud(0.2f, 1.1f + i % 3 * 0.6f, 0.32f, 0.2f, Water.Glow(1)));
                    }
            },
            ["camp_3_3"] = () =>
            {
                using (m.Transform(-1, 0, -1))
                    Mountain(2.8f, 4.4f, StoneDark, White);
                for (int i = 0; i < 4; i++)
                    m.Ball(0.8f + i * 0.8f, 0.7f - i * 0.12f, 0.6f + i % 2 * 0.5f, 1.6f - i * 0.3f, White, 8);
            },
            ["camp_3_4"] = () =>
            {
                Cave(Timber);
                House.Door(0, 1.25f, Green, 1.1f, 1.5f);
                House.Chimney(1.5f, -0.4f, 3.4f);
                House.Lantern(-1.6f, 1.6f);
            },
            ["camp_3_5"] = () =>
            {
                // The steps are 0.66 wide but 0.65 apart, so they overlap and leave no slit. The
                // last one is at x = 2.4 and 0.35 + 8 * 0.36 = 3.23 high, which is why the flame
                // below stands at (2.4, 3.2).
                for (int i = 0; i < 9; i++)
                    m.Box(-2.8f + i * 0.65f, 0, -0.4f, 0.66f, 0.35f + i * 0.36f, 1.8f, StoneDark, 0.05f);
                for (int i = 0; i < 4; i++)
                    Boulder(-1 + i * 1.2f, 1.1f, 0.55f, Ink.Shade(1.3f));
                Fiends.Flame(m, 2.4f, 3.2f, -0.4f, 1.3f);
            },
            ["camp_3_6"] = () =>
            {
                m.RepeatAround(9, i => Fiends.Flame(m, 1.6f, 0, 0, 1.2f + i % 2 * 0.5f));
                (float, float)[] cauldron = [(1, 0), (2, 0.7f), (2.15f, 1.6f), (1.8f, 2.3f), (2.1f, 2.5f)];
                m.Lathe(0, 0.6f, 0, 12, Iron.Shade(0.7f), cauldron, Iron);
                // The soup's surface is at the rim: the cauldron starts at 0.6 and its profile
                // ends at 2.5, which makes 3.1. The radius of 1.8 stays inside the rim's 2.1.
                m.Prism(0, 3.1f, 0, 12, 1.8f, 0.04f, Soup.Glow(0.3f));
                m.RepeatAround(5, i => m.Ball(0.5f + i % 2 * 0.7f, 3.15f, 0, 0.4f, i % 2 == 0 ? Leaf : Autumn));
                m.Rod(new(0.4f, 3, 0), new(2.2f, 5, -0.4f), 0.14f, 0.12f, Plank);
                (float, float, float, float)[] spill =
                [
                    (1.1f, 3, 0.8f, 0.5f),
                    (1.8f, 3.2f, 1.1f, 0.55f),
                    (2.3f, 2.9f, 1.3f, 0.55f),
                    (2.55f, 2, 1.4f, 0.55f),
                    (2.6f, 0, 1.5f, 0.8f),
                ];
                m.Tube(Soup.Shade(1.15f), 10, spill);
                // The foam lies around the last point of the spill, (2.6, 0, 1.5), where the soup
                // meets the ground. Both have to change together.
                using (m.Transform(2.6f, 0, 1.5f))
                    m.RepeatAround(7, i => m.Ball(0.9f, 0.1f, 0, 0.5f + i % 2 * 0.2f, Foam.Mix(Soup, 0.4f)));
            },
            ["camp_3_7"] = () =>
                m.Mirror(() =>
                {
                    m.Box(1.6f, 0, 0, 1.3f, 3, 1.2f, Stone, 0.2f, 0.8f);
                    // The beam spans x from -0.2 to 2, so it overlaps its mirror image in the
                    // middle and closes the gate. It starts at 2.9, slightly inside the pillar,
                    // which is 3 high.
                    m.Box(0.9f, 2.9f, 0, 2.2f, 0.8f, 1.2f, Stone, 0.2f);
                    Fiends.Flame(m, 3, 0, 0.6f, 1.3f);
                }),
            ["camp_3_8"] = Volcano,
            ["grind_crystal"] = () =>
            {
                Cave(Ink);
                foreach (var (x, paint) in new[] { (-2.8f, Water), (-1.3f, Violet), (1.4f, Water), (2.9f, Blossom) })
                    m.Crystals(x, 1.5f, 2.3f, paint);
            },
        };

    /// <summary>
    /// The mixes are layers, and later ones cover earlier ones, so their order matters. Noise is
    /// added to x to make the borders ragged: with noise 0, snow begins at x = 150, and with noise
    /// 0.5 it begins at x = 20, because 0.5 * 260 = 130. Basalt is weakened by noise instead: at x
    /// = 2250 and noise 0.5 its share is 0.5 * 0.75 = 0.375.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float y) =>
        GrassDark
            .Mix(Snow.Mix(Steel, GetNoise(x, y) * 0.7f), InverseLerp(x + GetNoise(x, y) * 260, 150, 380))
            .Mix(StoneDark, InverseLerp(x + GetNoise(x, y) * 500, 1650, 1950))
            .Mix(Basalt, InverseLerp(x, 2000, 2500) * (0.5f + GetNoise(x, y) * 0.5f));

    protected override void DrawFeatures()
    {
        River(SoupWidth, Soup, Ink.Mix(Soup, 0.3f), SoupRiver);
        RiverHighlights(SoupWidth, Foam.Mix(Soup, 0.2f).Glow(0.3f), SoupRiver);
        ScatterInRiver(SoupWidth, SoupVegetable, SoupRiver);
        PlaceObject(2214, 646, 3, () => Bridge(5.8f, Plank), yaw: -33);
        PlaceObject(1480, 915, 3, Ladle);
        PlaceObject(560, 950, 3, Ladle, yaw: 80);
        River(2, Lava, Rust, (2960, 480), (3080, 640), (2900, 860), (2600, 960), (2500, 1160));
        Lake(1360, 760, 260, 90, Foam.Mix(Water, 0.45f), White);
        Lake(2480, 420, 240, 80, Lava, Rust);
        // A row of mountains along the upper edge. `isCold` and `size` are declared inside the
        // loop, so a drawing delegate keeps the values of its own pass even if it runs later. The
        // loop variable x is shared by the passes and therefore must not be used in the delegate.
        for (int x = -40; x < 3300; x += 150)
        {
            bool isCold = x < 1900;
            float size = m.GetRandom(3.6f, 5.4f);
            PlaceObject(
                x,
                m.GetRandom(90, 190),
                size * 0.8f,
                () => Mountain(size, size * 1.35f, isCold ? StoneDark : Basalt, isCold ? White : StoneDark)
            );
        }
    }

    /// <summary>Draws a vegetable, a dumpling or a bubble with its ripples, or nothing.</summary>
    void SoupVegetable()
    {
        // The chances are nested. Of 100 calls about 70 draw nothing, 12 the Autumn slice, 7 the
        // Leaf one with its pale core, 4 the lumpy ball and 6 or 7 the bubble.
        if (!RollChance(0.3f))
            return;
        // The smaller dark disc is 0.01 higher than the pale one and hides its middle, which
        // leaves a pale ring 0.15 wide.
        m.Prism(0, 0, 0, 12, 0.85f, 0.01f, Foam.Mix(Soup, 0.6f));
        m.Prism(0, 0, 0, 12, 0.7f, 0.02f, Soup.Shade(0.85f));
        if (RollChance(0.4f))
            m.Prism(0, 0, 0, 8, 0.5f, 0.12f, Autumn);
        else if (RollChance(0.4f))
        {
            m.Prism(0, 0, 0, 8, 0.45f, 0.1f, Leaf);
            m.Prism(0, 0.1f, 0, 8, 0.26f, 0.03f, Linen);
        }
        else if (RollChance(0.4f))
            m.LumpyBall(0, 0.1f, 0, 0.5f, Linen, 0.5f);
        else
            m.Ball(0, 0.1f, 0, 0.9f, Foam.Mix(Soup, 0.6f), 8);
    }

    /// <summary>A ladle in the soup, with its handle on the bank.</summary>
    void Ladle()
    {
        (float, float)[] bowl = [(0.9f, -0.3f), (1.5f, 0.5f), (1.2f, 0.55f), (1.1f, 0.3f)];
        // The profile starts under the surface at -0.3, rises to the rim at 0.55 and returns
        // inwards to 0.3, so the filling lies lower than the rim.
        m.Lathe(0, 0, 0, 12, Plank, bowl, Soup.Shade(1.2f));
        m.Rod(new(0.9f, 0.4f, -0.9f), new(3.4f, 2.4f, -2.8f), 0.26f, 0.2f, Plank);
    }

    protected override void DrawLargeObject(float x, float y)
    {
        // Objects gather near the edges and in patches of high noise. With an edge fraction of 0.4
        // the chance is 0.2 + 0.45 = 0.65 inside a patch and 0.26 outside.
        if (!RollChance(GetEdgeFraction(y) * 0.5f + (GetNoise(x, y) > 0.72f ? 0.45f : 0.06f)))
            return;
        // The limits are reversed, so the chance falls as x grows: 0.85 at x = 900, 0.425 at 1400
        // and none from 1900 on. If the last roll of this chain fails too, the place stays empty;
        // beyond 1900 that happens to about 24 of 100 objects.
        if (RollChance(InverseLerp(x, 1900, 900) * 0.85f))
            m.SnowyPine(0, 0, m.GetRandom(1.1f, 1.7f));
        else if (RollChance(0.25f))
            Mountain(1.5f, m.GetRandom(2, 3.4f), x < 1900 ? StoneDark : Basalt, x < 1900 ? White : Stone);
        else if (x > 1900 && RollChance(0.2f))
            m.DeadTree(0, 0);
        else if (RollChance(0.6f))
            Boulder(0, 0, m.GetRandom(0.7f, 1.3f), x < 1900 ? Stone : StoneDark);
    }

    protected override void DrawSmallObject(float x, float y)
    {
        if (RollChance(0.5f))
            return;
        // A failed crystal roll falls through to the next cases. At x = 1000 the shares are 22 %
        // crystals, 47 % snow lumps and 31 % boulders.
        if (x > 800 && RollChance(0.22f))
            m.Crystals(0, 0, 1, x < 1900 ? Water : Lava);
        else if (x is > 200 and < 1500 && RollChance(0.6f))
            m.LumpyBall(0, 0, 0, m.GetRandom(0.5f, 0.9f), White, 0.35f);
        else
            Boulder(0, 0, m.GetRandom(0.2f, 0.45f), x < 1900 ? Stone : Basalt);
    }

    /// <summary>
    /// The shared rock of two landmarks. Callers put their own things in front of the mouth, whose
    /// middle is at z = 0.95, such as the door at z = 1.25.
    /// </summary>
    void Cave(Paint mouth)
    {
        foreach (var (x, size) in new[] { (-2.1f, 1.6f), (2.1f, 1.7f), (0, 2.3f) })
        {
            m.LumpyBall(x, size * 0.5f, -1, size, StoneDark, 1.05f);
            // The snow cap's height and size are both multiples of the rock's size, so it stays on
            // top when a rock is resized.
            m.LumpyBall(x, size * 1.32f, -1, size * 0.6f, White, 0.35f);
        }
        m.Ellipsoid(0, 0.7f, 0.95f, 1.8f, 2.2f, 0.6f, mouth, 2.6f, 8, 4);
    }

    void Volcano()
    {
        // The move lasts until the method ends. It takes the whole mountain back, because its foot
        // has a radius of 6.4.
        using var _ = m.Transform(0, 0, -3);
        m.Lathe(0, 0, 0, 9, Basalt, [(6.4f, 0), (4.2f, 2.4f), (2.6f, 5.4f), (2, 7.2f)], StoneDark);
        m.Prism(0, 7.2f, 0, 9, 1.6f, 0.06f, Lava);
        // The streams follow the profile above. They start inside the crater, about 1.84 from the
        // axis where the rim is at 2, and end with thickness 0 on the slope: even ones at height
        // 3.6, about 3.5 from the axis, odd ones lower at 2.6 and about 4 from it. A changed
        // profile needs new points here.
        m.RepeatAround(
            4,
            i =>
                m.Tube(
                    Lava,
                    4,
                    [
                        (1.3f, 7.2f, 1.3f, 0.4f),
                        (1.8f, 5.4f, 1.75f, 0.3f),
                        (2.4f + i % 2 * 0.4f, 3.6f - i % 2, 2.5f + i % 2 * 0.4f, 0),
                    ]
                )
        );
    }
}
