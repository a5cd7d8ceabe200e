/*
 * Draws what is worn on the shoulders and back: cloaks, a banner, shoulder pieces and a quiver.
 * Cloaks share Cloak, which hangs cloth on the Cape surface, while collars and tufts lie on Yoke,
 * closer to the neck. Plate shoulders hand a callback that uses Pauldron to DrawOnArms. The
 * helpers release their transforms and morphs on return, so parts an entry adds after calling one
 * neither swing, tilt nor scale with it.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;

/// <summary>Cloaks, banners, shoulder pieces and quivers.</summary>
static class Mantles
{
    /// <summary>
    /// Rows run from the hem at -44 up to the neck at 41. Cloak wraps up to 41, and the royal cloak
    /// uses the full length, so its hem is the lowest row.
    /// </summary>
    static readonly BodySurface Cape = new(
        20,
        2.3f,
        (-44, 38, 28, -11),
        (-16, 34, 26, -8),
        (10, 30, 23, -4),
        (32, 26, 19, -1),
        (41, 15, 12, 0)
    )
    {
        Folds = 0.13f,
    };
    static readonly BodySurface Yoke = new(12, 2.3f, (18, 38, 25, 0), (35, 33, 20, 0), (44, 14, 12, 0));

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["cloak"] = (m, k) => Cloak(m, k, -38, k.Trim),
        ["cloak.short"] = (m, k) => Cloak(m, k, Symmetric((110, -2), (180, -18)), null),
        ["cloak.wool"] = (m, k) =>
        {
            Cloak(m, k, Jagged(-26, 7, 10), null);
            // Drawn after Cloak has returned, so this hood stays still on the back while the cloth
            // swings.
            m.Tube(k.Main.Shade(1.1f), 6, [(0, 42, -18, 17), (0, 28, -29, 15), (0, 8, -31, 0)], flatness: 0.6f);
        },
        ["cloak.royal"] = (m, k) =>
        {
            Cloak(m, k, -44, White);
            m.Wrap(Yoke, White, 2, 27, 44, 25, 335);
            // Ten spots, from 42 to 321 degrees, stay within the fur's 25 to 335. Their offset of
            // 2.8 keeps them above the fur, which lies at 2.
            for (int angle = 42; angle < 330; angle += 31)
                m.PaintOutline(Yoke, angle, 32, 2.8f, Ink, Oval(3, 6, 4));
        },
        ["cloak.scarf"] = (m, k) =>
        {
            m.Lathe(0, 31, 2, 8, k.Second, [(19, 0), (26, 6), (24, 14)]);
            // The joints are the same four points as the tube's below, so the tail bends where it
            // has rings. Change both lists together. The loop around the neck is drawn before and
            // does not swing.
            using var _ = m.SwingAtJoints(new(8, 36, -22), new(22, 20, -34), new(36, 0, -38), new(52, -14, -40));
            m.Tube(
                k.Second,
                4,
                [(8, 36, -22, 5), (22, 20, -34, 9), (36, 0, -38, 10), (52, -14, -40, 0)],
                flatness: 0.25f
            );
        },
        ["banner.torch"] = (m, k) =>
        {
            m.Rod(new(0, -12, -25), new(0, 132, -31), 3.4f, 2.8f, k.Trim, 6);
            m.Rod(new(-6, 124, -31), new(58, 124, -31), 2.2f, 2, k.Trim, 5);
            m.Ball(0, 136, -31, 11, k.Metal, 6);
            // The cloth spans x = 4 to 56 and hangs from y = 122, so it fits under the crossbar,
            // which runs from -6 to 58 at 124.
            using (m.Transform(30, 122, -31))
                m.BevelledPlate(k.Main, 2.5f, 1, [(-26, 0), (-26, -52), (0, -40), (26, -52), (26, 0)], k.Second);
            m.Badge(30, 100, -29, k.Metal.Glow(0.3f), Star(5, 13, 5.5f), 2);
        },
        ["shoulders.plate"] = (m, k) => DrawOnArms(m, () => Pauldron(m, k.Metal, k.Metal.Shade(0.75f), 1)),
        ["shoulders.leather"] = (m, k) => DrawOnArms(m, () => Pauldron(m, Leather, Tanned, 0.88f)),
        ["shoulders.knight"] = (m, k) =>
            DrawOnArms(
                m,
                () =>
                {
                    Pauldron(m, k.Metal, k.Trim, 1.2f);
                    // Pauldron's scale of 1.2 has ended here, so the spike's numbers are plain
                    // shoulder coordinates.
                    m.Tube(k.Trim, 4, [(10, 6, 0, 6), (22, 18, 0, 0)]);
                }
            ),
        ["shoulders.gilded"] = (m, k) =>
            DrawOnArms(
                m,
                () =>
                {
                    Pauldron(m, k.Metal, k.Main, 1.25f);
                    using (m.Transform(10, 2, 0, scale: 0.8f, roll: -22))
                        Hats.Wing(m, k.Metal.Shade(1.1f));
                    m.Stud(6, 1, 15, 9, k.Main.Glow(0.4f), 6);
                }
            ),
        ["shoulders.mantle"] = (m, k) =>
        {
            m.Wrap(Yoke, k.Second, 1.5f, Symmetric((24, 33), (60, 27), (180, 20)), 44, 24, 336);
            // The trim's upper edge meets the fur's lower edge, or overlaps it by 1 at the back,
            // and its offset of 2 puts it on top of the fur at 1.5.
            m.Wrap(
                Yoke,
                k.Trim,
                2,
                Symmetric((24, 30), (60, 24), (180, 18)),
                Symmetric((24, 33), (60, 27), (180, 21)),
                24,
                336
            );
            m.Mirror(() =>
                m.Tube(k.Second, 4, [(26, 35, 0, 10), (42, 38, 0, 6), (50, 48, 0, 0)], k.Second.Shade(1.2f))
            );
        },
        ["shoulders.leaf"] = (m, k) => Tufts(m, 10, Leaf, GrassSun, 2),
        ["shoulders.fur"] = (m, k) => Tufts(m, 12, k.Second, k.Second.Shade(0.8f), 7),
        ["quiver"] = (m, k) =>
        {
            // Moves the whole quiver back by 7 to make room for a cloak. It is opened before the
            // tilt, so the shift is along the body's z.
            using var over = m.Morph(FigureKit.WithCloak, p => p with { Z = p.Z - 7 });
            using var _ = m.Transform(-8, 14, -27, roll: 38);
            m.Lathe(0, -18, 0, 6, Leather, [(6, 0), (9, 38)]);
            m.Lathe(0, 17, 0, 6, k.Trim, [(10, 0), (10.5f, 5)]);
            // The three arrows start inside the rim and fan out: the outer ones go from x = 3 to 7
            // on either side, and the middle one stays straight.
            for (int i = -1; i < 2; i++)
                m.Tube(
                    Linen,
                    3,
                    [(i * 3, 20, 0, 1), (i * 5, 32, i, 1), (i * 6, 36, i, 4.5f), (i * 7, 47, i, 3)],
                    k.Main
                );
        },
    };

    /// <summary>A plate over the left shoulder.</summary>
    public static void Pauldron(FigureKit m, Paint paint, Paint edge, float size)
    {
        using var _ = m.Transform(3, -4, 0, scale: size, roll: -24);
        m.Lathe(0, 0, 0, 8, paint, [(14, 0), (11, 8), (0, 13)]);
        // The rim ends at y = 0, where the plate begins, and is slightly wider, so it stands out
        // as a border.
        m.Lathe(0, -4, 0, 8, edge, [(15.5f, 0), (14.5f, 4)]);
    }

    static void Tufts(FigureKit m, int count, Paint paint, Paint other, float flick)
    {
        // Tufts alternate in paint and in lower end, 22 or 26. An even count keeps the pattern
        // unbroken where the ring closes; a count of 10 puts them 36 degrees apart.
        for (int i = 0; i < count; i++)
            m.Tuft(
                Yoke,
                i % 2 == 0 ? paint : other,
                (i * 360f / count, 43),
                (i * 360f / count, 22 + i % 2 * 4),
                19,
                2,
                flick
            );
    }

    static void Cloak(FigureKit m, Look k, LayerEdge edge, Paint? border)
    {
        // The clasps come before the morph and the swing, so they stay fixed at the collar while
        // the cloth moves.
        m.Mirror(() => m.Stud(15, 32, 17, 9, k.Trim, 5));
        using var over = m.Morph(FigureKit.OverHeavy, p => p with { Z = p.Z - 3 });
        using var _ = m.SwingAtJoints(new(0, 32, -20), new(0, 10, -27), new(0, -16, -34), new(0, -44, -39));
        // A border takes the lowest 7 units and the cloth starts above it, so the two never share
        // a surface. For the plain cloak, the border covers -38 to -31 and the cloth -31 to 41.
        // The angles 108 to 252 centre both on the back, at 180.
        m.Wrap(Cape, k.Main, 1, border == null ? edge : edge + 7, 41, 108, 252, k.Main.Shade(0.65f));
        if (border is { } paint)
            m.Wrap(Cape, paint, 1, edge, edge + 7, 108, 252, paint.Shade(0.8f));
    }
}
