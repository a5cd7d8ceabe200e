/*
 * Builds a dragon from four recipes: body, head, a tail that ends in an anvil, and patched wings.
 * Body, tail and wings attach their pieces to bones, with coordinates relative to the bone. Skin
 * is drawn inside DrawSmooth, while metal, claws and teeth are added outside it. Belly and Spines
 * complete the chest, and Blade is shared by the back and the tail, so a change to it shows in
 * both places. Transforms, swings and morphs are scoped with using, so a piece is affected by
 * those still open when it is drawn.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;
using static ShapeCatalog;

/// <summary>The boss Anvilgut, a dragon with a furnace in his belly. The iron that he eats grows on his back.</summary>
static class Dragons
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.dragon"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnBone(m, Bone.Hips, () => m.Ellipsoid(0, 0, -2, 50, 42, 46, k.Skin, 2.2f, 10, 5));
                    DrawOnBone(
                        m,
                        Bone.Chest,
                        () =>
                        {
                            m.Ellipsoid(0, 15, -1, 60, 56, 50, k.Skin, 2.2f, 10, 5);
                            m.Tube(k.Skin, 8, [(0, 28, -4, 20), (0, 44, 1, 16), (0, 56, 8, 14)]);
                        }
                    );
                    DrawOnArms(m, () => m.Tube(k.Skin, 6, [(-6, 5, 0, 9), (2, -4, 0, 11), (1, -20, 0, 8)]));
                    DrawOnHands(m, () => m.Tube(k.Skin, 6, [(0, 3, 0, 8), (1, -12, 0, 10), (1, -22, 1, 7)]));
                    DrawOnLegs(m, () => m.Tube(k.Skin, 6, [(0, 6, -2, 14), (3, -10, 3, 16), (1, -24, 0, 10)]));
                }
            );
            DrawOnBone(
                m,
                Bone.Chest,
                () =>
                {
                    Belly(m, k);
                    Spines(m, k);
                }
            );
            DrawOnHands(
                m,
                () =>
                {
                    // Three claws, at z -6, 0 and 6. The growing offsets of 4 and 7 bend them
                    // forward: the one at z = 6 passes through 4.8, 11.2 and 14.8, the one at z =
                    // -6 through -4.8, -3.2 and -0.8. A last radius of 0 makes the point.
                    for (int z = -6; z <= 6; z += 6)
                        m.Tube(
                            k.Metal,
                            4,
                            [(1, -18, z * 0.8f, 4.5f), (0, -28, z * 1.2f + 4, 3.5f), (-2, -36, z * 1.3f + 7, 0)]
                        );
                }
            );
            DrawOnFeet(
                m,
                () =>
                {
                    m.Tube(k.Skin, 6, [(0, 2, 0, 10), (0, -14, -1, 10), (0, -22, 4, 12)]);
                    for (int x = -9; x <= 9; x += 9)
                        m.Tube(k.Metal, 4, [(x * 0.8f, -20, 10, 5), (x * 1.1f, -20, 19, 4), (x * 1.2f, -26, 26, 0)]);
                }
            );
        },
        ["head.dragon"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    m.Ellipsoid(0, 24, 4, 50, 40, 46, k.Skin, 2.3f, 10, 5);
                    m.Ellipsoid(0, 22, 32, 36, 22, 46, k.Skin, 2.6f, 8, 4);
                    m.Mirror(() => m.Ball(9, 31, 48, 12, k.Skin.Shade(1.1f), 6));
                }
            );
            // The jaw is a piece of boiler plate. Fire is visible between the teeth.
            m.Box(0, 8, 26, 26, 7, 46, Fire, 1);
            // Plate and lower teeth share this transform, so the teeth stay rooted when the pitch
            // that opens the jaw is changed. The fire above and the upper teeth below are outside
            // it and do not tilt.
            using (m.Transform(0, 1, 2, pitch: 9))
            {
                m.Box(0, 0, 24, 34, 10, 50, k.Metal, 3);
                m.Mirror(() =>
                {
                    for (int z = 4; z <= 40; z += 12)
                        m.Tube(k.Trim, 4, [(14.5f, 8, z, 3.4f), (14, 17, z, 0)]);
                });
                for (int x = -8; x <= 8; x += 8)
                    m.Tube(k.Trim, 4, [(x, 8, 46, 3.2f), (x, 17, 46, 0)]);
            }
            m.Mirror(() =>
            {
                m.Ball(9, 33, 53, 5, Ink, 4);
                // Three upper teeth per side, at z 18, 32 and 46, pointing down. Their x shrinks
                // from 14.28 to 13.16 so that the row follows the narrowing snout.
                for (int z = 18; z <= 46; z += 14)
                    m.Tube(Paint.Bone, 4, [(15 - z * 0.04f, 14, z, 3.4f), (14.5f - z * 0.04f, 4, z + 1, 0)]);
                m.Ball(19, 34, 17, 17, Ember.Glow(0.5f), 7);
                m.Ellipsoid(24, 34, 22, 5, 12, 7, Ink, 2.4f, 6, 4);
                using (m.Transform(19, 38.5f, 17, yaw: 14, pitch: 8, roll: 20))
                    m.Box(0, 0, 0, 21, 7, 22, k.Skin.Shade(0.72f), 2.5f, 0.8f);
                m.Tube(k.Hair, 6, [(15, 38, -6, 9), (28, 52, -18, 8.5f), (38, 72, -20, 6), (36, 92, -10, 0)], k.Trim);
                using (m.Transform(24, 20, -8, yaw: 62, roll: 10))
                    m.BevelledPlate(
                        k.Main,
                        3,
                        1.2f,
                        [(0, -12), (26, -16), (17, -4), (32, 4), (19, 10), (25, 24), (0, 14)]
                    );
            });
        },
        ["tail.anvil"] = (m, k) =>
            DrawOnBone(
                m,
                Bone.Hips,
                () =>
                {
                    // The swing stays open until the end of the lambda, so the blades and the
                    // anvil move along with the tail. The joints run from the body outwards and
                    // roughly follow the tube's path; if the path is reshaped, move them too.
                    using var _ = m.SwingAtJoints(new(0, -4, -18), new(0, -14, -42), new(0, -16, -66), new(0, -8, -96));
                    DrawSmooth(
                        m,
                        () =>
                            m.Tube(
                                k.Skin,
                                8,
                                [
                                    (0, 0, -10, 17),
                                    (0, -8, -30, 13),
                                    (0, -16, -52, 9.5f),
                                    (0, -14, -72, 7),
                                    (0, -9, -84, 6),
                                ]
                            )
                    );
                    // The blades get shorter and lean further towards the tip: lengths 16, 14 and
                    // 12, leans -20, -27 and -34. Their y falls by 8 and their z by 17 each time,
                    // to stay on top of the drooping tail.
                    for (int i = 0; i < 3; i++)
                        Blade(m, k, 0, 9 - i * 8, -26 - i * 17, 16 - i * 2, -20 - i * 7);
                    using var end = m.Transform(0, -10, -92, pitch: -14);
                    // A box's y is its lower face, so the three parts of the anvil stack without
                    // gaps: foot from -13 to -7, waist from -7 to 2, top from 2 to 13. A change to
                    // one height means moving the boxes above it. The horn at y 8 starts inside
                    // the top block.
                    m.Box(0, -13, 0, 20, 6, 18, k.Metal.Shade(0.9f), 2);
                    m.Box(0, -7, 0, 12, 9, 12, k.Metal.Shade(0.8f), 2);
                    m.Box(0, 2, 0, 30, 11, 19, k.Metal, 2);
                    m.Tube(k.Metal, 5, [(13, 8, 0, 5), (28, 10, 0, 0)]);
                }
            ),
        ["wings.patched"] = (m, k) =>
            DrawOnBone(
                m,
                Bone.Cloak,
                () =>
                    m.Mirror(() =>
                    {
                        using var _ = m.Transform(10, -8, 4, 26, roll: 30, scale: 0.92f);
                        m.BevelledPlate(
                            k.Main,
                            3,
                            1.2f,
                            [
                                (0, -10),
                                (16, -16),
                                (26, -6),
                                (42, -18),
                                (54, -4),
                                (72, -12),
                                (78, 10),
                                (94, 16),
                                (56, 50),
                                (22, 26),
                            ]
                        );
                        // The wing's bones follow the outline of the plate above. This one traces
                        // the upper edge, and the next two run from the joint near (56, 50) to the
                        // outline's points at (72, -12) and (42, -18). Move them together with the
                        // plate.
                        m.Tube(k.Skin, 5, [(0, 0, 0, 6), (24, 28, 0, 5), (56, 51, 0, 4.5f), (96, 16, 0, 0)]);
                        m.Tube(k.Skin, 4, [(56, 50, 0, 3.5f), (66, 18, 0, 2.8f), (72, -12, 0, 0)]);
                        m.Tube(k.Skin, 4, [(56, 50, 0, 3.5f), (42, 14, 0, 2.8f), (42, -18, 0, 0)]);
                        // The patches are 5.2 deep against the plate's 3, so they show on both
                        // faces of the wing.
                        using (m.Transform(27, 10, 0, roll: 12))
                            m.Box(0, -7, 0, 15, 14, 5.2f, Linen);
                        using (m.Transform(74, 16, 0, roll: -20))
                            m.Box(0, -6, 0, 13, 12, 5.2f, Ochre);
                    })
            ),
    };

    /// <summary>A belly of metal plates, with a stove door. Fire is visible behind its bars.</summary>
    static void Belly(FigureKit m, Look k)
    {
        DrawSmooth(m, () => m.Ellipsoid(0, 12, 9, 44, 50, 40, k.Second, 2.5f, 10, 5));
        // Opened after the belly, so it places and tilts the stove door alone. From here on, the
        // coordinates are relative to the middle of the door.
        using var _ = m.Transform(0, 9, 28, pitch: -4);
        m.BevelledPlate(Fire, 3, 0.5f, Oval(27, 27, 8), Ember);
        m.Torus(0, 0, 1, 15, 3.4f, k.Metal, 10);
        // Three bars, at x -7, 0 and 7. They reach from y -13 to 13, almost the full height of the
        // 27 wide opening, and their z puts them in front of the fire.
        for (int x = -7; x <= 7; x += 7)
            m.Box(x, -13, 2.4f, 3, 26, 3, k.Metal.Shade(0.8f));
        m.Mirror(() => m.Box(18, -5, 0, 6, 10, 5, k.Metal.Shade(0.9f), 1));
        m.Stud(0, 16.5f, 3, 5, k.Trim, 6);
    }

    /// <summary>Blades along the back. They shrink while he loses health, and return with his next layer.</summary>
    static void Spines(FigureKit m, Look k)
    {
        // Each row holds x, y, z, length and lean. The lower a blade sits, the more it leans, from
        // 38 at y 40 to 68 at y 10. The side blades are written out as pairs with opposite x; keep
        // both rows of a pair equal otherwise.
        var spines = new[]
        {
            (0, 40, -18, 30, 38),
            (0, 26, -26, 36, 52),
            (0, 10, -27, 30, 68),
            (13, 32, -20, 24, 48),
            (-13, 32, -20, 24, 48),
            (15, 14, -23, 24, 62),
            (-15, 14, -23, 24, 62),
        };
        // The table stores leans as positive numbers, but Blade expects a negative roll to tip
        // backwards, hence the sign.
        foreach (var (x, y, z, length, lean) in spines)
            Blade(m, k, x, y, z, length, -lean);
    }

    /// <summary>
    /// Draws one blade with its root at (x, y, z); the yaw of 90 makes its flat outline run along
    /// the spine. The plate itself is the shrunken form, with its tip at 0.72 of the length, and
    /// the morph multiplies heights by 1.9 for full health. A length of 36 therefore gives a tip at
    /// about 25.9, growing to 49.2. The morph is opened after the transform, because the stretch
    /// relies on Y starting at the root.
    /// </summary>
    static void Blade(FigureKit m, Look k, float x, float y, float z, float length, float lean)
    {
        using var place = m.Transform(x, y, z, yaw: 90, pitch: 0, roll: lean);
        using var _ = m.Morph(FigureKit.FullHealth, point => point with { Y = point.Y * 1.9f });
        m.BevelledPlate(
            k.Metal.Shade(1.45f),
            4.5f,
            1.8f,
            [(-7, -4), (7, -4), (7.5f, length * 0.5f), (0, length * 0.72f), (-7, length * 0.5f)],
            White
        );
    }
}
