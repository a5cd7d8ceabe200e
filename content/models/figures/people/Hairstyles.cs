/*
 * Holds named drawing functions for hair, each made by CreateHairstyle, which opens a morph for
 * wearing a helmet and then draws the style inside it. Most styles begin with Cap, which covers
 * the scalp down to a hairline, and add locks with Tuft, Tube or the shared fringe methods. Hair
 * drawn this way is pressed onto the skull by the morph, whereas ornaments passed to
 * DrawOnBareHead are hidden instead. Parts that hang open a SwingAtJoints scope before they are
 * drawn, with joints that follow the shape of the hair.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;

/// <summary>Hairstyles. Each has a cap, some locks, and one large shape to recognise it from far away.</summary>
static class Hairstyles
{
    /// <summary>
    /// Pairs of angle and height, from the forehead at 0 to the neck at 180. The line drops to 24
    /// at the temple and rises to 33 and 30 between 80 and 105 degrees, which leaves the ear free.
    /// LongLine stays low there and covers it.
    /// </summary>
    static readonly LayerEdge ShortLine = Symmetric(
        (0, 47),
        (52, 45),
        (68, 24),
        (80, 33),
        (105, 30),
        (125, 13),
        (180, 9)
    );
    static readonly LayerEdge LongLine = Symmetric((0, 48), (48, 44), (66, 18), (90, 10), (180, 4));

    /// <summary>The surface for hair that falls to the shoulders or below.</summary>
    static readonly BodySurface Mane = new(
        12,
        2.4f,
        (-22, 27, 16, -17),
        (2, 37, 27, -7),
        (22, 36, 31, -2),
        (40, 32, 29, 0)
    )
    {
        Folds = 0.1f,
    };

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["hair.short"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                SweptFringe(m, k);
            }
        ),
        ["hair.braids"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                PartedFringe(m, k);
                m.Mirror(() => Braid(m, k, 33, 16, -6, lean: 3.5f));
                // The feather would stick through a helmet, so it is hidden there, while the
                // braids stay visible.
                DrawOnBareHead(
                    m,
                    () =>
                    {
                        using (m.Transform(-30, 46, 2, roll: 18, pitch: -14))
                            Hats.Feather(m, 42, Linen, k.Main);
                    }
                );
            }
        ),
        ["hair.braid"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                PartedFringe(m, k);
                Braid(m, k, 29, 12, 12, lean: -2);
            }
        ),
        ["hair.tail"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                SweptFringe(m, k);
                m.Mirror(() => m.Tuft(Scalp, k.Hair, (60, 48), (62, 8), 10));
                // Under a helmet, the high ponytail comes down to the neck: the point (0, 76, -27)
                // goes to about (0, 27.4, -26.9). The scope opens after the cap and the fringe,
                // which must stay on the head, and lasts until the style ends.
                using var lower = m.Morph(
                    FigureKit.UnderHelmet,
                    p => new(p.X * 0.7f, p.Y * 0.65f - 22, p.Z * 0.7f - 8)
                );
                m.Tube(k.Main, 6, [(0, 56, -17, 8), (0, 66, -22, 7)]);
                // The joints run from root to tip close to the middle of the tube below. If the
                // tail gets another course, they must follow it, or it will bend beside its own
                // centre.
                using var _ = m.SwingAtJoints(new(0, 78, -34), new(6, 60, -54), new(12, 30, -54), new(20, 2, -58));
                m.Tube(
                    k.Hair.Shade(1.12f),
                    6,
                    [
                        (0, 64, -21, 5),
                        (0, 76, -27, 11),
                        (3, 77, -42, 14),
                        (7, 59, -54, 15),
                        (12, 30, -52, 11),
                        (18, 12, -56, 6),
                        (26, 4, -66, 0),
                    ],
                    k.Hair.Shade(0.9f)
                );
            }
        ),
        ["hair.crest"] = CreateHairstyle(
            (m, k) =>
            {
                // There is no cap in this style. The band covers only 70 to 290 degrees, the sides
                // and the back, and the strands of the crest form the rest.
                m.Wrap(Scalp, k.Hair, 2, Symmetric((70, 14), (180, 8)), Symmetric((70, 32), (180, 38)), 70, 290);
                // Five strands fan out over the middle of the head, with pitches of 38, 10, -18,
                // -46 and -74. Each tip is 2 lower than the last, and the stretch makes the
                // strands narrow from side to side.
                for (int i = 0; i < 5; i++)
                    using (m.Transform(0, 32, 0, pitch: 38 - i * 28))
                    using (m.Stretch(0.6f, 1, 1))
                        m.Tube(
                            k.Hair,
                            4,
                            [(0, 24, 0, 13), (0, 40, 0, 12), (0, 56 - i * 2, -9, 0)],
                            k.Hair.Shade(1.25f)
                        );
            }
        ),
        ["hair.moon"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                // The locks spread from the parting: roots lie 16 degrees apart and tips 23. The
                // middle tip is lowest at 39 and the outer ones end at 41.
                for (int i = -2; i <= 2; i++)
                    m.Tuft(Scalp, k.Hair.Shade(1.1f), (i * 16, 58), (i * 23, 39 + Math.Abs(i)), 17);
                LongHair(m, k);
                DrawOnBareHead(
                    m,
                    () =>
                    {
                        using var _ = m.Transform(0, 74, 8, roll: -20);
                        m.BevelledPlate(
                            Gold.Glow(0.3f),
                            6,
                            2,
                            MirrorOutline((0, -17), (12, -13), (19, -2), (18, 10), (11, 19), (12, 7), (8, -2), (0, -5))
                        );
                        m.Badge(0, 9, 0, White.Glow(0.6f), Star(4, 7, 2.5f));
                    }
                );
            }
        ),
        ["hair.spiky"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                var strands = new[]
                {
                    (-8, 22, 54),
                    (28, 14, 52),
                    (-42, 8, 50),
                    (60, -8, 48),
                    (10, -18, 56),
                    (-28, -36, 51),
                    (22, -56, 49),
                };
                foreach (var (roll, pitch, length) in strands)
                    using (m.Transform(0, 31, 0, pitch: pitch, roll: roll))
                        m.Tube(k.Hair, 4, [(0, 25, 0, 15), (-1, 37, 0, 11), (-7, length, -3, 0)], k.Hair.Shade(1.25f));
                foreach (int angle in new[] { -30, 0, 26 })
                    m.Tuft(Scalp, k.Hair, (angle + 10, 57), (angle - 8, 41), 14, 5, 2);
                // The headband has a lift of 4.2 and the cap has 3, so the band lies over the
                // hair.
                m.Wrap(Scalp, Red, 4.2f, Symmetric((0, 43), (180, 33)), Symmetric((0, 49), (180, 40)));
                // Both ends of the headband swing on one chain, which runs midway between them.
                // Their x values are 0 and 12 at the second point and 2 and 26 at the tip, with
                // the joints at 6 and 14.
                using var _ = m.SwingAtJoints(new(0, 36, -32), new(6, 26, -44), new(14, 8, -48));
                foreach (int side in new[] { -1, 1 })
                    m.Tube(
                        Red,
                        4,
                        [(0, 36, -32, 2), (6 + side * 6, 26, -44, 5), (14 + side * 12, 8, -48, 0)],
                        flatness: 0.4f
                    );
            }
        ),
        ["hair.bun"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                PartedFringe(m, k);
                m.Ball(0, 18, -35, 24, k.Hair);
            }
        ),
        ["hair.nest"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                SweptFringe(m, k);
                foreach (int angle in new[] { 100, 135, 180, -135, -100 })
                    m.Tuft(Scalp, k.Hair, (angle, 46), (angle, 4), 22, 3, 8);
                // The twig and the bird are hidden under a helmet, but the locks above are drawn
                // outside this call and still show below its rim.
                DrawOnBareHead(
                    m,
                    () =>
                    {
                        m.Tube(Timber, 4, [(18, 52, 0, 3), (32, 68, 0, 2.6f), (54, 74, 0, 1)]);
                        foreach (var (x, y, roll) in new[] { (52, 73, -60), (27, 62, 20) })
                            using (m.Transform(x, y, 0, roll: roll))
                                m.Badge(0, 0, 0, Leaf, MirrorOutline((0, 0), (5, 8), (0, 19)));
                        m.Tube(Water, 5, [(58, 92, -4, 0), (48, 81, 0, 5), (36, 80, 2, 8), (32, 82, 3, 4)], Blue);
                        m.Ball(34, 89, 3, 14, Water);
                        m.Stud(33, 88, 8.5f, 6, Gold);
                        foreach (int x in new[] { 30, 37 })
                            m.Stud(x, 91, 8, 2.6f, Ink);
                    }
                );
            }
        ),
        ["hair.bob"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                m.Tuft(Scalp, Silver, (22, 58), (-42, 30), 15, 5.5f, 1);
                m.Tuft(Scalp, k.Hair, (0, 59), (-66, 18), 22, 4);
                m.Tuft(Scalp, k.Hair, (25, 58), (52, 36), 16, 3);
                foreach (int angle in new[] { 76, 110, 150, -150, -110, -82 })
                    m.Tuft(Scalp, k.Hair, (angle, 48), (angle, 6), 22, 3, 9);
                DrawOnBareHead(
                    m,
                    () =>
                        m.Mirror(() =>
                            m.Tube(k.Hair, 5, [(17, 52, -2, 12), (25, 68, -2, 9), (31, 82, -2, 0)], k.Hair.Shade(1.4f))
                        )
                );
            }
        ),
        ["hair.knot"] = CreateHairstyle(
            (m, k) =>
            {
                // Wraps the skull itself and not the scalp, with half the lift of a cap, so the
                // hair looks tightly combed. The knot is not hidden under a helmet; the morph
                // presses it flat.
                m.Wrap(Skull, k.Hair, 1.5f, Symmetric((0, 52), (22, 55), (50, 55), (120, 50), (180, 26)), Skull.Top);
                m.Tube(k.Trim, 6, [(0, 60, -3, 6), (0, 69, -4, 5.5f)]);
                m.Tube(k.Hair, 6, [(0, 68, -4, 4), (0, 77, -6, 10), (0, 83, -18, 7), (0, 74, -30, 0)]);
            }
        ),
        ["hair.sun"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, Symmetric((0, 48), (55, 44), (75, 28), (110, 24), (180, 8)));
                // The diadem covers only the front half, from -90 to 90 degrees, and its lift of 4
                // puts it over the cap at 3. The stone below uses the same lift and sits within
                // its height at the front.
                m.Wrap(Scalp, Gold, 4, Symmetric((0, 44), (90, 42)), Symmetric((0, 51), (30, 48), (90, 46)), -90, 90);
                using (m.PlaceOn(Scalp, 0, 47, 4))
                    m.Stud(0, 0, 0, 10, k.Second.Glow(0.5f), 6);
                DrawOnBareHead(
                    m,
                    () =>
                    {
                        DrawSmooth(m, () => m.Ellipsoid(0, 66, -10, 48, 40, 42, k.Hair, 2, 10, 5, k.Hair.Shade(1.4f)));
                        // Seven rays fan out from -87 to 87 degrees. Those with an even number,
                        // including the middle one, are 27 long and the others 19.
                        for (int i = -3; i <= 3; i++)
                            using (m.Transform(0, 62, -10, roll: i * 29))
                                m.Badge(
                                    0,
                                    20,
                                    0,
                                    Gold.Glow(0.25f),
                                    MirrorOutline((0, -2), (5.5f, 6), (0, i % 2 == 0 ? 27 : 19)),
                                    3
                                );
                    }
                );
            }
        ),
        ["hair.fringe"] = CreateHairstyle(
            (m, k) =>
            {
                // Hair lies between the heights 12 and 42, from 72 to 288 degrees, which is the
                // same distance from the front on both sides. Crown and forehead stay bare because
                // no cap is drawn.
                m.Wrap(Scalp, k.Hair, 3, 12, 42, 72, 288);
                foreach (int angle in new[] { 76, 104, -76, -104 })
                    m.Tuft(Scalp, k.Hair, (angle, 44), (angle, 12), 18, 3, 8);
            }
        ),
        ["hair.wild"] = CreateHairstyle(
            (m, k) =>
            {
                m.Wrap(Scalp, k.Hair, 3, 12, 48, 72, 288);
                m.Mirror(() =>
                {
                    foreach (var (y, x, top) in new[] { (46, 46, 78), (40, 62, 56), (30, 60, 30) })
                        m.Tube(
                            k.Hair,
                            5,
                            [(22, y, -6, 9), ((22 + x) / 2 + 2, (y + top) / 2 - 2, -8, 10), (x, top, -8, 0)],
                            k.Hair.Shade(1.15f)
                        );
                });
            }
        ),
        ["hair.frizz"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                for (int i = -4; i <= 4; i++)
                    using (m.Transform(0, 32, i % 2 == 0 ? -10 : 2, roll: i * 27))
                        m.Tube(
                            k.Hair,
                            5,
                            [(0, 24, 0, 12), (0, 40, -3, 13), (i % 2 * 4, 54, -6, 0)],
                            k.Hair.Mix(Ink, 0.25f)
                        );
            }
        ),
        ["hair.quiff"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                foreach (int x in new[] { -13, 0, 13 })
                    m.Tube(
                        k.Hair,
                        6,
                        [
                            (x, 56, -14, 7),
                            (x, 59, 14, 12),
                            (x + 2, 65, 31, 11 - Math.Abs(x) / 5),
                            (x + 6, 80 - Math.Abs(x) / 2, 34, 0),
                        ],
                        k.Hair.Shade(1.2f)
                    );
            }
        ),
        ["hair.beehive"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                PartedFringe(m, k);
                DrawSmooth(
                    m,
                    () => m.Lathe(0, 52, -6, 8, k.Hair, [(20, 0), (26, 12), (18, 23), (19, 32), (11, 42), (0, 46)])
                );
                // The ribbon covers the waist of the hair. It reaches from 73 to 78 with a radius
                // of 20, and the hair is narrower than that there, down to 18 at height 75. A
                // wider waist would come through it.
                m.Lathe(0, 73, -6, 8, k.Main, [(20, 0), (20, 5)]);
                m.Mirror(() =>
                {
                    m.Tube(Steel, 4, [(-30, 66, 0, 0.6f), (32, 98, 0, 1.6f)]);
                    m.Ball(32, 98, 0, 8, Red, 5);
                });
            }
        ),
        ["hair.bunches"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, LongLine);
                SweptFringe(m, k);
                m.Mirror(() =>
                {
                    m.Ball(34, 22, -8, 10, k.Main, 5);
                    // The bunch starts at the centre of the tie, so no gap shows between them. Its
                    // centre line stays below 34, the height from which the helmet morph moves
                    // points.
                    m.Tube(
                        k.Hair,
                        5,
                        [(34, 22, -8, 3), (45, 22, -10, 10), (54, 14, -12, 8), (60, 2, -12, 0)],
                        k.Hair.Shade(1.15f)
                    );
                });
            }
        ),
        ["hair.puffs"] = CreateHairstyle(
            (m, k) =>
            {
                Cap(m, k, ShortLine);
                DrawSmooth(m, () => m.Mirror(() => m.Ball(38, 24, -12, 28, k.Hair.Shade(1.15f), 8)));
            }
        ),
    };

    /// <summary>Creates a hairstyle. Under a helmet, the hair above the ears lies flat on the skull.</summary>
    static Shape CreateHairstyle(Shape style) =>
        (m, k) =>
        {
            // The scope must be open while the style draws, so that the morph applies to its hair.
            // Scopes that a style opens itself are closed before this one.
            using var _ = m.Morph(
                FigureKit.UnderHelmet,
                p =>
                {
                    // The absolute value is needed because a negative number to a fractional power
                    // is not a number, and half of all points have a negative x or z.
                    static float Share(float length, float most) => MathF.Pow(Math.Abs(length) / most, 2.6f);
                    // How far the point is from (0, 30, 0), measured against a rounded box with
                    // half axes of 35, 33 and 32: below 1 is inside, 1 is on its surface and 2 is
                    // twice as far out.
                    float beyond = MathF.Pow(Share(p.X, 35) + Share(p.Y - 30, 33) + Share(p.Z, 32), 1 / 2.6f);
                    // Points outside are drawn straight towards the centre until they lie on the
                    // surface: (0, 96, 0) has a value of 2 and goes to (0, 63, 0). Points below 34
                    // stay, so braids and long hair keep hanging. The division never meets zero,
                    // because only values of at least 1 reach it.
                    return p.Y < 34 || beyond < 1 ? p : new(p.X / beyond, 30 + (p.Y - 30) / beyond, p.Z / beyond);
                }
            );
            style(m, k);
        };

    /// <summary>Draws something that is hidden under a helmet.</summary>
    static void DrawOnBareHead(FigureKit m, Action draw)
    {
        // For parts that would look wrong when pressed onto the skull. The scope covers only what
        // draw adds, so the hair around it stays visible.
        using (m.HideInMorph(FigureKit.UnderHelmet))
            draw();
    }

    /// <summary>
    /// The cap is slightly darker than the locks, which makes them stand out from it. The hairline
    /// is its lower edge, and it closes at the top of the scalp.
    /// </summary>
    static void Cap(FigureKit m, Look k, LayerEdge hairline) =>
        m.Wrap(Scalp, k.Hair.Shade(0.94f), 3, hairline, Scalp.Top);

    static void SweptFringe(FigureKit m, Look k)
    {
        // Three locks sweep to one side and the last goes a little to the other, from 42 to 52
        // degrees. The fringe is uneven, so it is not mirrored.
        foreach (var (root, tip, y) in new[] { (30, 2, 41), (10, -28, 40), (-20, -54, 35), (42, 52, 37) })
            m.Tuft(Scalp, k.Hair, (root, 59), (tip, y), 19, 3.5f);
    }

    static void PartedFringe(FigureKit m, Look k) =>
        m.Mirror(() =>
        {
            m.Tuft(Scalp, k.Hair, (2, 57), (44, 37), 17, 4);
            // The tip at 66 degrees and height 18 is also a point of LongLine, so the lock ends on
            // the edge of that cap. If one of them moves, the other should follow.
            m.Tuft(Scalp, k.Hair, (25, 58), (66, 18), 17, 3.5f);
        });

    static void LongHair(FigureKit m, Look k)
    {
        m.Mirror(() => m.Tube(k.Hair, 4, [(30, 36, 12, 5), (33, 14, 14, 7), (27, -12, 20, 0)]));
        // Opened after the two front strands, so only the mane at the back swings. The wrap covers
        // 90 to 270 degrees, the back half, and its upper edge at 40 is the last row of Mane.
        using var _ = m.SwingAtJoints(new(0, 22, -33), new(0, 2, -34), new(0, -22, -33));
        m.Wrap(Mane, k.Hair.Shade(0.94f), 1.5f, Jagged(-12, 10, 6), 40, 90, 270);
    }

    static void Braid(FigureKit m, Look k, float x, float y, float z, float lean)
    {
        (float, float, float, float) Knot(float i, float radius) => (x + lean * i, y - i * 7, z + i * 2.4f, radius);
        // The joints are the places of Knot(0), Knot(2) and Knot(6), written out: two steps are 14
        // down and 4.8 forward, six are 42 and 14.4. They must change with the steps in Knot.
        using var _ = m.SwingAtJoints(
            new(x, y, z),
            new(x + lean * 2, y - 14, z + 4.8f),
            new(x + lean * 6, y - 42, z + 14.4f)
        );
        m.Tube(
            k.Hair,
            5,
            [Knot(-1, 4), Knot(0, 8), Knot(1, 5), Knot(2, 7.5f), Knot(3.4f, 3), Knot(4.6f, 6), Knot(6, 0)],
            k.Hair.Shade(1.15f)
        );
        // The ribbon goes round the narrow place at 3.4, where the hair has a radius of 3, so at
        // 4.8 it lies outside it.
        m.Tube(k.Main, 5, [Knot(3, 4.8f), Knot(3.8f, 4.8f)]);
    }
}
