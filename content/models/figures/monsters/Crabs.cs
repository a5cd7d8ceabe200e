/*
 * Builds a giant crab from three recipes: the body with its limbs, the head, and a soup kettle
 * carried on the back. Each part of the body and the kettle is attached to a named bone, and its
 * coordinates are relative to that bone, so a part moves with the limb it is drawn on. The body
 * entry draws the skin first, then the walking legs, then Belly and Limpets on the chest, and
 * finally one Claw for each hand. Paints come from the look k, so one model can appear in several
 * colours.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Paint;
using static ShapeCatalog;

/// <summary>The boss Kettleclaw, a hermit crab that lives in the town's soup kettle.</summary>
static class Crabs
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.crab"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnBone(m, Bone.Hips, () => m.Ellipsoid(0, 0, 0, 60, 32, 44, k.Skin.Shade(0.85f), 2.4f, 10, 5));
                    DrawOnBone(m, Bone.Chest, () => m.Ellipsoid(0, 17, 3, 92, 44, 56, k.Skin, 2.3f, 12, 6));
                    DrawOnArms(m, () => m.Tube(k.Skin, 6, [(-8, 6, 0, 9), (2, -4, 0, 11), (1, -20, 0, 8)]));
                    DrawOnLegs(m, () => m.Tube(k.Skin, 6, [(0, 6, 0, 11), (5, -8, 6, 12), (2, -24, 3, 7)]));
                    DrawOnFeet(
                        m,
                        () => m.Tube(k.Skin.Shade(0.8f), 5, [(0, 3, 2, 7.5f), (4, -10, 6, 7), (2, -27, 12, 1)])
                    );
                }
            );
            DrawOnBone(
                m,
                Bone.Hips,
                () =>
                    m.Mirror(() =>
                    {
                        // Each tuple is one leg: its z at the hip, then the x of the knee and of
                        // the foot. The knee uses z * 1.5 and the foot z * 2, so legs fan out: z =
                        // 8 goes to 12 and 16, z = -20 to -30 and -40. Mirroring turns three legs
                        // into six.
                        foreach (var (z, out1, out2) in new[] { (8, 52, 66), (-6, 56, 74), (-20, 50, 64) })
                        {
                            m.Tube(k.Skin, 5, [(22, 0, z, 7), (out1, 15, z * 1.5f, 6)]);
                            m.Tube(k.Skin.Shade(0.8f), 5, [(out1, 16, z * 1.5f, 6.5f), (out2, -34, z * 2, 1)]);
                        }
                    })
            );
            DrawOnBone(
                m,
                Bone.Chest,
                () =>
                {
                    Belly(m, k);
                    Limpets(m, k);
                }
            );
            DrawOnBone(m, Bone.HandR, () => Claw(m, k, 1.3f));
            // The claw is not symmetric, so the left one is flipped in x by the stretch of -1. The
            // bone is assigned directly here and not set back, so anything added below would also
            // belong to HandL unless it selects its own bone.
            m.Bone = (int)Bone.HandL;
            using (m.Stretch(-1, 1, 1))
                Claw(m, k, 0.95f);
        },
        ["head.crab"] = (m, k) =>
        {
            DrawSmooth(m, () => m.Ellipsoid(0, 12, 10, 56, 30, 40, k.Skin, 2.4f, 10, 5));
            m.Mirror(() =>
            {
                m.Tube(k.Skin.Shade(0.85f), 6, [(14, 20, 18, 6), (18, 40, 25, 5)]);
                m.Ball(20, 49, 27, 29, Linen, 8);
                m.Ellipsoid(18, 51, 40, 10, 15, 6, Ink, 2.4f, 6, 4);
                using (m.Transform(20, 61, 22, yaw: 10, pitch: -24, roll: 20))
                    m.Box(0, 0, 0, 27, 5, 17, k.Skin.Shade(0.75f), 2.5f, 0.8f);
                m.Tube(k.Second, 5, [(9, 6, 27, 6), (13, -5, 34, 5), (4, -13, 38, 1)]);
                m.Tube(k.Hair, 4, [(12, 14, 29, 3), (34, 24, 44, 2.4f), (58, 14, 46, 0)]);
            });
        },
        ["tail.kettle"] = (m, k) =>
            DrawOnBone(
                m,
                Bone.Cloak,
                () =>
                {
                    using var _ = m.Transform(0, -26, -16, pitch: -24);
                    var copper = k.Main;
                    m.Lathe(0, 0, 0, 14, copper, [(24, -8), (42, 4), (48, 24), (44, 44), (35, 54), (39, 60), (34, 60)]);
                    // The soup has the same 14 sides as the kettle, and its radius of 34 equals
                    // the last point of the kettle's profile, so it fills the opening up to the
                    // lip.
                    m.Prism(0, 58, 0, 14, 34, 3, k.Trim.Glow(0.7f));
                    // The radii follow the bulge of the wall, which is about 42.6 wide at y 6 and
                    // 44.4 at y 42, so both hoops stand out by a little over 2.
                    foreach (int y in (int[])[6, 42])
                        m.Prism(0, y, 0, 14, y == 6 ? 45 : 46.5f, 4, copper.Shade(0.72f));
                    m.Mirror(() =>
                    {
                        for (int z = -18; z <= 18; z += 36)
                            m.Ball(46, 24, z, 6, k.Metal, 4);
                        using (m.Transform(48, 40, 0, yaw: 90))
                            m.Torus(0, 0, 0, 12, 3, k.Metal, 8, 3);
                    });
                    // A ladle, a carrot, a dumpling, and soup that runs down the side.
                    m.Tube(k.Metal, 5, [(-12, 52, 6, 3), (-24, 92, 2, 2.6f), (-32, 96, 2, 2.6f), (-34, 86, 2, 2)]);
                    m.Tube(Ginger, 6, [(14, 56, 10, 7), (22, 74, 12, 5), (24, 80, 12, 2)]);
                    m.Ball(4, 61, -12, 18, Linen, 6);
                    // Each (x, z) lies about 39 from the axis, the radius of the lip, and the
                    // factors carry the soup over it. For (30, 24) the distances are 34.6 inside,
                    // 44.6 beyond the lip and 48.4 at the wall, where the drip ends at y 50 - 20 =
                    // 30.
                    foreach (var (x, z, length) in new[] { (30, 24, 20), (-34, 18, 14), (6, -39, 24) })
                        m.Tube(
                            k.Trim.Glow(0.6f),
                            5,
                            [
                                (x * 0.9f, 60, z * 0.9f, 5),
                                (x * 1.16f, 56, z * 1.16f, 5),
                                (x * 1.26f, 50 - length, z * 1.26f, 3.5f),
                            ]
                        );
                }
            ),
    };

    static void Belly(FigureKit m, Look k)
    {
        // Plates rise in steps of 8 but are 9 high, so they overlap without gaps. From bottom to
        // top they widen from 54 to 69, move forward and darken slightly to 0.88.
        for (int i = 0; i < 4; i++)
            m.Ellipsoid(0, 2 + i * 8, 22 + i * 1.6f, 54 + i * 5, 9, 22, k.Second.Shade(1 - i * 0.04f), 3, 8, 3);
    }

    /// <summary>
    /// Limpets on the shell. They shrink while the crab loses health, and return with its next layer.
    /// </summary>
    static void Limpets(FigureKit m, Look k) =>
        m.Mirror(() =>
        {
            var limpets = new[]
            {
                (14, 36, 16, -10, 1f),
                (29, 33, 12, -28, 1.15f),
                (41, 25, 6, -55, 1),
                (36, 30, -8, -35, 0.9f),
            };
            foreach (var (x, y, z, lean, size) in limpets)
            {
                using var _ = m.Transform(x, y, z, scale: size, roll: lean);
                // The lathe below is the small form, and the morph describes the tall one: its top
                // goes from y 8 to 20.8. The stretch relies on Y being counted from the limpet's
                // own base, so the morph is opened after the transform.
                using var big = m.Morph(FigureKit.FullHealth, point => point with { Y = point.Y * 2.6f });
                m.Lathe(0, 0, 0, 5, k.Second, [(8, -2), (6, 4), (1, 8)], Linen);
            }
        });

    static void Claw(FigureKit m, Look k, float size)
    {
        using var _ = m.Transform(0, 0, 0, scale: size);
        m.Tube(k.Skin, 6, [(0, 5, 0, 8), (0, -10, 0, 9)]);
        m.Ellipsoid(0, -22, 0, 30, 32, 22, k.Skin, 2.4f, 9, 5);
        m.Tube(k.Skin.Shade(1.08f), 6, [(8, -30, 0, 9), (15, -46, 0, 7.5f), (4, -62, 0, 0)], flatness: 0.8f);
        m.Tube(k.Skin.Shade(0.9f), 6, [(-8, -30, 0, 7.5f), (-14, -44, 0, 6), (-3, -56, 0, 0)], flatness: 0.8f);
        // These bumps lie along the inner edges of the two pincers, like teeth in the gap.
        foreach (var (x, y) in new[] { (5, -40), (7, -49), (-5, -42) })
            m.Ball(x, y, 0, 6, k.Second, 4);
    }
}
