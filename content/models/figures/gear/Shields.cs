/*
 * Draws shields in a flat space of their own, centred on the origin with the front towards +z.
 * Each entry of `Shapes` passes its drawing to CreateShield, which returns a function that first
 * moves the space to the left fist and then runs the drawing. Board comes first in each drawing
 * and lays down the rim and the field for patterns. The ornaments follow at a higher z, or they
 * would sink into the field.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;

/// <summary>Shields, drawn facing +z. Each has a field for dyes and patterns.</summary>
static class Shields
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["shield.lid"] = CreateShield(
            (m, k) =>
            {
                Board(m, k, Oval(60, 60, 12), Tanned, 0.9f);
                // Each box starts at -y and is 2y tall, so the seams are centred. The outer ones
                // are shorter to stay inside the round field.
                foreach (var (x, y) in new[] { (-14, 22), (0, 26), (14, 22) })
                    m.Box(x, -y, 3.5f, 1.4f, y * 2, 1, TimberDark);
                m.Box(0, -5, 4, 50, 10, 3, Timber);
                m.Mirror(() => m.Stud(19, 0, 5.5f, 6, k.Metal));
                m.Stud(7, 15, 3.5f, 9, Thatch, 6);
            }
        ),
        ["shield.round"] = CreateShield(
            (m, k) =>
            {
                Board(m, k, Oval(72, 72, 12), k.Metal, 0.8f);
                // An oval of 64 lies between the field's edge at 57.6 (0.8 of 72) and the outline
                // at 72, so the studs sit on the rim.
                foreach (var (x, y) in Oval(64, 64, 6))
                    m.Stud(x, y, 3, 6.5f, k.Trim);
                m.Badge(0, 0, 4, k.Trim, Star(5, 17, 7.5f), 5);
            }
        ),
        ["shield.gate"] = CreateShield(
            (m, k) =>
            {
                Board(m, k, MirrorOutline((0, -48), (22, -28), (31, 0), (33, 32), (0, 39)), k.Metal, 0.82f);
                using (m.Transform(0, 2, 4))
                    m.BevelledPlate(
                        k.Trim,
                        5,
                        1,
                        MirrorOutline(
                            (0, -5),
                            (5, -8),
                            (5, -17),
                            (13, -17),
                            (10, 6),
                            (15, 9),
                            (15, 20),
                            (9, 20),
                            (9, 14),
                            (4, 14),
                            (4, 20)
                        )
                    );
            }
        ),
        ["shield.mirror"] = CreateShield(
            (m, k) =>
            {
                Board(m, k, MirrorOutline((0, -50), (28, -36), (33, 20), (39, 42), (17, 38), (0, 50)), k.Trim, 0.82f);
                m.Mirror(() =>
                {
                    // At z = -1 the wings start behind the front of the board and stick out past
                    // its sides.
                    using (m.Transform(27, 8, -1, scale: 0.85f))
                        Hats.Wing(m, White);
                });
                m.Badge(0, 0, 4, k.Trim, ScaleOutline(MirrorOutline((0, -30), (17, -13), (17, 13), (0, 30)), 0.75f), 1);
                m.Badge(0, 0, 5, k.Metal.Glow(0.4f), MirrorOutline((0, -18), (10, -8), (10, 8), (0, 18)), 5);
                m.Badge(-4, 6, 9, White.Glow(1), Star(4, 8, 2), 1);
                m.Stud(0, 40, 3, 10, Red.Glow(0.4f), 6);
            }
        ),
    };

    /// <summary>Places a shield on the back of the left fist. It faces forward if the arm is raised.</summary>
    static Shape CreateShield(Shape draw) =>
        (m, k) =>
        {
            // Both transforms last until draw has returned, so the whole shield is placed as one
            // piece.
            using var upright = m.Transform(0, 0, 0, pitch: 62);
            using var turned = m.Transform(6, 2, 11, 16);
            m.SetIconView(yaw: 14, pitch: 4);
            draw(m, k);
        };

    /// <param name="fieldScale">The size of the field for patterns, as a fraction of the outline's.</param>
    static void Board(FigureKit m, Look k, (float X, float Y)[] outline, Paint rim, float fieldScale)
    {
        m.BevelledPlate(rim, 6, 2.5f, outline, rim.Shade(0.9f));
        var inner = ScaleOutline(outline, fieldScale);
        // The area is centred on the origin, so it takes twice the furthest reach. Only y needs
        // Abs: outlines are symmetric in x but not in y. The gate shield reaches -48 and 39, which
        // at 0.82 gives an area about 54 wide and 79 tall.
        using var _ = m.EmblemArea(0, 0, 2 * inner.Max(p => p.X), 2 * inner.Max(p => Math.Abs(p.Y)));
        // Pairs each point with the next and the last with the first, then joins each pair to the
        // centre. This fan needs an outline whose points can all be seen from the origin. The
        // raised, lighter centre makes the field look domed, and the y / 300 term lightens it
        // towards the top.
        foreach (var (a, b) in inner.Zip([.. inner[1..], inner[0]]))
            m.Triangle(
                new(a.X, a.Y, 3.4f),
                new(b.X, b.Y, 3.4f),
                new(0, 0, 3.8f),
                k.Main.Shade(0.92f + a.Y / 300),
                k.Main.Shade(0.92f + b.Y / 300),
                k.Main.Shade(1.1f)
            );
    }
}
