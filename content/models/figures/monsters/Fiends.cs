/*
 * Holds the recipes for imps, from the body, tail, wings, faces and horns to burning hair,
 * shoulders and weapons. Each entry draws one piece, so a figure can combine them freely. Flame is
 * the common building block: every fire here is a scaled copy of it, and gear outside this class
 * calls it too. Burning hair also goes through MorphFlame, whose result must stay open in a using
 * while the flames are drawn, because the morph applies to geometry added during that time.
 * FangedMouth paints a mouth on the skull and bends it by a single number.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;
using static ShapeCatalog;

/// <summary>Imps, and the flames that they wear and carry.</summary>
static class Fiends
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.imp"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnChest(
                        m,
                        () =>
                        {
                            m.Wrap(Torso, k.Skin);
                            m.PaintOutline(Torso, 0, 13, 1.2f, k.Second, Oval(24, 26, 12));
                        }
                    );
                    DrawOnBone(m, Bone.Head, () => m.Wrap(Skull, k.Skin));
                    DrawOnArms(m, () => m.Tube(k.Skin, 6, [(-6, 5, 0, 6), (0, -4, 0, 8), (0, -20, 0, 6)]));
                    DrawOnLegs(m, () => m.Tube(k.Skin, 6, [(0, 0, 0, 9), (0, -14, 2, 10), (0, -25, 0, 6)]));
                }
            );
            Tailoring.Tails(m, k.Main, Jagged(-8, 9, 6));
            DrawOnHands(
                m,
                () =>
                {
                    Limbs.Forearm(m, k.Skin);
                    Limbs.Fist(m, k.Skin);
                    for (int z = -5; z <= 5; z += 5)
                        m.Tube(Paint.Bone, 3, [(1, -25, z + 1, 3), (-3, -34, z + 2, 0)]);
                }
            );
            DrawOnFeet(
                m,
                () =>
                {
                    Limbs.Shin(m, k.Skin);
                    // Each box is 9 wide around x = 5 and so covers 0.5 to 9.5. With its mirror
                    // image it leaves a gap of 1 in the middle, which makes a cloven hoof.
                    m.Mirror(() => m.Box(5, -26, 3, 9, 12, 22, Ink, taper: 0.75f));
                }
            );
        },
        ["tail"] = (m, k) =>
            DrawOnBone(
                m,
                Bone.Hips,
                () =>
                {
                    // The first three joints are the same points as those of the tube below, so
                    // the tail bends where it is modelled to bend. Keep both lists in step. The
                    // badge is drawn under the same swing and stays on the tip.
                    using var _ = m.SwingAtJoints(
                        new(0, -4, -16),
                        new(10, -16, -32),
                        new(24, -4, -38),
                        new(28, 22, -34)
                    );
                    m.Tube(k.Skin, 5, [(0, -4, -16, 5), (10, -16, -32, 4), (24, -4, -38, 3), (27, 16, -34, 2)]);
                    m.Badge(27, 18, -34, k.Main, MirrorOutline((0, -2), (10, -5), (0, 17)), 4);
                }
            ),
        ["wings"] = (m, k) =>
            DrawOnBone(
                m,
                Bone.Cloak,
                () =>
                    m.Mirror(() =>
                    {
                        using var _ = m.Transform(8, -10, -2, 14, roll: 48, scale: 0.8f);
                        m.BevelledPlate(
                            k.Main,
                            3,
                            1.5f,
                            [(0, -8), (18, -2), (28, -18), (40, -2), (56, -14), (60, 6), (78, 6), (46, 40), (18, 16)]
                        );
                        m.Tube(
                            k.Skin,
                            4,
                            [(0, 0, 0, 4), (20, 18, 0, 3.5f), (46, 40, 0, 3.5f), (66, 26, 0, 2.5f), (79, 4, 0, 0)]
                        );
                    })
            ),
        ["face.wicked"] = Faces.CreateFace(
            (m, k) =>
            {
                Faces.Eyes(m, k, Ink, 1.1f, 0.5f, 0.5f, 0.6f, whitePaint: Ember);
                // The with expression hands Brows a changed copy, so the brows are dark while k
                // keeps its own hair paint, which the horns use.
                Faces.Brows(m, k with { Hair = Ink }, 32, 4);
                FangedMouth(m, 4);
            }
        ),
        ["face.embers"] = (m, k) =>
        {
            m.Mirror(() => m.PaintOutline(Skull, 24, 26, 0.8f, Ember, [(-7, -3), (0, -6), (7, -2), (8, 7)]));
            m.PaintStroke(
                Skull,
                0,
                12,
                1,
                Fire,
                (-15, 4, 0),
                (-10, -1, 4),
                (-5, 1, 4),
                (0, -2, 5),
                (5, 1, 4),
                (10, -1, 4),
                (15, 4, 0)
            );
            m.PaintStroke(Skull, 8, 46, 0.8f, Fire, (0, 9, 0), (-3, 3, 2), (2, -1, 2), (-1, -8, 0));
        },
        ["ears.long"] = (m, k) =>
            m.Mirror(() =>
            {
                using var _ = m.Transform(28, 26, 0, 14);
                m.BevelledPlate(k.Skin.Shade(0.7f), 7, 3, [(0, -9), (20, -5), (40, 18), (16, 13), (0, 8)], k.Skin);
            }),
        ["horns.short"] = (m, k) =>
            m.Mirror(() =>
                m.Tube(k.Hair, 6, [(15, 50, 10, 8), (24, 66, 12, 7), (23, 78, 13, 4), (16, 87, 14, 0)], Paint.Bone)
            ),
        ["horns.ram"] = (m, k) =>
            m.Mirror(() =>
                m.Tube(
                    StoneDark,
                    6,
                    [
                        (14, 50, 10, 9),
                        (30, 64, 4, 11),
                        (48, 56, -2, 10),
                        (53, 37, 2, 8),
                        (43, 26, 12, 5),
                        (40, 36, 22, 0),
                    ],
                    StoneWarm
                )
            ),
        ["horns.great"] = (m, k) =>
            m.Mirror(() => m.Tube(Ink, 6, [(22, 44, 4, 11), (46, 50, 4, 10), (60, 68, 6, 7), (54, 96, 8, 0)], Wine)),
        ["hair.flame"] = (m, k) =>
        {
            // The 50 must equal the y of the flames, since it is the height that the morph keeps
            // fixed: 50 * 1.35 - 50 * 0.35 = 50. The tallest flame, with its tip at y 98, reaches
            // 114.8 at full health. One morph covers all four, and it scales x as well, so the
            // side flames move from 15 to 20.25 and the group spreads as it grows.
            using var _ = MorphFlame(m, 50, 1.35f);
            foreach (var (x, z, height) in new[] { (0, 4, 48), (-15, -4, 34), (15, -4, 38), (0, -18, 36) })
                Flame(m, x, 50, z, height);
        },
        ["hair.spark"] = (m, k) =>
        {
            // The same rule holds with 57: the base stays, and the flame of 26 becomes 52 high at
            // full health.
            using var _ = MorphFlame(m, 57, 2);
            Flame(m, 0, 57, 0, 26);
        },
        ["shoulders.coal"] = (m, k) =>
            DrawOnArms(
                m,
                () =>
                {
                    m.LumpyBall(4, 2, 0, 15, Ink.Shade(1.4f));
                    Flame(m, 9, 10, 0, 22);
                }
            ),
        ["spear.fork"] = (m, k) =>
        {
            m.Tube(Ink, 5, [(0, -36, 0, 2.6f), (0, 56, 0, 2.6f)]);
            m.Tube(k.Metal, 4, [(0, 52, 0, 4), (0, 76, 0, 3.5f), (0, 96, 0, 0)], Ember);
            // The side prongs start inside the middle one and end at y 88, below its tip at 96.
            m.Mirror(() =>
                m.Tube(k.Metal, 4, [(0, 54, 0, 3), (14, 60, 0, 3.5f), (16, 74, 0, 3), (14, 88, 0, 0)], Ember)
            );
        },
        ["staff.brazier"] = (m, k) =>
        {
            m.Tube(Ink, 5, [(0, -50, 0, 2.5f), (0, 60, 0, 3.5f)]);
            // Four claws around the shaft end at y 84, while the flame between them rises from 62
            // to 104 and so stands out above.
            m.RepeatAround(4, _ => m.Tube(k.Metal, 4, [(0, 56, 0, 3), (14, 66, 0, 3.5f), (15, 84, 0, 0)]));
            Flame(m, 0, 62, 0, 42);
        },
        ["tool.coal"] = (m, k) =>
        {
            m.LumpyBall(0, 12, 4, 10, Ink.Shade(1.4f));
            Flame(m, 0, 14, 4, 32);
        },
    };

    /// <summary>Adds a morph that enlarges the flame on an imp's head while the imp is at full health.</summary>
    static IDisposable MorphFlame(FigureKit m, float bottom, float scale) =>
        m.Morph(FigureKit.FullHealth, point => point * scale - new System.Numerics.Vector3(0, bottom * (scale - 1), 0));

    public static void Flame(MeshKit m, float x, float y, float z, float height)
    {
        // The path below is modelled 40 high, so this scale makes the flame exactly as tall as
        // requested and keeps its proportions. A height of 22 gives 0.55, and the widest radius
        // shrinks from 11 to about 6. The origin is the foot of the flame, so y is where it
        // stands.
        using var _ = m.Transform(x, y, z, scale: height / 40);
        m.Tube(
            Ember,
            5,
            [(0, 0, 0, 5), (0, 9, 0, 11), (2, 20, 0, 7.5f), (-2, 30, 0, 3.5f), (3, 40, 0, 0)],
            Danger.Glow(0.8f)
        );
    }

    /// <param name="curvature">Above 0, the mouth grins; below 0, it sulks.</param>
    public static void FangedMouth(FigureKit m, float curvature)
    {
        // The corners take the full curvature and the middle a quarter of it with the opposite
        // sign. A value of 4 puts the corners at 4 and the middle at -1, which grins; -4 gives -4
        // and 1.
        m.PaintStroke(
            Skull,
            0,
            12,
            1,
            Ink,
            (-14, curvature, 1),
            (-7, 0, 6),
            (0, -curvature / 4, 7),
            (7, 0, 6),
            (14, curvature, 1)
        );
        // One fang near each corner. In a grin it hangs down from a base at 3 to a point at -5;
        // otherwise, also at exactly 0, it stands up from -3 to 6. Both triangles list their
        // points counter-clockwise; keep that order when changing them.
        m.Mirror(() =>
            m.PaintOutline(
                Skull,
                13,
                12,
                1.8f,
                White,
                curvature > 0 ? [(0, -5), (2.6f, 3), (-2.6f, 3)] : [(-2.6f, -3), (2.6f, -3), (0, 6)]
            )
        );
    }
}
