/*
 * Draws mushroom people from four surfaces of revolution-like rows, one for the trunk and three
 * for caps, plus faces and two maces. A delegate first wraps a surface in paint and then uses the
 * same surface to place spots, pits, gems or tufts, so the details follow when its rows change.
 * The delegates read the surfaces when they draw. The two Faces.CreateFace calls, however, run
 * while the dictionary is being built, and their results are stored as the entries.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;
using static ShapeCatalog;

/// <summary>The mushroom people of the wood. Their caps have the hair colour of the look.</summary>
static class Mushrooms
{
    /// <summary>
    /// Rows run upwards and begin with the height. The first has no girth, which closes the trunk
    /// at the bottom.
    /// </summary>
    static readonly BodySurface Stalk = new(
        10,
        2,
        (-20, 0, 0, 0),
        (-15, 22, 20, 2),
        (4, 29, 25, 4),
        (24, 24, 20, 2),
        (44, 20, 17, 1)
    );
    /// <summary>
    /// Starts at height 0 because cap.toadstool moves it onto the head with a transform. Puff and
    /// Cone already use head heights.
    /// </summary>
    static readonly BodySurface Dome = new(
        12,
        2,
        (0, 60, 58, 0),
        (8, 63, 61, 0),
        (26, 50, 48, 0),
        (40, 28, 27, 0),
        (46, 0, 0, 0)
    );
    /// <summary>
    /// Does not close at the top: it still has a girth of 12 at height 98. The Plank lathe in
    /// cap.puffball starts at y 95 with radius 16 and covers the opening.
    /// </summary>
    static readonly BodySurface Puff = new(
        12,
        2,
        (38, 28, 26, 0),
        (48, 46, 43, -2),
        (68, 50, 47, -3),
        (88, 37, 35, -3),
        (98, 12, 12, -3)
    );
    static readonly BodySurface Cone = new(
        10,
        2,
        (46, 34, 31, 0),
        (62, 41, 38, 0),
        (86, 31, 29, 0),
        (106, 15, 14, 0),
        (114, 0, 0, 0)
    );

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.stalk"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnChest(m, () => m.Wrap(Stalk, k.Skin));
                    DrawOnBone(m, Bone.Head, () => m.Wrap(Skull, k.Skin));
                    DrawOnArms(m, () => m.Tube(k.Skin, 6, [(-6, 4, 0, 6), (0, -20, 0, 6)]));
                    DrawOnLegs(m, () => m.Tube(k.Skin.Shade(0.9f), 6, [(0, 0, 0, 10), (0, -24, 0, 8)]));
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
                    Limbs.Shin(m, k.Skin.Shade(0.9f));
                    Limbs.Shoe(m, k.Skin.Mix(Earth, 0.6f));
                }
            );
            DrawOnChest(
                m,
                () =>
                {
                    // Only the jagged cloth is hidden in the cloak morph, as this using ends with
                    // the one statement.
                    using (m.HideInMorph(FigureKit.WithCloak))
                        m.Wrap(Stalk, k.Main, 5, Jagged(32, 9, 8), 42);
                    // In the cloak morph, points behind z -14 are pulled forward to it: -20
                    // becomes -14, while 5 stays. It applies to the tufts below, which keeps them
                    // from reaching further back.
                    using var _ = m.Morph(FigureKit.WithCloak, p => p with { Z = Math.Max(p.Z, -14) });
                    // Nine tufts, 40 degrees apart. Those at multiples of 80 keep the plain
                    // colour; as nine is odd, the neighbours at 320 and 0 are both plain.
                    for (int angle = 0; angle < 360; angle += 40)
                        m.Tuft(Stalk, k.Second.Shade(angle % 80 == 0 ? 1 : 1.2f), (angle, 6), (angle, -15), 19, 1, 8);
                }
            );
        },
        ["face.grumpy"] = Faces.CreateFace(
            (m, k) =>
            {
                Faces.Eyes(m, k, Red, openness: 0.45f, lidSlant: 0.5f);
                // The with expression makes a changed copy of the look, so the brows are ink
                // whatever the hair colour and k itself is untouched.
                Faces.Brows(m, k with { Hair = Ink }, 30, 4);
                Fiends.FangedMouth(m, -3);
            }
        ),
        ["face.puffing"] = Faces.CreateFace(
            (m, k) =>
            {
                Faces.Eyes(m, k, Ochre, 0.9f, 0.5f, 0.35f);
                m.Mirror(() => m.Ball(20, 12, 20, 20, k.Skin.Mix(Blossom, 0.5f), 8));
                m.PaintOutline(Skull, 0, 11, 1, Ink, Oval(8, 8));
                // Rings the painted mouth above. Both are centred at height 11 and must move
                // together.
                m.Torus(0, 11, 28, 4.5f, 1.8f, k.Skin.Shade(0.85f), 8);
            }
        ),
        ["cap.toadstool"] = (m, k) =>
        {
            using var _ = m.Transform(0, 47, -5, pitch: -14, roll: 6);
            m.Wrap(Dome, k.Hair);
            // Forms the underside. Its outer radius of 59 stays just inside the dome's rim of 60.
            m.Lathe(0, -5, 0, 12, Linen.Shade(0.85f), [(26, 0), (59, 5.5f)], rotation: 0);
            // Steps of 98 degrees scatter eleven spots without repeating an angle. For i = 5 the
            // angle is 490, the same as 130, the height 35 and the size 17 by 14.
            for (int i = 0; i < 11; i++)
                using (m.PlaceOn(Dome, i * 98, 15 + i % 3 * 10, 0))
                    m.Ellipsoid(0, 0, 0, 19 - i % 4 * 2, 16 - i % 4 * 2, 6, Linen, 2, 6, 3);
        },
        ["cap.puffball"] = (m, k) =>
        {
            DrawSmooth(m, () => m.Wrap(Puff, k.Hair));
            // The golden angle of 137.5 degrees keeps the studs from lining up. Heights run from
            // 52 to 89.5; more than 31 studs would pass the top of Puff at 98.
            for (int i = 0; i < 26; i++)
                using (m.PlaceOn(Puff, i * 137.5f, 52 + i * 1.5f, -0.5f))
                    m.Stud(0, 0, 0, 11, k.Hair.Mix(Plank, 0.6f), 5);
            m.Lathe(0, 95, -3, 8, Plank, [(16, 0), (11, 8), (6, 6)]);
            foreach (var (x, y, size) in new[] { (0, 108, 15), (11, 118, 11), (-4, 127, 7) })
                m.Ball(x, y, -3, size, Potion.Glow(0.4f));
        },
        ["cap.morel"] = (m, k) =>
        {
            m.Wrap(Cone, k.Hair);
            foreach (var (y, pits, size) in new[] { (72, 10, 16), (88, 8, 14), (102, 5, 10) })
                for (int i = 0; i < pits; i++)
                    m.PaintOutline(Cone, (i + 0.5f) * 360 / pits, y, 1.2f, k.Hair.Shade(0.5f), Oval(size, size, 6));
            m.Wrap(Cone, Gold, 3, 46, Jagged(70, 13, 10));
            for (int angle = 0; angle < 360; angle += 72)
                using (m.PlaceOn(Cone, angle, 52, 3))
                    m.Stud(0, 0, 0, 10, Red.Glow(0.4f), 6);
        },
        ["mace.root"] = (m, k) =>
        {
            m.Tube(
                Timber,
                6,
                [(0, -12, 0, 4), (1, 20, 0, 4.5f), (-3, 48, 0, 12), (-1, 68, 0, 14), (0, 77, 0, 6)],
                Plank
            );
            // Paint.Bone is written out because plain Bone means the skeleton's bones here. The
            // spikes alternate between heights 50 and 64.
            m.RepeatAround(5, i => m.Tube(Paint.Bone, 4, [(8, 50 + i % 2 * 14, 0, 4), (22, 55 + i % 2 * 14, 0, 0)]));
        },
        ["mace.acorn"] = (m, k) =>
        {
            m.Tube(Gold, 6, [(0, -16, 0, 5), (0, -10, 0, 3), (0, 48, 0, 3.5f)]);
            m.Lathe(0, 44, 0, 8, Timber, [(4, 0), (17, 7), (19, 18)]);
            m.Lathe(0, 60, 0, 8, Ochre, [(16, 0), (15, 14), (7, 25), (0, 31)]);
        },
    };
}
