/*
 * Draws headgear and plumes as functions looked up by name in `Shapes`. Close-fitting helmets wrap
 * layers around the surfaces Cowl, Dome and Visor, or around the scalp, while brimmed hats are
 * built in a tilted space of their own. Hood is the common base of the two hoods, and Plume makes
 * the feather fans. A plume draws no helmet and sits at fixed head coordinates, so it can be
 * combined with one. Statement order matters: a transform or morph held by `using var` affects
 * what is drawn after it, up to the end of the function.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;

/// <summary>Helmets, hoods and hats that players craft, and the plumes that fit all of them.</summary>
static class Helmets
{
    /// <summary>
    /// Rows run upwards by their first number, and the last closes the surface with zero widths.
    /// Hood's edges reach down to the lowest row, -12, so raising that row means raising them too.
    /// </summary>
    static readonly BodySurface Cowl = new(
        12,
        2.4f,
        (-12, 37, 28, -2),
        (0, 31, 28, 0),
        (20, 39.5f, 36, 0),
        (46, 36, 36, 1),
        (63, 21, 29, 3),
        (76, 0, 0, 6)
    );
    static readonly BodySurface Dome = new(
        12,
        2.4f,
        (30, 37.5f, 34.5f, 0),
        (50, 36.5f, 33.5f, 0),
        (65, 25, 23, 0),
        (75, 0, 0, 0)
    );
    /// <summary>
    /// Unlike Cowl and Dome, this surface stays open above, so its layers end at given heights of
    /// 40 and 44 instead of at Top.
    /// </summary>
    static readonly BodySurface Visor = new(8, 2.2f, (0, 29, 30, 4), (19, 41, 42, 4), (32, 41, 38, 2), (44, 40, 37, 1));

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["helm.market"] = (m, k) =>
        {
            // Stays in force to the end of the function, so the brim, crown, band and feather tilt
            // as one hat. Heights below count from the brim, not from the head's origin.
            using var _ = m.Transform(0, 46, -2, pitch: -9);
            Hats.Brim(m, k.Main.Shade(0.9f), 50, 3);
            // The centre, at 30, is lower than the ring around it, at 32, which leaves a dent in
            // the crown.
            m.Lathe(0, 0, 0, 10, k.Main, [(38, 0), (33, 17), (22, 32), (0, 30)]);
            m.Lathe(0, 2, 0, 10, k.Second, [(39, 0), (36, 12)]);
            m.Tube(Autumn, 5, [(-12, 7, 37, 0), (-28, 14, 28, 4.5f)]);
            using (m.Transform(-28, 14, 28, roll: 40))
                Hats.Feather(m, 18, Leaf, GrassSun);
        },
        ["helm.wizard"] = (m, k) =>
        {
            using var _ = m.Transform(0, 46, -2, pitch: -10);
            Hats.Brim(m, k.Main.Shade(0.85f), 57, -2);
            m.Tube(
                k.Main,
                8,
                [(0, 0, 0, 38), (0, 24, -1, 26), (-1, 46, -3, 14), (-8, 62, -6, 7), (-20, 70, -6, 0)],
                k.Main.Shade(1.25f)
            );
            m.Lathe(0, 3, 0, 8, k.Second, [(39, 0), (34, 11)], rotation: 0);
            m.Badge(0, 11, 38, k.Trim.Glow(0.3f), Star(5, 14, 6), 4);
            m.Badge(-22, 72, -6, k.Trim.Glow(0.7f), Star(4, 9, 3), 3);
            foreach (var (x, y, z) in new[] { (12, 30, 19), (-8, 40, 14) })
                m.Badge(x, y, z, k.Trim.Glow(0.5f), Star(4, 5, 2));
        },
        ["helm.hood"] = (m, k) =>
        {
            Hood(m, k);
            m.Tube(k.Main, 6, [(0, 52, -20, 17), (0, 46, -44, 10), (0, 24, -52, 0)]);
            m.Mirror(() => m.Tube(k.Second, 4, [(6, -3, 28, 1.3f), (9, -16, 27, 1.3f), (9, -22, 27, 3)]));
        },
        ["helm.shadow"] = (m, k) =>
        {
            Hood(m, k);
            m.Tube(k.Main, 6, [(0, 54, -10, 20), (0, 72, -28, 12), (0, 78, -56, 0)]);
            using (m.PlaceOn(Cowl, 0, 51, 4))
                m.Badge(0, 0, 0, k.Trim, MirrorOutline((0, -10), (7, 2), (0, 11)), 4);
            m.HideBehindVisor(Slot.Beard);
            // Opened after the hood is drawn, so only the mask moves. It is squashed and lowered
            // below the face: y = 20 goes to 2, and y = -8 to -6.4.
            using var _ = m.Morph(FigureKit.OpenVisor, p => p with { Y = p.Y * 0.3f - 4 });
            // 55 degrees to each side fills the face opening, whose sides are at about 56.
            m.Wrap(
                Cowl,
                k.Second.Shade(0.8f),
                0.5f,
                Symmetric((0, -8), (55, 0)),
                Symmetric((0, 20), (25, 17), (55, 17)),
                -55,
                55
            );
        },
        ["helm.padded"] = (m, k) =>
        {
            // Six panels of 60 degrees cover -180 to 180. The number must stay even, or the first
            // and last panels, which meet at the back, would have the same shade.
            for (int i = 0; i < 6; i++)
                m.Wrap(
                    Dome,
                    k.Main.Shade(i % 2 == 0 ? 1 : 0.8f),
                    0,
                    Hats.BrowEdge + 2,
                    Dome.Top,
                    i * 60 - 180,
                    i * 60 - 120
                );
            m.Wrap(Dome, k.Second, 3, Hats.BrowEdge + -1, Hats.BrowEdge + 7);
            m.Mirror(() => m.Ellipsoid(36, 27, 0, 11, 34, 26, k.Main, 2.4f, 6, 4));
            m.Ball(0, 77, 0, 12, k.Second, 5);
        },
        ["helm.horns"] = (m, k) =>
        {
            m.Wrap(Dome, k.Metal, 0, Hats.BrowEdge + 2, Dome.Top);
            m.Wrap(Dome, k.Main, 2, Hats.BrowEdge + -2, Hats.BrowEdge + 6);
            // Each strip is 16 degrees wide, so starting at -8 and 172 centres one on the front
            // and the other on the back. The sign of the angle tells them apart.
            foreach (int angle in new[] { -8, 172 })
                m.Wrap(Dome, k.Trim, 2.4f, angle < 0 ? 42 : 38, Dome.Top, angle, angle + 16);
            m.Badge(0, 40, 36, k.Trim, MirrorOutline((0, -11), (4, -6), (5, 4)));
            m.Mirror(() =>
            {
                m.Tube(
                    Paint.Bone.Shade(0.85f),
                    6,
                    [(30, 52, 0, 10), (50, 56, 2, 9.5f), (61, 72, 5, 6.5f), (57, 94, 8, 0)],
                    White
                );
                m.Tube(k.Trim, 6, [(32, 52, 0, 12), (40, 53, 1, 11.5f)]);
            });
        },
        ["helm.kettle"] = (m, k) =>
        {
            using var _ = m.Transform(0, 46, -1, pitch: -7);
            Hats.Brim(m, k.Metal.Shade(0.9f), 53, -7);
            m.Lathe(0, 0, 0, 10, k.Metal, [(38, 0), (36, 14), (24, 26), (0, 31)], k.Metal.Shade(1.15f));
            m.Lathe(0, 3, 0, 10, k.Main, [(39.5f, 0), (38.5f, 7)]);
            m.RepeatAround(10, _ => m.Stud(0, 6.5f, 37.3f, 5, k.Trim));
            m.Torus(0, 33, 0, 8, 2, Iron, 8, 3);
        },
        ["helm.visor"] = (m, k) =>
        {
            m.Hide(Slot.Hair);
            m.HideBehindVisor(Slot.Beard);
            m.Wrap(Scalp, k.Metal, 6, Symmetric((0, 44), (52, 42), (62, 0)), Scalp.Top);
            m.Mirror(() =>
            {
                using (m.Transform(41, 34, 0, 90))
                    m.Stud(0, 0, 0, 15, k.Trim, 6);
            });
            // The quarter turn lays the outline's x along the head's depth, so the crest runs from
            // front to back.
            using (m.Transform(0, 0, 0, 90))
                m.BevelledPlate(
                    k.Main,
                    13,
                    4,
                    [
                        (-4, 62),
                        (-12, 90),
                        (2, 87),
                        (10, 97),
                        (20, 87),
                        (35, 90),
                        (37, 77),
                        (52, 71),
                        (46, 60),
                        (54, 42),
                        (28, 42),
                    ]
                );
            // Anything drawn from here on swings up with the visor around this pivot. The cap,
            // side studs and crest come earlier and stay still, so a new fixed part must go above
            // this line.
            using var _ = m.MorphByRotation(FigureKit.OpenVisor, new(0, 36, -4), -54);
            m.Wrap(Visor, k.Metal.Shade(1.05f), 0, Symmetric((0, 0), (45, 4), (90, 26)), 40, -90, 90, Ink);
            m.Wrap(Visor, k.Trim, 1, Symmetric((0, 35), (45, 39), (90, 39)), 44, -90, 90);
            // The offsets stack the layers: the plate at 0, the dark slits at 0.6 and the trim at
            // 1. At equal offsets the slits would lie in the plate's own surface.
            m.Wrap(Visor, Ink, 0.6f, Symmetric((0, 24), (50, 28)), Symmetric((0, 30), (50, 33)), -50, 50);
            m.Mirror(() =>
            {
                foreach (int angle in new[] { 10, 22 })
                    m.Wrap(Visor, Ink, 0.6f, 9, 18, angle, angle + 4);
            });
        },

        ["plume.rooster"] = (m, k) => Plume(m, k, 3, 46),
        ["plume.champion"] = (m, k) =>
        {
            Plume(m, k, 5, 56);
            m.Stud(30, 56, 20, 9, Red.Glow(0.4f), 6);
        },
        ["plume.pompom"] = (m, k) =>
        {
            m.Prism(0, 55, 0, 8, 9, 5, k.Second);
            m.LumpyBall(0, 74, 0, 19, k.Main);
        },
        ["plume.antlers"] = (m, k) =>
            m.Mirror(() =>
            {
                m.Tube(
                    k.Main.Shade(0.75f),
                    5,
                    [(20, 54, 8, 5.5f), (36, 74, 10, 4.6f), (52, 90, 6, 3.8f), (54, 116, 2, 0)],
                    k.Main
                );
                // Both side prongs start on the main beam, close to its bend at (36, 74) and
                // between its next two points. Reshape the beam and these starts must follow.
                m.Tube(k.Main, 4, [(35, 73, 10, 3.6f), (29, 88, 16, 2.8f), (31, 100, 18, 0)]);
                m.Tube(k.Main, 4, [(48, 86, 7, 3.4f), (64, 90, 8, 2.6f), (73, 102, 8, 0)]);
            }),
    };

    static void Hood(FigureKit m, Look k)
    {
        // Angle 0 is the front. The cloth's lower edge is at 50 there, which leaves the face open,
        // and drops to -12 at the sides, from where the cloth covers the rest of the head.
        LayerEdge edge = Symmetric((0, 50), (40, 41), (56, 20), (54, 0), (56, -12));
        m.Hide(Slot.Hair);
        m.Wrap(Cowl, k.Main, 0, edge, Cowl.Top);
        // Traces the face opening by turning pairs of angle and height into points on Cowl. The
        // pairs repeat the edge above by hand, then close under the chin, so change both lists
        // together.
        m.Mirror(() =>
            m.Tube(
                k.Main.Shade(1.2f),
                4,
                [
                    .. new (float Angle, float Y)[] { (0, 51), (40, 41), (56, 20), (50, 2), (0, -8) }
                        .Select(p => Cowl.GetPoint(p.Angle, p.Y))
                        .Select(p => (p.X, p.Y, p.Z, 4.2f)),
                ]
            )
        );
        // The collar goes around the back from 56 to 304, which is 360 - 56, and so leaves the
        // same gap on both sides of the face.
        m.Wrap(Cowl, k.Second, 1, -12, -8, 56, 304);
    }

    /// <summary>A fan of feathers at the left temple, where every hat has room for it.</summary>
    static void Plume(FigureKit m, Look k, int feathers, float length)
    {
        m.Ball(30, 56, 15, 13, k.Trim, 5);
        // Each feather is 4 shorter, 2 further back and rolled further than the one before; odd
        // ones are darker. With 3 feathers of length 46, the lengths are 46, 42 and 38 and the
        // rolls -8, 13.3 and 34.7. The roll never reaches 56, and feathers must be few enough to
        // keep the length positive.
        for (int i = 0; i < feathers; i++)
            using (m.Transform(30, 56, 14 - i * 2, 180, pitch: 10, roll: -8 + i * 64f / feathers))
                Hats.Feather(m, length - i * 4, k.Main.Shade(1 - i % 2 * 0.15f), k.Second);
    }
}
