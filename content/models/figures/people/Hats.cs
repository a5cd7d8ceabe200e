/*
 * Draws headgear out of simple solids, with one function per key in Shapes. Each function draws
 * into m and takes the look's own colours from k, while pieces with a fixed paint ignore the look.
 * Close-fitting pieces are wrapped around Scalp, mostly from BrowEdge upwards; stiff ones are
 * built around a local origin that a transform lifts and tilts onto the head. Brim, Feather and
 * Wing draw in whatever transform is in force, so the caller has to place them first.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;

/// <summary>The hats that belong to people's looks, unlike the crafted <see cref="Helmets"/>.</summary>
static class Hats
{
    /// <summary>
    /// The lower rim of a cap by angle, where 0 is the front: 45 at the brow, 40 at the sides and
    /// 33 at the back. Adding a number shifts the whole rim, so BrowEdge + 3 runs through 48, 43
    /// and 36.
    /// </summary>
    public static readonly LayerEdge BrowEdge = Symmetric((0, 45), (90, 40), (180, 33));

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["helm.cornette"] = (m, k) =>
        {
            m.Wrap(Scalp, White, 6, BrowEdge + 3, Scalp.Top);
            // This cloth covers only the back, from 100 to 260 degrees. Its top at 44 lies above
            // the cap's rim there, which is at most about 43, so no gap opens between them.
            m.Wrap(Scalp, White, 6, 4, 44, 100, 260);
            // Starts after the wraps, because only the stiff plate and its badge may tilt.
            using var _ = m.Transform(0, 50, 24, pitch: -14);
            m.BevelledPlate(
                White,
                8,
                2,
                MirrorOutline((0, -1), (30, -4), (48, 8), (58, 30), (34, 22), (16, 20), (0, 25)),
                Linen
            );
            m.Badge(0, 11, 4, k.Second, MirrorOutline((0, -8), (8, 1), (7, 6), (3, 7), (0, 4)));
        },
        ["helm.drooping"] = (m, k) =>
        {
            using var _ = m.Transform(0, 46, -2, pitch: -10, roll: 5);
            Brim(m, k.Main.Shade(0.9f), 54, -5);
            m.Tube(
                k.Main,
                8,
                [(0, 0, 0, 37), (0, 22, -1, 27), (4, 42, -2, 17), (20, 54, -2, 11), (40, 48, 0, 7), (49, 32, 2, 0)],
                k.Main.Shade(1.2f)
            );
            m.Lathe(0, 2, 0, 8, k.Second, [(38, 0), (34, 10)], rotation: 0);
            m.Badge(49, 24, 2, Gold.Glow(0.5f), Star(5, 10, 4.5f), 3);
            using (m.Transform(-9, 24, 25, -20, pitch: -24, roll: 15))
                m.Box(0, -6, 0, 13, 12, 2, Ochre);
        },
        ["helm.jester"] = (m, k) =>
        {
            // Draws the +x half twice. The side of -1 flips x, so the wrap from 0 to 180 degrees
            // and the horn land on the other half in the second colour.
            foreach (var (side, paint) in new[] { (1, k.Main), (-1, k.Second) })
                using (m.Stretch(side, 1, 1))
                {
                    m.Wrap(Scalp, paint, 6, BrowEdge + 3, Scalp.Top, 0, 180);
                    m.Tube(
                        paint,
                        6,
                        [(12, 54, 0, 19), (30, 76, 0, 14), (50, 79, 0, 8), (61, 62, 2, 1)],
                        paint.Shade(1.12f)
                    );
                    m.Ball(61, 57, 2, 13, Gold);
                }
            // With a lift of 7.5 against 6, the band lies over both halves and hides their lower
            // rims at BrowEdge + 3.
            m.Wrap(Scalp, Linen, 7.5f, BrowEdge + 1, BrowEdge + 7);
        },
        ["helm.top"] = (m, k) =>
        {
            using var _ = m.Transform(0, 50, -1, pitch: -6, roll: -7);
            Brim(m, Ink.Shade(1.2f), 43, 4);
            m.Lathe(0, 0, 0, 10, Ink.Shade(1.2f), [(28, 0), (26, 16), (32, 44)], Night);
            // The band must stay wider than the crown behind it. At its foot the crown's radius is
            // about 27.6 against 29.5 here, and at its top about 26.1 against 28.
            m.Lathe(0, 3, 0, 10, k.Main, [(29.5f, 0), (28, 12)]);
            m.Stud(0, 9, 28, 13, Gold, 6);
        },
        ["helm.turban"] = (m, k) =>
        {
            foreach (int side in new[] { 1, -1 })
                using (m.Transform(side * 3, 56, -3, roll: side * 17, pitch: -10))
                    m.Ellipsoid(0, 0, 0, 80, 32, 72, side > 0 ? k.Second : k.Main, 2.2f, 10, 4);
            m.Ellipsoid(0, 72, -6, 46, 28, 44, k.Second.Shade(1.1f), 2, 8, 4);
            m.Stud(0, 58, 33, 17, Gold, 6);
            m.Stud(0, 58, 37, 10, Teal.Glow(0.4f), 6);
            using (m.Transform(0, 62, 31, pitch: -12))
                Feather(m, 38, Teal, Blue);
        },
        ["face.goggles"] = (m, k) =>
        {
            m.Wrap(Scalp, Tanned, 2, BrowEdge + 1, BrowEdge + 7);
            m.Mirror(() =>
            {
                using var _ = m.PlaceOn(Scalp, 24, 50, 3);
                m.Torus(0, 0, 2, 8.5f, 3, k.Metal, 8);
                m.Stud(0, 0, 1, 16, Water.Glow(0.4f), 6);
            });
        },
        ["helm.flat"] = (m, k) =>
        {
            using var _ = m.Transform(0, 52, 0, roll: 7);
            m.Ellipsoid(0, 6, 0, 78, 27, 72, k.Main, 2.3f, 10, 4);
            m.Ellipsoid(0, -4, 28, 50, 6, 34, k.Main.Shade(0.8f), 2.4f, 8, 3);
            m.Ball(0, 20, 0, 8, k.Second, 5);
            m.Tube(Ochre, 5, [(-36, -12, -14, 2.5f), (-37, -20, 18, 2.5f), (-37, -22, 26, 0)], Red);
        },
        ["helm.candle"] = (m, k) =>
        {
            // Uses a level rim at 46 instead of BrowEdge, because the flat brim is placed at that
            // height.
            m.Wrap(Scalp, Ochre, 6.5f, 46, Scalp.Top);
            using (m.Transform(0, 46, 2))
                Brim(m, Ochre.Shade(0.9f), 44, -1);
            m.Stud(0, 62, 27, 24, k.Metal, 8);
            // The candle stands at 52 and is 18 high, so the flame has to start at 70. Move both
            // together.
            m.Lathe(0, 52, 37, 6, Linen, [(7, 0), (4.5f, 4), (4.5f, 18)]);
            Fiends.Flame(m, 0, 70, 37, 18);
        },
        ["helm.straw"] = (m, k) =>
        {
            using var _ = m.Transform(0, 48, -3, pitch: -13);
            m.Badge(26, 10, 27, White, Star(6, 9, 5), 3);
            m.Stud(26, 10, 29, 7, Gold, 5);
            Brim(m, Thatch.Shade(1.15f), 62, -3);
            m.Lathe(0, 0, 0, 10, Thatch.Shade(1.1f), [(37, 0), (31, 18), (18, 26), (0, 27)]);
            m.Lathe(0, 3, 0, 10, Red, [(37.5f, 0), (35, 8)]);
        },
        ["helm.winged"] = (m, k) =>
        {
            m.Wrap(Scalp, k.Main, 6, BrowEdge + 1, Scalp.Top);
            m.Ellipsoid(0, 47, 30, 44, 5, 26, k.Main.Shade(0.75f), 2.4f, 8, 3);
            using (m.PlaceOn(Scalp, 0, 53, 6))
                m.Stud(0, 0, 0, 11, Gold, 6);
            m.Mirror(() =>
            {
                using (m.Transform(32, 48, 2, 25))
                    Wing(m, White);
            });
        },
        ["helm.kerchief"] = (m, k) =>
        {
            m.Wrap(Scalp, k.Main, 5.5f, BrowEdge + 3, Scalp.Top);
            // Gives nine dots, from -150 to 146 degrees. The next step, 183, ends the loop, which
            // leaves a wider gap of 64 degrees at the back. The lift of 6.4 keeps them above the
            // cloth at 5.5.
            for (int angle = -150; angle < 180; angle += 37)
                m.PaintOutline(Scalp, angle, 51, 6.4f, Linen, Oval(4, 4, 6));
            m.Ball(6, 66, 14, 12, k.Main, 5);
            foreach (int roll in new[] { 50, -40 })
                using (m.Transform(6, 66, 14, roll: roll))
                    m.Tube(k.Main, 4, [(0, 0, 0, 3), (0, 16, 0, 10), (0, 32, 0, 0)], k.Main.Shade(1.15f), 0.45f);
        },
    };

    /// <summary>
    /// Turns a ring with an inner radius of 28 that is 5 thick inside and 3 at the rim. A negative
    /// rise makes it droop: -5 puts the rim between -6 and -3. The hole stays open, so a crown or
    /// cap has to fill it.
    /// </summary>
    public static void Brim(FigureKit m, Paint paint, float radius, float rise) =>
        m.Lathe(0, 0, 0, 12, paint, [(28, 0), (radius, rise - 1), (radius, rise + 2), (28, 5)]);

    /// <summary>A feather that rises from the origin and bends towards -x.</summary>
    public static void Feather(MeshKit m, float length, Paint paint, Paint tip)
    {
        // The points below describe a feather 40 high, so a length of 38 scales them by 0.95,
        // thickness included.
        using var _ = m.Transform(0, 0, 0, scale: length / 40);
        m.Tube(paint, 4, [(0, 0, 0, 1), (1, 12, 0, 5), (-1, 26, 0, 7), (-6, 36, 0, 4.5f), (-13, 40, 0, 0)], tip, 0.35f);
    }

    /// <summary>A wing that spreads from the origin towards +x and upwards.</summary>
    public static void Wing(MeshKit m, Paint paint) =>
        m.BevelledPlate(
            paint,
            4,
            1.5f,
            [(0, -4), (14, -3), (22, 4), (16, 6), (28, 15), (19, 16), (30, 32), (10, 21), (0, 8)],
            paint.Shade(0.88f)
        );
}
