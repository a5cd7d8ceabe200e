/*
 * Draws the contents of labyrinth cells, and the figures and bases for enemies, by adding simple
 * solids to the MeshKit that the caller passes in. Objects stand around the origin with their feet
 * near y = 0 and their front towards +z. Transform scopes move, turn and scale a group of shapes
 * until they are disposed, so shapes added afterwards use the outer coordinates again.
 * BrightnessVariation and Motion are settings of the kit that outlast a single shape, so their
 * order relative to the drawing calls matters. Chest and Treasury share Coffer, and Tent borrows
 * its campfire from LabyrinthStyle.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// The objects in the cells of a labyrinth. Players recognise them from far away by their outline and the colour of
/// their light: gold for treasure, blue for the fountain, violet for bounties and red for the phoenix.
/// </summary>
static class LabyrinthObjects
{
    /// <summary>
    /// The two stone colours shared by the pedestals, the steps, the fountain and the altar. They
    /// mix 12% and 40% of Night into the same stone, so a change to Paint.Stone moves both
    /// together.
    /// </summary>
    static readonly Paint Pale = Paint.Stone.Mix(Paint.Night, 0.12f);
    static readonly Paint Dark = Paint.Stone.Mix(Paint.Night, 0.4f);

    public static void Chest(MeshKit m, Paint wood, Paint metal)
    {
        // The braceless using covers the next statement alone. The coffer is therefore turned and
        // shrunk to 0.6, which makes its 0.96 width about 0.58, while the halo below keeps
        // unscaled coordinates.
        using (m.Transform(0, 0, -0.02f, -14, 0.6f))
            Coffer(m, wood, metal, Paint.Ochre);
        m.Halo(0, 0.28f, 0.1f, 1.3f, Paint.Gold.Shade(0.6f));
    }

    /// <summary>
    /// A chest with fewer triangles than those of <see cref="ChestModels"/>, because many are visible at once and from
    /// far away.
    /// </summary>
    static void Coffer(MeshKit m, Paint wood, Paint metal, Paint fittings)
    {
        const float width = 0.96f;
        const float depth = 0.6f;
        const float height = 0.4f;
        m.Box(0, 0.02f, 0, width, height, depth, wood.Shade(0.92f), 0, 1, wood.Shade(1.05f));
        // This metal edge starts 0.02 below the top of the body's nominal height and stands out
        // 0.03 on each side, so it covers the seam between the body and the lid.
        m.Box(0, height - 0.02f, 0, width + 0.06f, 0.07f, depth + 0.06f, metal, 0);
        Arch(0, width, 0, wood.Shade(1.1f));
        // The straps run up the body and on over the lid. Their arches get 0.03 more radius than
        // the lid, because at equal size the two surfaces would coincide.
        foreach (float x in (float[])[-0.31f, 0.31f])
        {
            m.Box(x, 0, 0, 0.13f, height, depth + 0.05f, metal);
            Arch(x, 0.13f, 0.03f, metal.Shade(1.1f));
        }
        m.Box(0, height - 0.14f, depth / 2 + 0.04f, 0.2f, 0.24f, 0.07f, fittings, 0.02f);
        m.Box(0, height - 0.08f, depth / 2 + 0.08f, 0.05f, 0.1f, 0.02f, Paint.Ink);

        void Arch(float x, float across, float more, Paint paint)
        {
            // The outline of the arch is drawn in x and y, and the plate's thickness lies across
            // it. The quarter turn lays the outline along the depth of the chest, so that "across"
            // becomes a width along x.
            using var _ = m.Transform(x, height + 0.04f, 0, 90);
            // Six points divide a half ellipse into five steps of 36 degrees. For the lid, i = 0
            // gives (0.3, 0) at the front or back edge and i = 1 gives about (0.24, 0.15). No
            // point lies at the very top: i = 2 and i = 3 form a flat ridge at about 0.247.
            var arc = Enumerable
                .Range(0, 6)
                .Select(i => new Vector2((depth / 2 + more) * Cos(PI * i / 5), (0.26f + more) * Sin(PI * i / 5)));
            m.Plate([.. arc], across, paint, 0, paint);
        }
    }

    /// <summary>The last chest of a labyrinth, on steps and surrounded by coins.</summary>
    public static void Treasury(MeshKit m)
    {
        m.Lathe(0, 0, 0, 8, Pale, [(0.46f, 0), (0.46f, 0.05f), (0.4f, 0.06f), (0.4f, 0.12f)]);
        // The coins get stronger differences in brightness than the other shapes. The value is
        // lowered to 0.05 before the coffer is drawn, because the setting would otherwise apply to
        // it too.
        m.BrightnessVariation = 0.12f;
        for (int i = 0; i < 18; i++)
        {
            // A step of 2.4 radians is close to the golden angle of about 137.5 degrees, so
            // successive coins spread around the chest without forming rows.
            float angle = i * 2.4f;
            // Multiplication and remainder are evaluated from left to right, so this is 0.3 +
            // ((0.011 * i) % 0.16). The distance grows to 0.454 at i = 14, then wraps round to
            // 0.305 at i = 15.
            float reach = 0.3f + 0.011f * i % 0.16f;
            using (m.Transform(reach * Sin(angle), 0.12f, reach * Cos(angle), i * 40, 1, m.GetRandom(-15, 15)))
                m.Prism(0, 0, 0, 5, 0.038f, 0.018f, Paint.Gold);
        }
        m.BrightnessVariation = 0.05f;
        using (m.Transform(0, 0.12f, -0.03f, -10, 0.72f))
        {
            Coffer(m, Paint.Red, Paint.Gold.Shade(0.92f), Paint.Gold);
            m.Stud(0, 0.44f, 0.36f, 0.14f, Paint.Water.Glow(0.5f), 6);
            // Five points form a crown on the lid at x = -0.18 to 0.18, with a taller one in the
            // middle. Their feet at 0.68 sink slightly into the flat ridge of the lid, which lies
            // at about 0.44 + 0.247 = 0.687. A lower lid would leave them floating.
            for (int point = 0; point < 5; point++)
                m.Prism((point - 2) * 0.09f, 0.68f, 0, 4, 0.045f, point == 2 ? 0.17f : 0.12f, Paint.Gold, 0);
        }
        m.Halo(0, 0.5f, 0.1f, 2.1f, Paint.Gold);
    }

    /// <summary>
    /// Builds the fountain from the bottom up: the basin, its water, the column with the upper
    /// bowl, the water in that bowl, and five jets that fall from the upper surface to the lower
    /// one. The heights depend on each other. The jets start at 0.555, just above the upper water
    /// at 0.552, and end at 0.2, just inside the lower water, whose top is at 0.202. Moving a water
    /// level therefore means moving the ends of the jets as well.
    /// </summary>
    public static void Fountain(MeshKit m)
    {
        (float, float)[] basin =
        [
            (0.36f, 0),
            (0.34f, 0.05f),
            (0.34f, 0.17f),
            (0.4f, 0.21f),
            (0.32f, 0.22f),
            (0.31f, 0.17f),
        ];
        // The profile climbs the outside, crosses the rim and goes down inside to a radius of
        // 0.31. The water disc has a radius of 0.32 and the same ten sides, so its edge disappears
        // in the inner wall and closes the basin.
        m.Lathe(0, 0, 0, 10, Pale, basin);
        Water(0.19f, 0.32f);
        m.Lathe(0, 0.15f, 0, 8, Pale, [(0.08f, 0), (0.055f, 0.1f), (0.05f, 0.28f), (0.2f, 0.36f), (0.2f, 0.4f)]);
        Water(0.54f, 0.18f);
        m.RepeatAround(
            5,
            _ =>
                m.Tube(
                    Paint.Foam.Shade(0.9f).Glow(0.2f),
                    4,
                    [(0.17f, 0.555f, 0, 0.014f), (0.24f, 0.48f, 0, 0.018f), (0.265f, 0.2f, 0, 0.022f)]
                )
        );
        m.Lathe(0, 0.55f, 0, 6, Paint.Foam.Glow(0.5f), [(0.05f, 0), (0.035f, 0.08f), (0, 0.15f)]);
        m.Halo(0, 0.45f, 0.1f, 1.3f, Paint.Water.Shade(0.55f));

        void Water(float y, float radius)
        {
            // Motion is switched on for the water surface alone. It must return to 0, or the stone
            // column drawn after the lower water would be given the motion as well.
            m.Motion = -0.15f;
            m.Prism(0, y, 0, 10, radius, 0.012f, Paint.Water.Shade(0.85f).Glow(0.3f));
            m.Motion = 0;
        }
    }

    /// <summary>An altar with a star above it.</summary>
    public static void Bounty(MeshKit m)
    {
        m.Box(0, 0, 0, 0.62f, 0.06f, 0.44f, Dark, 0.015f);
        m.Box(0, 0.06f, 0, 0.46f, 0.2f, 0.3f, Pale, 0.02f);
        // The slab begins at 0.255, although the block below it ends at 0.26, so the overlap hides
        // the seam. Its top at 0.305 is also the height at which the candles stand.
        m.Box(0, 0.255f, 0, 0.56f, 0.05f, 0.38f, Pale.Shade(1.1f), 0.015f);
        m.Box(0, 0.1f, 0.155f, 0.2f, 0.205f, 0.02f, Paint.Violet, 0, 1);
        m.Box(0, 0.3f, 0.05f, 0.2f, 0.012f, 0.3f, Paint.Violet);
        using (m.Transform(0, 0.56f, 0, 0, 1, -12))
        {
            var glow = Paint.Violet.Mix(Paint.White, 0.25f).Glow(0.55f);
            m.Torus(0, 0, 0, 0.2f, 0.018f, Paint.Ochre, 14);
            m.Badge(0, 0, 0, glow, Curves.Star(5, 0.17f, 0.075f), 0.05f);
            // The gold star has half the size of the violet one and lies 0.03 further forward, so
            // that the larger star frames it.
            m.Badge(0, 0, 0.03f, Paint.Gold.Glow(0.4f), Curves.Star(5, 0.085f, 0.04f), 0.03f);
        }
        m.Mirror(() => Candle(m, 0.22f, 0.305f, 0.09f));
        m.Halo(0, 0.56f, 0.1f, 1.5f, Paint.Violet);
    }

    /// <summary>
    /// Draws a candle whose foot is at the given point. The flame starts at y + 0.07, the height of
    /// the wax, so both numbers must change together.
    /// </summary>
    static void Candle(MeshKit m, float x, float y, float z)
    {
        m.Prism(x, y, z, 6, 0.022f, 0.07f, Paint.Bone);
        m.Prism(x, y + 0.07f, z, 4, 0.014f, 0.045f, Paint.Ember, 0);
    }

    /// <summary>A golden phoenix with spread wings above a bowl of its blood.</summary>
    public static void Phoenix(MeshKit m)
    {
        (float, float)[] pedestal =
        [
            (0.32f, 0),
            (0.3f, 0.06f),
            (0.14f, 0.1f),
            (0.11f, 0.2f),
            (0.25f, 0.3f),
            (0.25f, 0.34f),
            (0.2f, 0.345f),
        ];
        m.Lathe(0, 0, 0, 8, Dark, pedestal);
        // The top of the blood lies at 0.34, just below the lip of the bowl at 0.345. Its radius
        // of 0.21 is larger than the opening of 0.2, so its edge is hidden under the lip.
        m.Prism(0, 0.325f, 0, 8, 0.21f, 0.015f, Paint.Red.Mix(Paint.Fire, 0.25f).Glow(0.75f));
        using (m.Transform(0, 0.4f, -0.08f))
        {
            var gold = Paint.Ochre.Mix(Paint.Red, 0.18f).Glow(0.2f);
            m.Lathe(0, 0, 0, 7, gold, [(0.045f, 0), (0.095f, 0.1f), (0.05f, 0.24f)]);
            m.Ball(0, 0.29f, 0.02f, 0.11f, gold.Shade(1.1f));
            m.Rod(new(0, 0.285f, 0.06f), new(0, 0.265f, 0.12f), 0.02f, 0, Paint.Ember, 4);
            for (int i = -1; i <= 1; i++)
                m.Rod(new(0, 0.34f, 0.01f), new(i * 0.04f, 0.42f, -0.03f), 0.012f, 0.004f, Paint.Fire, 4);
            m.Mirror(() =>
            {
                // Each feather is drawn upright and then tilted by 22, 46, 70 or 94 degrees, so
                // the four fan out from the shoulder. Their tips shorten from 0.36 to 0.255. A
                // fifth feather would end at 0.22, below its own widest part at 0.24, and turn its
                // point inwards. Mirror supplies the other wing.
                for (int feather = 0; feather < 4; feather++)
                    using (m.Transform(0.06f, 0.17f, -0.01f, 0, 1, 0, -22 - feather * 24))
                        m.BevelledPlate(
                            feather % 2 == 0 ? Paint.Red.Glow(0.3f) : Paint.Fire.Mix(Paint.Red, 0.3f),
                            0.02f,
                            0.012f,
                            [
                                (-0.035f, 0),
                                (-0.045f, 0.24f),
                                (0, 0.36f - feather * 0.035f),
                                (0.045f, 0.24f),
                                (0.035f, 0),
                            ]
                        );
            });
        }
        m.Halo(0, 0.55f, 0.1f, 1.7f, Paint.Red.Mix(Paint.Fire, 0.3f));
    }

    /// <summary>A tent with a campfire.</summary>
    public static void Tent(MeshKit m)
    {
        using (m.Transform(-0.06f, 0, -0.06f, -18))
        {
            const int stripes = 5;
            for (int side = -1; side <= 1; side += 2)
            for (int i = 0; i < stripes; i++)
            {
                // The ridge runs along z from -0.3 to 0.3 and is cut into five strips of 0.12. For
                // i = 1 the strip reaches from -0.18 to -0.06. Even strips are teal, so both ends
                // of the tent have the same colour.
                float from = -0.3f + i * 0.6f / stripes;
                float to = from + 0.6f / stripes;
                var cloth = i % 2 == 0 ? Paint.Teal : Paint.Linen;
                Vector3 low = new(side * 0.3f, 0, from);
                Vector3 lowEnd = low with { Z = to };
                Vector3 high = new(0, 0.5f, from);
                Vector3 highEnd = high with { Z = to };
                m.Quad(low, lowEnd, highEnd, high, cloth);
                m.Quad(lowEnd, low, high, highEnd, cloth.Shade(0.6f));
            }
            // Closes the rear of the tent just inside the cloth, as a dark background for the open
            // front.
            m.Triangle(new(-0.28f, 0, -0.28f), new(0.28f, 0, -0.28f), new(0, 0.47f, -0.28f), Paint.Ink);
            // Each pole leans past the middle, from x = 0.32 at the ground to -0.04 at the top, so
            // the two cross at a height of about 0.52, just above the ridge at 0.5.
            foreach (int side in (int[])[-1, 1])
                m.Rod(new(side * 0.32f, 0, 0.31f), new(side * -0.04f, 0.58f, 0.31f), 0.016f, 0.014f, Paint.Plank, 5);
            m.Triangle(new(-0.3f, 0, 0.3f), new(-0.08f, 0, 0.32f), new(0, 0.5f, 0.3f), Paint.Linen.Shade(0.9f));
            m.Box(0.1f, 0, -0.02f, 0.2f, 0.05f, 0.42f, Paint.Red, 0.015f);
        }
        using (m.Transform(0.28f, 0, 0.26f))
        {
            m.RepeatAround(
                3,
                _ => m.Rod(new(-0.09f, 0.02f, 0), new(0.05f, 0.05f, 0.02f), 0.02f, 0.02f, Paint.Timber, 5)
            );
            LabyrinthStyle.Fire(m, 0, 0.04f, 0, 0.05f, 1.5f);
        }
    }

    /// <summary>A cage with a captive. The bars meet above him, so that he is visible.</summary>
    public static void Cage(MeshKit m)
    {
        m.Lathe(0, 0, 0, 8, Paint.TimberDark, [(0.36f, 0), (0.36f, 0.05f), (0.33f, 0.07f)]);
        Captive(m);
        // Each bar rises straight at a radius of 0.31 and then bends inwards to the axis at 0.76,
        // where all eight meet. The captive has to stay within that radius.
        m.RepeatAround(
            8,
            _ =>
                m.Tube(
                    Paint.Steel,
                    4,
                    [
                        (0.31f, 0.05f, 0, 0.017f),
                        (0.31f, 0.5f, 0, 0.017f),
                        (0.2f, 0.68f, 0, 0.016f),
                        (0, 0.76f, 0, 0.016f),
                    ]
                )
        );
        m.Lathe(0, 0.44f, 0, 8, Paint.Iron.Shade(1.1f), [(0.325f, 0), (0.325f, 0.045f), (0.29f, 0.045f), (0.29f, 0)]);
        m.Torus(0, 0.82f, 0, 0.055f, 0.016f, Paint.Iron, 8);
        m.Box(0, 0.2f, 0.31f, 0.12f, 0.12f, 0.05f, Paint.Ochre, 0.015f);
        m.Halo(0, 0.4f, 0.2f, 1.1f, Paint.Fire.Shade(0.45f));
    }

    /// <summary>
    /// Draws a small figure that fits between the bars. The head is 0.25 across, and the eyes sit
    /// at z = 0.115 so that they just break its surface. The arms end about 0.29 from the axis,
    /// which brings the hands to the bars at 0.31. Changing the radius of the cage therefore means
    /// changing the arms too.
    /// </summary>
    static void Captive(MeshKit m)
    {
        m.Lathe(0, 0.05f, 0, 7, Paint.Green, [(0.15f, 0), (0.09f, 0.22f)]);
        m.Ball(0, 0.38f, 0, 0.25f, Paint.Skin1, 8);
        m.Ellipsoid(0, 0.44f, -0.03f, 0.27f, 0.16f, 0.25f, Paint.Ginger, 2, 8, 4);
        m.Mirror(() =>
        {
            m.Box(0.045f, 0.36f, 0.115f, 0.025f, 0.05f, 0.014f, Paint.Ink);
            m.Rod(new(0.1f, 0.22f, 0.02f), new(0.14f, 0.34f, 0.25f), 0.03f, 0.03f, Paint.Skin1, 5);
        });
    }

    // ---- enemies ----

    /// <summary>Stands for an enemy whom the light has not reached yet. It is as tall as a hero.</summary>
    public static void ShadowFigure(MeshKit m)
    {
        Paint cloth = Paint.Ink.Shade(0.55f).Glow(0.25f);
        Paint eye = Paint.Ember;
        m.Lathe(0, 0, 0, 9, cloth.Shade(0.7f), [(0.62f, 0), (0.46f, 0.5f), (0.5f, 0.95f), (0.28f, 1.15f)], cloth);
        m.Ellipsoid(0, 1.38f, 0.02f, 0.84f, 0.86f, 0.82f, cloth, 2.2f, 8, 4);
        m.Lathe(0, 1.6f, -0.12f, 6, cloth, [(0.3f, 0), (0.14f, 0.24f), (0, 0.42f)]);
        // The dark face reaches z = 0.45, a little beyond the hood at 0.43, and the eyes lie in
        // front of it at 0.455. If this order in depth changed, the hood would swallow the face or
        // the face the eyes.
        m.Ellipsoid(0, 1.32f, 0.28f, 0.58f, 0.56f, 0.34f, Paint.Ink.Shade(0.25f).Glow(0.4f), 2, 6, 4);
        m.Mirror(() =>
        {
            using (m.Transform(0.14f, 1.37f, 0.455f, 0, 1, 0, 20))
                m.Ellipsoid(0, 0, 0, 0.15f, 0.09f, 0.03f, eye, 2, 6, 3);
            m.Tube(cloth, 5, [(0.42f, 0.98f, 0, 0.15f), (0.66f, 0.8f, 0.16f, 0.13f), (0.66f, 0.84f, 0.42f, 0.1f)]);
            // Three claws per hand start 0.06 apart, end 0.1 apart and taper to a point, so they
            // spread like fingers.
            for (int claw = -1; claw <= 1; claw++)
                m.Rod(
                    new(0.66f + claw * 0.06f, 0.84f, 0.48f),
                    new(0.66f + claw * 0.1f, 0.8f, 0.66f),
                    0.035f,
                    0,
                    cloth.Shade(1.5f),
                    4
                );
        });
    }

    /// <summary>Replaces a figure whose model is missing. It is as tall as a hero.</summary>
    public static void WoodenFigure(MeshKit m)
    {
        m.Lathe(0, 0, 0, 10, Paint.Timber, [(0.42f, 0), (0.42f, 0.1f), (0.14f, 0.12f), (0.12f, 0.2f)]);
        m.Lathe(0, 0.16f, 0, 10, Paint.Plank, [(0.3f, 0), (0.34f, 0.1f), (0.2f, 0.75f), (0.14f, 0.82f)]);
        m.Ball(0, 1.32f, 0, 0.78f, Paint.Plank.Shade(1.08f), 10);
        m.Rod(new(-0.4f, 0.7f, 0.02f), new(0.4f, 0.7f, 0.02f), 0.08f, 0.08f, Paint.Timber, 6);
        m.Mirror(() => m.Ellipsoid(0.14f, 1.34f, 0.36f, 0.09f, 0.16f, 0.05f, Paint.TimberDark, 2, 6, 3));
    }

    /// <summary>The round base under a figure. The stronger the enemy, the more points it has.</summary>
    public static void Stand(MeshKit m, Paint paint, int points)
    {
        const int sides = 16;
        // Without variation the sixteen segments of the ring keep one even colour. The setting
        // remains 0 after the method returns, so it also applies to what is drawn next with the
        // same kit.
        m.BrightnessVariation = 0;
        Vector3[] outer = Solids.Circle(sides, 0.38f, 0.006f);
        Vector3[] rim = Solids.Circle(sides, 0.35f, 0.03f);
        Vector3[] inner = Solids.Circle(sides, 0.29f, 0.03f);
        for (int i = 0; i < sides; i++)
        {
            // The remainder joins the last segment to the first: i = 15 gives j = 0. Each segment
            // has a sloping side, a flat rim and a slice of the darker disc, whose centre lies
            // 0.01 below the rim.
            int j = (i + 1) % sides;
            m.Quad(outer[i], outer[j], rim[j], rim[i], paint.Shade(0.7f).Glow(0.2f));
            m.Quad(rim[i], rim[j], inner[j], inner[i], paint.Glow(0.35f));
            m.Triangle(new(0, 0.02f, 0), inner[i], inner[j], paint.Shade(0.35f));
        }
        // The base of each point lies at z = 0.36 and a height of 0.015, where the sloping side
        // still covers it, so only the tip stands out beyond the stand's radius of 0.38.
        m.RepeatAround(
            points,
            _ =>
                m.Triangle(
                    new(-0.05f, 0.015f, 0.36f),
                    new(0.05f, 0.015f, 0.36f),
                    new(0, 0.015f, 0.47f),
                    paint.Glow(0.35f)
                )
        );
    }
}
