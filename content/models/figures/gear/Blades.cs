/*
 * Draws swords, greatswords and knives in centimetres, with the grip around the origin and the
 * blade pointing up along y. An entry usually starts with Grip, then adds the guard, the blade,
 * inlays and a jewel at heights measured from that origin. MirrorOutline serves symmetrical
 * outlines from their right half, while lopsided blades list every corner. The three knives are
 * methods because each is used twice: directly, and through CreateLeftHandKnife for the other
 * hand.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;

/// <summary>Swords and knives. The flat side of a blade faces +z. If it has only one edge, the edge faces -x.</summary>
static class Blades
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["sword.crooked"] = (m, k) =>
        {
            Grip(m, k.Main, Iron, 12);
            m.Box(0, 9, 0, 29, 7, 9, k.Trim);
            // The corners run from the lower left across to the right, up to the tip and back down
            // the left. The step from (9, 44) in to (5, 48) and out to (10, 52) is a notch.
            m.BevelledPlate(
                k.Metal,
                5,
                3.5f,
                [(-8, 15), (8, 15), (9, 44), (5, 48), (10, 52), (12, 72), (6, 86), (-5, 74), (-8, 46)]
            );
        },
        ["sword.watch"] = (m, k) =>
        {
            Grip(m, k.Main, k.Trim, 13);
            // The half guard starts at x 0, so it meets its mirror image without a gap.
            m.Mirror(() => m.Tube(k.Trim, 5, [(0, 12, 0, 5), (13, 12, 0, 3.6f), (21, 15, 0, 5.5f)]));
            m.BevelledPlate(k.Metal, 5, 4.5f, MirrorOutline((9, 15), (10, 80), (0, 98)));
            Inlay(m, k.Metal.Shade(0.7f), MirrorOutline((2.2f, 17), (2.2f, 62), (0, 69)));
            // Jewel repeats the gem around the blade, so one call decorates both sides.
            Jewel(m, 13, 11, k.Main);
        },
        ["sword.dawn"] = (m, k) =>
        {
            Grip(m, k.Main, k.Trim, 14);
            m.BevelledPlate(k.Metal, 5, 4.5f, MirrorOutline((8, 15), (8, 42), (13, 80), (0, 106)), White);
            Inlay(m, Water.Glow(0.5f), MirrorOutline((1.5f, 26), (3.5f, 76), (0, 88)));
            m.BevelledPlate(
                k.Trim,
                9,
                2.5f,
                MirrorOutline((0, 5), (14, 9), (28, 24), (13, 19), (14, 30), (6, 25), (0, 38))
            );
            Jewel(m, 17, 11, k.Main, 4.5f);
        },
        ["sword.sun"] = (m, k) =>
        {
            Grip(m, k.Main, k.Trim, 15);
            m.BevelledPlate(
                k.Metal,
                5,
                4,
                MirrorOutline((9, 18), (16, 40), (10, 45), (17, 66), (11, 71), (15, 90), (0, 118)),
                Ember
            );
            Inlay(m, Ember, MirrorOutline((2, 30), (4, 86), (0, 100)));
            // The two halves start at x 6 and leave the middle open; the badge is drawn there
            // next.
            m.Mirror(() => m.Tube(k.Trim, 4, [(6, 14, 0, 6), (22, 12, 0, 5.5f), (32, 30, 0, 0)]));
            m.Badge(0, 19, 0, k.Trim, Star(8, 19, 11), 8);
            // Depth 5 instead of the default 3.2 brings the gem forward, because here it sits on
            // the badge and not on the bare blade.
            Jewel(m, 19, 14, Red, 5);
        },
        ["greatsword.gate"] = (m, k) =>
        {
            Grip(m, k.Main, k.Trim, 28);
            m.Box(0, 9, 0, 44, 10, 13, k.Trim, 3);
            m.BevelledPlate(
                k.Metal,
                5,
                5,
                [
                    (-15, 18),
                    (15, 18),
                    (16, 70),
                    (11, 75),
                    (16, 79),
                    (17, 104),
                    (-17, 124),
                    (-16, 60),
                    (-11, 56),
                    (-15, 51),
                ]
            );
            Inlay(m, k.Trim, MirrorOutline((7, 19), (7, 44), (0, 52)));
            // Both heights lie within the inlay, which runs from 19 to 52.
            foreach (int y in new[] { 26, 39 })
                Jewel(m, y, 7, Silver);
        },
        ["greatsword.moon"] = (m, k) =>
        {
            Grip(m, k.Main, k.Trim, 28);
            m.BevelledPlate(
                k.Metal,
                5,
                5.5f,
                [(-9, 18), (9, 18), (7, 52), (9, 82), (18, 88), (14, 98), (30, 132), (0, 120), (-18, 92), (-20, 58)],
                White.Glow(0.4f)
            );
            // The guard is outlined around its own centre and lifted by 22, so its lowest point,
            // -15, ends up at 7. The frame covers only this plate; the jewel and stars use the
            // sword's heights again.
            using (m.Transform(0, 22, 0))
                m.BevelledPlate(k.Trim, 10, 3, MirrorOutline((0, -15), (16, -11), (26, 2), (25, 18), (17, 4), (0, 0)));
            Jewel(m, 15, 12, k.Main, 5);
            // The stars follow the middle of the curved blade. At height 54, for example, it
            // reaches from about -19 to 7, with its middle near -6.
            foreach (var (x, y) in new[] { (-5, 54), (-4, 76), (2, 98) })
                m.Badge(x, y, 0, k.Trim.Glow(0.6f), Star(4, 8, 3), 6);
        },
        ["knife.cheese"] = Cheese,
        ["knife.whisper"] = Whisper,
        ["knife.fang"] = Fang,
        ["offhand.cheese"] = CreateLeftHandKnife(Cheese),
        ["offhand.whisper"] = CreateLeftHandKnife(Whisper),
        ["offhand.fang"] = CreateLeftHandKnife(Fang),
    };

    static void Cheese(FigureKit m, Look k)
    {
        Grip(m, k.Main, k.Main, 10);
        m.BevelledPlate(
            k.Metal,
            4,
            2.5f,
            [(-11, 10), (4, 10), (4, 40), (11, 47), (4, 47), (7, 57), (-6, 50), (-12, 34)]
        );
        // The holes are dark inlays on the surface; the outline of the blade is not cut.
        foreach (var (x, y) in new[] { (-3, 20), (-4, 33) })
            Inlay(m, Iron.Shade(0.7f), Oval(6, 6, 6, x, y));
    }

    static void Whisper(FigureKit m, Look k)
    {
        Grip(m, k.Main, k.Trim, 10);
        // One tube draws the whole guard, because its ends differ: the left one rises to 20 and
        // the right one drops to 2. Mirror would make them equal.
        m.Tube(k.Trim, 4, [(-15, 20, 0, 0), (-9, 11, 0, 3), (9, 11, 0, 3), (15, 2, 0, 0)]);
        m.BevelledPlate(k.Metal, 4, 2.8f, MirrorOutline((4, 12), (6.5f, 26), (0, 68)), White);
        Jewel(m, 11, 8, k.Main);
    }

    /// <summary>
    /// Wavy barbs make this outline lopsided, so all corners are listed, whereas the guard below is
    /// symmetrical and needs only its right half.
    /// </summary>
    static void Fang(FigureKit m, Look k)
    {
        Grip(m, k.Main, k.Trim, 10);
        m.BevelledPlate(
            k.Metal,
            4,
            2.6f,
            [(-6, 12), (6, 12), (5, 24), (12, 28), (6, 34), (14, 41), (9, 45), (19, 72), (-3, 56), (-11, 34)],
            k.Second.Glow(0.6f)
        );
        m.BevelledPlate(k.Trim, 8, 2, MirrorOutline((0, 6), (10, 8), (18, 20), (7, 16), (0, 21)));
        Jewel(m, 13, 8, k.Second, 4);
    }

    /// <summary>
    /// Wraps a knife in a new shape that draws it for the left hand, so a change to the knife shows
    /// in both hands. The wrapping happens once, when the table is built, and the drawing on each
    /// call.
    /// </summary>
    static Shape CreateLeftHandKnife(Shape knife) =>
        (m, k) =>
        {
            // The innermost frame acts first: the knife is rolled by 28 degrees, then pitched by
            // 90, and then mirrored. Another order gives another pose.
            using (m.Stretch(-1, 1, 1))
            using (m.Transform(0, 0, 0, pitch: 90))
            using (m.Transform(0, 0, 0, roll: 28))
                knife(m, k);
        };

    static void Grip(FigureKit m, Paint wrap, Paint pommel, float length)
    {
        // The length counts only downwards from the origin, and the top stays at 11. A length of
        // 12 thus gives a grip from -12 to 11 with its pommel at -14, and a longer grip does not
        // move the guard or blade.
        m.Tube(wrap, 5, [(0, -length, 0, 3.8f), (0, 11, 0, 3.8f)]);
        m.Ball(0, -length - 2, 0, 11, pommel, 5);
    }

    /// <summary>Draws a flat decoration on both sides of a blade.</summary>
    static void Inlay(FigureKit m, Paint paint, (float X, float Y)[] outline) =>
        m.Plate([.. outline.Select(p => new System.Numerics.Vector2(p.X, p.Y))], 5.8f, paint);

    /// <summary>Draws a gem on both sides.</summary>
    public static void Jewel(FigureKit m, float y, float size, Paint paint, float depth = 3.2f) =>
        m.RepeatAround(2, _ => m.Stud(0, y, depth, size, paint.Glow(0.35f), 5));
}
