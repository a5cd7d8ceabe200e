/*
 * Holds the drawing delegates for a frog, a wisp and a mud creature, with faces, caps and two long
 * hand-held objects. A body delegate places pieces bone by bone, and several bones share one
 * DrawSmooth call where the surface is rounded. Details that stay outside that call, such as the
 * frog's hands and feet, follow it. Faces and caps are separate entries drawn at fixed head
 * coordinates, so they depend on the size of the head beneath them. The mud body is the exception,
 * since it draws its own eyes and mouth.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;
using static ShapeCatalog;

/// <summary>The monsters of the marsh: frogs, will-o'-the-wisps and creatures of mud.</summary>
static class MarshMonsters
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.frog"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnChest(
                        m,
                        () =>
                        {
                            m.Ellipsoid(0, 14, 2, 56, 60, 48, k.Skin, 2.2f, 10, 5);
                            // The belly is smaller than the body but sits further forward. Its
                            // front reaches z 12 + 17 = 29 against 2 + 24 = 26, so it shows in
                            // front while its sides stay hidden inside.
                            m.Ellipsoid(0, 11, 12, 42, 46, 34, k.Second, 2.2f, 10, 5);
                        }
                    );
                    DrawOnBone(m, Bone.Head, () => m.Ellipsoid(0, 20, 4, 80, 46, 62, k.Skin, 2.4f, 12, 6));
                    DrawOnArms(m, () => m.Tube(k.Skin, 6, [(-6, 4, 0, 7), (0, -20, 0, 5.5f)]));
                    DrawOnLegs(m, () => m.Tube(k.Skin, 6, [(0, 0, 0, 9), (4, -12, 2, 13), (0, -25, 0, 6)]));
                }
            );
            DrawOnHands(
                m,
                () =>
                {
                    Limbs.Forearm(m, k.Skin);
                    Limbs.Fist(m, k.Skin);
                }
            );
            DrawOnFeet(
                m,
                () =>
                {
                    Limbs.Shin(m, k.Skin);
                    // Gives three toes, at x -10, 0 and 10. The factor 1.2 spreads the outer tips
                    // on to -12 and 12.
                    for (int x = -10; x <= 10; x += 10)
                        m.Tube(k.Skin.Shade(0.85f), 4, [(0, -21, 0, 5), (x, -23, 22, 4), (x * 1.2f, -22, 28, 5.5f)]);
                }
            );
        },
        ["face.frog"] = (m, k) =>
        {
            m.Mirror(() =>
            {
                // The eye is built in layers that each reach further forward: the lid ball to z
                // 27, the ember ball to 30.5 and the pupil to 31.5. Moving one layer alone can
                // bury the next.
                DrawSmooth(
                    m,
                    () =>
                    {
                        m.Ball(21, 46, 12, 30, k.Skin, 8);
                        m.Ball(21, 45, 19, 23, Ember.Glow(0.3f), 8);
                    }
                );
                m.Ellipsoid(20, 44, 29, 14, 8, 5, Ink, 2.6f, 6, 3);
                // The box is drawn at the origin of the transform, so the roll turns it about its
                // own centre and not about the head.
                using (m.Transform(21, 50, 22, roll: 16))
                    m.Box(0, 0, 0, 27, 7, 18, k.Skin.Shade(0.8f), 2);
                // Starts at x 0, so that the mirrored half joins it and the mouth has no gap.
                m.Tube(Ink, 4, [(0, 18, 35, 1.8f), (15, 17, 33.5f, 1.8f), (28, 13, 26, 1.8f), (34, 9, 17, 1.2f)]);
                m.Ball(5, 28, 33, 3.5f, Ink, 4);
            });
        },
        ["cap.lily"] = (m, k) =>
        {
            // This using lasts to the end of the delegate, so the pad and the petals tilt together
            // about the same point.
            using var _ = m.Transform(0, 50, -14, pitch: -24);
            m.Lathe(0, 0, 0, 10, k.Hair, [(38, 0), (34, 4), (0, 12)]);
            m.RepeatAround(6, _ => m.Tube(Blossom, 4, [(2, 10, 0, 3), (11, 18, 0, 6), (15, 31, 0, 0)]));
        },
        ["cap.night"] = (m, k) =>
        {
            // The path climbs to y 88 and drops to 70, which makes the cap flop to one side. The
            // ball below covers the narrow end, so the two must move together.
            m.Tube(
                k.Main,
                8,
                [(0, 38, -8, 27), (0, 62, -10, 24), (12, 86, -12, 14), (36, 88, -10, 7), (48, 70, -6, 2)]
            );
            m.Ball(49, 64, -6, 16, Linen);
        },
        ["spear.reed"] = (m, k) =>
        {
            m.Tube(Leaf, 5, [(0, -36, 0, 2.4f), (0, 86, 0, 2.2f), (0, 104, 0, 0)]);
            m.Tube(Timber, 6, [(0, 50, 0, 3), (0, 55, 0, 7.5f), (0, 82, 0, 7.5f), (0, 87, 0, 3)]);
        },
        ["staff.rattle"] = (m, k) =>
        {
            m.Tube(Timber, 5, [(0, -46, 0, 3), (0, 62, 0, 3.5f)]);
            m.Ball(0, 76, 0, 34, Blossom, 8);
            // The band's 18.5 is larger than the ball's half size of 17, which keeps it visible
            // around the ball.
            m.Prism(0, 72, 0, 8, 18.5f, 8, k.Metal);
        },
        ["body.wisp"] = (m, k) =>
        {
            // Computed once and used for the chest, head, arms and hands, so that the glow matches
            // where they meet. This body draws no legs or feet; the chest tube trails off to a
            // point instead.
            var light = k.Skin.Glow(0.7f);
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnChest(
                        m,
                        () =>
                            m.Tube(
                                light,
                                8,
                                [(0, 42, 0, 14), (0, 18, 0, 23), (0, -8, -2, 15), (8, -28, -8, 7), (-4, -44, -14, 0)],
                                k.Main.Glow(0.6f)
                            )
                    );
                    DrawOnBone(
                        m,
                        Bone.Head,
                        () =>
                        {
                            m.Wrap(Skull, light);
                            // Each flame ends at its own height and passes y 62 and height - 18 on
                            // the way. A height must therefore stay above 80 for the path to keep
                            // rising; the lowest here, 86, gives 42, 62, 68, 86.
                            foreach (var (x, height) in new[] { (0, 112), (-17, 86), (17, 92) })
                                m.Tube(
                                    light,
                                    6,
                                    [
                                        (x, 42, -2, 17),
                                        (x * 1.1f, 62, -3, 14),
                                        (x + 5, height - 18, -4, 6),
                                        (x - 2, height, -4, 0),
                                    ],
                                    k.Main.Glow(0.8f)
                                );
                        }
                    );
                    DrawOnArms(m, () => m.Tube(light, 5, [(-6, 4, 0, 7), (0, -20, 0, 4)]));
                    DrawOnHands(m, () => m.Tube(light, 5, [(0, 2, 0, 4), (0, -16, 0, 8), (0, -26, 0, 0)]));
                }
            );
        },
        ["face.hollow"] = (m, k) =>
        {
            // The eyes and mouth are painted on the Skull surface, so they fit a head that is
            // wrapped on Skull, as the wisp's is.
            m.Mirror(() => m.PaintOutline(Skull, 24, 27, 1, Night, Oval(13, 19)));
            m.PaintOutline(Skull, 0, 11, 1, Night, Oval(9, 8));
        },
        ["body.mud"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnBone(m, Bone.Hips, () => m.Ellipsoid(0, -4, 0, 52, 34, 46, k.Main, 2.2f, 8, 4));
                    DrawOnChest(m, () => m.Ellipsoid(0, 20, 0, 62, 60, 52, k.Skin, 2.2f, 10, 5));
                    // The profile pairs are radius and height, counted from y -6. The head thus
                    // closes at y 49, and the tuft of hair at y 47 covers its tip.
                    DrawOnBone(
                        m,
                        Bone.Head,
                        () =>
                            m.Lathe(
                                0,
                                -6,
                                6,
                                10,
                                k.Skin,
                                [(38, 0), (36, 18), (28, 40), (14, 52), (0, 55)],
                                k.Skin.Shade(1.15f)
                            )
                    );
                    DrawOnArms(m, () => m.Ball(4, -6, 0, 30, k.Skin, 8));
                    DrawOnHands(
                        m,
                        () =>
                            m.Tube(k.Skin, 7, [(0, 4, 0, 10), (2, -16, 0, 16), (2, -30, 0, 11), (2, -44, 0, 0)], k.Main)
                    );
                    DrawOnLegs(m, () => m.Tube(k.Main, 7, [(0, 0, 0, 12), (0, -26, 0, 13)]));
                    DrawOnFeet(m, () => m.Lathe(0, -26, 2, 8, k.Main, [(21, 0), (15, 8), (12, 28)]));
                }
            );
            DrawOnBone(
                m,
                Bone.Head,
                () =>
                {
                    // The eyes differ in size and height, which is why they are listed in a loop
                    // and not mirrored.
                    foreach (var (x, y, size) in new[] { (-13, 26, 20), (13, 29, 15) })
                    {
                        m.Ball(x, y, 33, size, White, 8);
                        // Puts the pupil's centre one unit behind the front of the eye. For size
                        // 15 the eye ends at z 40.5 and the pupil sits at 39.5; dividing by 2f
                        // keeps that half.
                        m.Ball(x * 0.9f, y - 1, 32 + size / 2f, 7, Ink);
                    }
                    m.Ellipsoid(0, 8, 40, 26, 9, 8, Ink, 2.4f, 8, 3);
                    m.LumpyBall(0, 47, 4, 17, k.Hair, 0.4f);
                    m.Mirror(() =>
                        m.Tube(k.Hair, 4, [(6, 46, 0, 2), (12, 68, 0, 2), (13, 70, 0, 5), (16, 86, 0, 4)], Timber)
                    );
                }
            );
        },
    };
}
