/*
 * Keeps a table from short names to drawing actions and offers each entry to a ModelList under a
 * name with the prefix "magic_". AddModels does not draw by itself: it passes a factory that
 * creates a MeshKit, runs the action on it and converts the result to a scenery model. Simple
 * shapes are written straight into the table, and longer ones are the static methods below it.
 * Those methods draw around the local origin and share nothing but the paints, so an entry can be
 * changed without touching the others unless it uses a common helper such as Ring or IceSpike.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// The models for the effects of spells, skills and auras, in metres. A unit is 1.6 high, and its cell is 1.4 wide. All
/// of them glow a little, so that players notice them in a fight.
/// </summary>
sealed class EffectModels : IModelProvider
{
    static readonly Paint Ice = Paint.Foam.Mix(Paint.Water, 0.25f).Glow(0.55f);
    static readonly Paint DeepIce = Paint.Water.Mix(Paint.Foam, 0.3f).Glow(0.45f);
    static readonly Paint Star = Paint.Ember;
    static readonly Paint Vine = Paint.Leaf.Shade(0.95f).Glow(0.2f);
    static readonly Paint Bubble = Paint.Potion.Mix(Paint.Leaf, 0.3f).Glow(0.5f);

    /// <summary>
    /// The key becomes part of the model's name, so renaming one renames the model. This
    /// initializer assigns through the indexer, so a repeated key would silently replace the
    /// earlier entry instead of throwing.
    /// </summary>
    static readonly Dictionary<string, Action<MeshKit>> All = new()
    {
        ["star"] = m => m.BevelledPlate(Star, 0.12f, 0.06f, Curves.Star(5, 0.24f, 0.11f), Paint.Gold.Glow(0.7f)),
        ["spark"] = m => m.BevelledPlate(Paint.White.Glow(0.9f), 0.1f, 0.03f, Curves.Star(4, 0.26f, 0.06f)),
        ["plus"] = m =>
            m.BevelledPlate(
                Paint.Potion.Glow(0.7f),
                0.12f,
                0.04f,
                [
                    (0.07f, 0.07f),
                    (0.07f, 0.22f),
                    (-0.07f, 0.22f),
                    (-0.07f, 0.07f),
                    (-0.22f, 0.07f),
                    (-0.22f, -0.07f),
                    (-0.07f, -0.07f),
                    (-0.07f, -0.22f),
                    (0.07f, -0.22f),
                    (0.07f, -0.07f),
                    (0.22f, -0.07f),
                    (0.22f, 0.07f),
                ],
                Paint.Leaf.Glow(0.6f)
            ),
        ["leaf"] = m =>
            m.BevelledPlate(
                Paint.GrassSun.Glow(0.5f),
                0.06f,
                0.03f,
                Curves.MirrorOutline((0, -0.22f), (0.11f, -0.02f), (0, 0.22f))
            ),
        ["drop"] = m =>
            m.Lathe(
                0,
                -0.16f,
                0,
                6,
                Paint.GrassSun.Mix(Paint.Potion, 0.5f).Glow(0.7f),
                [(0.02f, 0), (0.07f, 0.06f), (0.05f, 0.14f), (0.005f, 0.36f)]
            ),
        ["flake"] = m =>
            m.RepeatAround(
                1,
                _ =>
                {
                    // Each bar runs through the centre, from -0.2 to 0.2, so three bars at 0, 60
                    // and 120 degrees make the six arms of a flake.
                    for (int i = 0; i < 3; i++)
                        using (m.Transform(0, 0, 0, roll: i * 60))
                            m.Box(0, -0.2f, 0, 0.05f, 0.4f, 0.05f, Ice);
                }
            ),
        ["tongue"] = m => Flame(m, 0.16f, 0.5f),
        ["bubble"] = m => m.Ball(0, 0, 0, 0.24f, Bubble, 7),

        ["ring"] = m => Ring(m, 0.86f, 1, 0.02f, Paint.White.Glow(0.9f)),
        ["circle"] = m => Ring(m, 0.94f, 1, 0.02f, Paint.White.Glow(0.9f)),
        ["disc"] = m => Ring(m, 0.01f, 1, 0.02f, Paint.White.Glow(0.85f)),
        ["crater"] = Crater,
        ["dome"] = m =>
            m.Lathe(
                0,
                0,
                0,
                10,
                Paint.White.Glow(0.75f),
                [(1, 0), (0.93f, 0.38f), (0.7f, 0.72f), (0.36f, 0.94f), (0.02f, 1)]
            ),
        ["beam"] = m =>
            m.Lathe(0, 0, 0, 8, Paint.Lamp.Mix(Paint.White, 0.4f), [(0.5f, 0), (0.42f, 2), (0.3f, 5)], null),

        ["ice"] = m => Spikes(m, 5, 0.2f, 0.95f),
        ["ice_ring"] = m => m.RepeatAround(12, i => IceSpike(m, 1, 0, 0.085f, i % 2 == 0 ? 0.75f : 0.5f, lean: 20)),
        ["ice_field"] = m =>
        {
            // Three rings hold 11 + 7 + 3 = 21 spikes. Odd spikes stand closer to the centre, and
            // only each third one has the full height, which breaks up the pattern. In the outer
            // ring, spike 1 stands at 0.86 * 0.86 = 0.74 and is 1.1 * 0.65 = 0.715 high.
            foreach (var (count, radius, height) in new[] { (11, 0.86f, 1.1f), (7, 0.5f, 0.85f), (3, 0.18f, 1.2f) })
                m.RepeatAround(
                    count,
                    i =>
                        IceSpike(
                            m,
                            radius * (i % 2 == 0 ? 1 : 0.86f),
                            0.06f * radius,
                            0.055f,
                            height * (i % 3 == 0 ? 1 : 0.65f),
                            lean: 7
                        )
                );
        },
        ["ice_feet"] = m => m.RepeatAround(7, i => IceSpike(m, 0.44f, 0, 0.1f, i % 2 == 0 ? 0.5f : 0.34f, lean: -14)),
        ["vines"] = Vines,
        ["stones"] = m =>
            m.RepeatAround(
                6,
                i => m.Ellipsoid(0.62f, 0.08f, 0, 0.26f, 0.24f, 0.24f, Paint.StoneWarm.Shade(0.9f), 2.4f, 7, 4)
            ),
        ["boulder"] = m => m.Ellipsoid(0, 0.34f, 0, 0.72f, 0.66f, 0.68f, Paint.Stone, 2.8f, 8, 5, Paint.StoneWarm),

        ["bomb"] = Bomb,
        ["barrel"] = Barrel,
        ["scrap"] = m =>
        {
            m.BevelledPlate(
                Paint.Steel.Glow(0.25f),
                0.06f,
                0.02f,
                [(-0.07f, -0.2f), (0.07f, -0.2f), (0.08f, 0.14f), (0, 0.26f), (-0.08f, 0.14f)]
            );
            // The top of this bar is at -0.19, just past the blade's lower edge at -0.2, so the
            // two join without a gap.
            m.Box(0, -0.24f, 0, 0.26f, 0.05f, 0.07f, Paint.Gold.Glow(0.3f));
        },
        ["shell"] = m =>
            m.BevelledPlate(
                Paint.Red.Mix(Paint.Fire, 0.25f).Glow(0.25f),
                0.08f,
                0.03f,
                [(-0.2f, -0.12f), (0.12f, -0.2f), (0.22f, 0.08f), (-0.04f, 0.22f)],
                Paint.Linen.Glow(0.3f)
            ),
        ["whirl"] = Whirl,
        ["hook"] = Hook,
        ["rope"] = m =>
        {
            // Five pieces of 0.2 make a rope exactly one metre long, from the origin along +z.
            // Each piece starts where the last one ends, and the colour alternates.
            for (int i = 0; i < 5; i++)
                m.Rod(
                    new(0, 0, i * 0.2f),
                    new(0, 0, (i + 1) * 0.2f),
                    0.05f,
                    0.05f,
                    i % 2 == 0 ? Paint.Leather : Paint.Plank,
                    5
                );
        },
        ["shield"] = m =>
        {
            // Only one half of the outline is listed. The first and last points have x 0, so they
            // lie on the mirror axis and the halves meet there.
            var shape = Curves.MirrorOutline((0, -0.26f), (0.17f, -0.08f), (0.2f, 0.2f), (0, 0.25f));
            m.BevelledPlate(Paint.Blue.Glow(0.35f), 0.1f, 0.05f, shape, Paint.Gold.Glow(0.5f));
        },
        ["banner"] = m =>
        {
            m.Rod(new(0, 0, 0), new(0, 1.5f, 0), 0.035f, 0.035f, Paint.Timber, 5);
            m.Ball(0, 1.52f, 0, 0.14f, Paint.Gold.Glow(0.5f));
            // This transform lasts to the end of the action, so the pole and its knob must be
            // drawn before it. The cloth then reaches from 1.08 - 0.3 = 0.78 up to 1.42, below the
            // top of the pole at 1.5.
            using var flag = m.Transform(0, 1.08f, 0);
            m.BevelledPlate(
                Paint.Red.Glow(0.35f),
                0.05f,
                0.02f,
                [(0.02f, -0.3f), (0.62f, -0.3f), (0.46f, 0), (0.62f, 0.34f), (0.02f, 0.34f)],
                Paint.Gold
            );
        },
        ["wing"] = m =>
            m.BevelledPlate(Paint.Ember, 0.06f, 0.03f, [(0, 0), (0.34f, 0.18f), (0.16f, 0), (0.34f, -0.18f)]),
        ["anger"] = m =>
        {
            // The bar widens upwards from y 0. The ball below it ends at -0.15 + 0.1 = -0.05,
            // which leaves the small gap of an exclamation mark.
            m.BevelledPlate(
                Paint.Red.Glow(0.55f),
                0.14f,
                0.05f,
                [(-0.07f, 0), (0.07f, 0), (0.15f, 0.46f), (-0.15f, 0.46f)],
                Paint.Red.Glow(0.6f)
            );
            m.Ball(0, -0.15f, 0, 0.2f, Paint.Red.Glow(0.55f));
        },
        ["aim"] = m =>
        {
            // The bars are laid out in the upright xy plane, and this pitch turns the whole
            // drawing so that they lie flat. The rolls below work inside the pitched frame, so
            // they spread the bars around the centre of the mark.
            using var flat = m.Transform(0, 0, 0, pitch: -90);
            m.Torus(0, 0, 0, 0.42f, 0.045f, Paint.Gold.Glow(0.8f), 14);
            for (int i = 0; i < 4; i++)
                using (m.Transform(0, 0, 0, roll: i * 90))
                    m.Box(0, 0.24f, 0, 0.07f, 0.32f, 0.06f, Paint.White.Glow(0.8f));
        },
        ["plate"] = m =>
            m.BevelledPlate(
                Paint.Gold.Glow(0.45f),
                0.08f,
                0.04f,
                Curves.MirrorOutline((0, -0.24f), (0.2f, -0.12f), (0.2f, 0.12f), (0, 0.24f)),
                Paint.White.Glow(0.5f)
            ),
        ["feather"] = m =>
            m.BevelledPlate(
                Paint.Fire,
                0.05f,
                0.03f,
                Curves.MirrorOutline((0, -0.3f), (0.09f, -0.1f), (0.07f, 0.16f), (0, 0.32f)),
                Paint.Ember
            ),
        ["cap"] = m =>
        {
            // The stem runs from -0.14 to 0.02, so its end is hidden inside the cap, whose rim is
            // at 0.
            m.Lathe(0, -0.14f, 0, 7, Paint.Bone, [(0.07f, 0), (0.06f, 0.16f)]);
            m.Lathe(0, 0, 0, 8, Paint.White.Glow(0.2f), [(0.2f, 0), (0.19f, 0.08f), (0.1f, 0.17f), (0.01f, 0.2f)]);
        },
    };

    /// <summary>
    /// Registers one factory per table entry. The loop variables are new in each round, so each
    /// factory keeps its own draw action.
    /// </summary>
    public void AddModels(ModelList all)
    {
        foreach (var (kind, draw) in All)
            all.Add(
                "magic_" + kind,
                name =>
                {
                    // The kit is created inside the factory, so each run starts with an empty mesh
                    // and no geometry or transform leaks from one model into another.
                    var m = new MeshKit();
                    draw(m);
                    return m.ToSceneryModel(name);
                }
            );
    }

    /// <summary>
    /// Builds a flame from two turned shapes, with sizes given as shares of width and height. The
    /// outer one is widest at a quarter of its height: for a width of 0.16 and a height of 0.5,
    /// that is a radius of 0.16 at y 0.125. The tip ends at a radius of 0.005, not in a single
    /// point.
    /// </summary>
    static void Flame(MeshKit m, float width, float height)
    {
        (float, float)[] tongue =
        [
            (width * 0.5f, 0),
            (width, height * 0.25f),
            (width * 0.62f, height * 0.6f),
            (0.005f, height),
        ];
        m.Lathe(0, 0, 0, 6, Paint.Fire, tongue);
        (float, float)[] ember = [(width * 0.3f, 0), (width * 0.5f, height * 0.18f), (0.005f, height * 0.6f)];
        // The ember is moved forward by half the width, and its own radius reaches the same
        // amount, so it comes through the outer flame on the +z side. Centred, it would be hidden
        // inside.
        m.Lathe(0, 0.02f, width * 0.5f, 5, Paint.Ember, ember);
    }

    /// <summary>
    /// Builds a flat band between two radii at height y from 28 quads. The inner radius may be tiny
    /// but not zero: the "disc" entry passes 0.01, which looks closed while its quads keep four
    /// corners.
    /// </summary>
    static void Ring(MeshKit m, float inner, float outer, float y, Paint paint)
    {
        const int sides = 28;
        for (int i = 0; i < sides; i++)
        {
            // Side 28 gives a full turn and so lands on side 0 again, apart from rounding. That is
            // why i + 1 needs no modulo.
            Vector3 At(int side, float radius) =>
                new(radius * Cos(side * Tau / sides), y, radius * Sin(side * Tau / sides));
            // This order of corners makes the face point up, towards +y. Reversing it would turn
            // the ring to face the ground.
            m.Quad(At(i, inner), At(i + 1, inner), At(i + 1, outer), At(i, outer), paint);
        }
    }

    /// <summary>Cracks that spread one metre from the centre.</summary>
    static void Crater(MeshKit m)
    {
        // Each crack is drawn along +x and then turned into place. It is a quad that narrows from
        // 0.12 to 0.09, followed by a triangle that shares the quad's far edge and runs to a
        // point. The points all lie at y 0.025, which keeps the cracks clear of the ground plane.
        m.RepeatAround(
            7,
            i =>
            {
                float reach = i % 2 == 0 ? 1 : 0.72f;
                // The waist moves sideways by bend and the tip by the opposite amount, so the
                // crack has a kink. With a bend of 0.1, they lie at z 0.1 and -0.1.
                float bend = m.GetRandom(-0.14f, 0.14f);
                Vector3 waist = new(reach * 0.5f, 0.025f, bend);
                Vector3 tip = new(reach, 0.025f, -bend);
                m.Quad(
                    new(0.05f, 0.025f, 0.06f),
                    waist + new Vector3(0, 0, 0.045f),
                    waist - new Vector3(0, 0, 0.045f),
                    new(0.05f, 0.025f, -0.06f),
                    Paint.White
                );
                m.Triangle(waist + new Vector3(0, 0, 0.045f), tip, waist - new Vector3(0, 0, 0.045f), Paint.White);
            }
        );
    }

    /// <summary>
    /// Sets one upright spike in the centre and a ring of thinner ones that lean outwards. For the
    /// "ice" entry, with a height of 0.95, the outer spikes are about 0.63 and 0.48 high in turn.
    /// </summary>
    static void Spikes(MeshKit m, int outerCount, float thickness, float height)
    {
        IceSpike(m, 0, 0, thickness, height, 0);
        m.RepeatAround(
            outerCount,
            i => IceSpike(m, 0.3f, 0, thickness * 0.7f, height * (i % 2 == 0 ? 0.66f : 0.5f), lean: 26)
        );
    }

    /// <summary>
    /// A positive lean tips the top towards +x. Callers place the spike on the +x side inside
    /// RepeatAround, so this means away from the centre, and a negative lean, as in "ice_feet",
    /// means inwards.
    /// </summary>
    static void IceSpike(MeshKit m, float x, float z, float thickness, float height, float lean)
    {
        using var _ = m.Transform(x, 0, z, roll: -lean);
        // The foot starts 0.05 below the ground, so a leaning spike does not show a gap under its
        // raised edge.
        m.Lathe(0, -0.05f, 0, 5, DeepIce, [(thickness * 0.8f, 0), (thickness, height * 0.35f), (0.005f, height)], Ice);
    }

    static void Vines(MeshKit m)
    {
        m.RepeatAround(
            4,
            i =>
            {
                // The vine starts below the ground at x 0.62, climbs inwards and ends past the
                // centre at x -0.12, while its thickness falls from 0.1 to 0.005. Four of them
                // together wrap around whatever stands at the origin.
                m.Tube(
                    Vine,
                    5,
                    [
                        (0.62f, -0.05f, 0, 0.1f),
                        (0.5f, 0.22f, 0.2f, 0.085f),
                        (0.3f, 0.5f, 0.28f, 0.065f),
                        (0.08f, 0.72f, 0.3f, 0.04f),
                        (-0.12f, 0.78f, 0.24f, 0.005f),
                    ]
                );
                // This point is close to the middle of the vine's second and third points, and the
                // leaf's outline begins at (0, 0), so the leaf grows out of the stem. Move it when
                // the path changes.
                using (m.Transform(0.42f, 0.36f, 0.26f, 30, roll: 40))
                    m.BevelledPlate(
                        Paint.GrassSun,
                        0.04f,
                        0.02f,
                        Curves.MirrorOutline((0, 0), (0.08f, 0.1f), (0, 0.24f))
                    );
            }
        );
    }

    /// <summary>
    /// The parts are stacked with small overlaps: the ball reaches 0.6, the green cap starts at
    /// 0.54, the fuse starts at 0.6 and ends at (0.11, 0.8), and the spark sits just beyond that
    /// end.
    /// </summary>
    static void Bomb(MeshKit m)
    {
        m.Ball(0, 0.3f, 0, 0.6f, Paint.Red, 9);
        m.Lathe(0, 0.54f, 0, 7, Paint.Leaf, [(0.16f, 0), (0.12f, 0.07f)]);
        m.Tube(Paint.Linen, 4, [(0, 0.6f, 0, 0.035f), (0.03f, 0.72f, 0, 0.03f), (0.11f, 0.8f, 0, 0.025f)]);
        using (m.Transform(0.13f, 0.82f, 0))
            m.BevelledPlate(Paint.Ember, 0.1f, 0.04f, Curves.Star(6, 0.16f, 0.07f));
    }

    static void Barrel(MeshKit m)
    {
        m.Lathe(0, 0, 0, 10, Paint.Plank, [(0.44f, 0), (0.56f, 0.42f), (0.56f, 0.66f), (0.44f, 1.08f)], Paint.Timber);
        foreach (float y in (float[])[0.14f, 0.84f])
            m.Lathe(0, y, 0, 10, Paint.Iron, [(0.5f, 0), (0.54f, 0.1f)]);
    }

    /// <summary>A whirlwind around the y axis.</summary>
    static void Whirl(MeshKit m)
    {
        // Stacks six open bands, 0.32 apart. The share runs from 0 to 1, and its square makes the
        // funnel flare towards the top: the radius is 0.16 for the first band, 0.2 for the second
        // and 0.76 for the last. Dividing by 5f matters, because whole-number division would give
        // 0 for the first five bands. Each band also starts 1.3 radians further round, so the open
        // ends do not line up.
        for (int i = 0; i < 6; i++)
        {
            float share = i / 5f;
            float radius = 0.16f + 0.5f * share * share + 0.1f * share;
            float turn = i * 1.3f;
            // Nine points at steps of 0.62 radians cover 4.96 radians, about 284 degrees, so a
            // band does not close on itself.
            var path = new (float, float, float, float)[9];
            for (int p = 0; p < path.Length; p++)
            {
                float angle = turn + p * 0.62f;
                // The sine makes the band thick in the middle and thin at both ends. The offset
                // 0.3 and the divisor 8.6 make it symmetric: points 0 and 8 get the same value,
                // and point 4 gets exactly 1. Max below keeps the thickness from falling under
                // 0.005.
                float thickness = 0.09f * Sin(PI * (p + 0.3f) / 8.6f) * (0.6f + 0.6f * share);
                path[p] = (
                    radius * Cos(angle),
                    0.12f + i * 0.32f + p * 0.012f,
                    radius * Sin(angle),
                    Max(thickness, 0.005f)
                );
            }
            m.Tube((i % 2 == 0 ? Paint.White : Paint.Foam).Glow(0.5f), 4, path);
        }
    }

    /// <summary>A hook along +z. The end of its rope is at the origin.</summary>
    static void Hook(MeshKit m)
    {
        m.Torus(0, 0, 0.02f, 0.1f, 0.035f, Paint.Iron, 8);
        m.Rod(new(0, 0, 0.05f), new(0, 0, 0.5f), 0.055f, 0.07f, Paint.Steel, 6);
        // The side mirrors the barb in x. Each one starts at z 0.46, inside the shaft that ends at
        // 0.5, goes forward to 0.6 and bends back to 0.3, where it thins to a point.
        foreach (int side in (int[])[1, -1])
            m.Tube(
                Paint.Steel.Glow(0.2f),
                5,
                [
                    (0, 0, 0.46f, 0.07f),
                    (side * 0.16f, 0, 0.6f, 0.06f),
                    (side * 0.3f, 0, 0.5f, 0.045f),
                    (side * 0.34f, 0, 0.3f, 0.005f),
                ]
            );
    }
}
