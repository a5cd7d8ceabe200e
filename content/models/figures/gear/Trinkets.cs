/*
 * Maps string keys to recipes for amulets, rings, footwear, gloves and other small gear. Each
 * entry sets the angle for its icon before it draws: the amulets do so through Chain, the rest
 * through CreateWithIconView, which CreatePair also uses for items that come in twos. These two
 * factories run while the dictionary is being built, but they merely wrap a drawing delegate in
 * another one, so geometry is made when the finished Shape is invoked. BootCuff and Glove hold the
 * parts that several entries share.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;

/// <summary>Amulets, and small gear that is only visible as an icon.</summary>
static class Trinkets
{
    /// <summary>
    /// The cross-section is the same 36 by 26 at heights 0 and 30, so the belt has straight sides.
    /// The bands wrapped on it must stay within that height range; the champion's belt uses 3 to
    /// 27.
    /// </summary>
    static readonly BodySurface Waist = new(16, 2, (0, 36, 26, 0), (30, 36, 26, 0));

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["amulet.nut"] = (m, k) =>
        {
            Chain(m, k.Main);
            m.Mirror(() => m.Ellipsoid(2.6f, 18, 24, 10, 16, 9, Plank, 2, 6, 4, Leather));
            // This thin seam covers the line where the two mirrored halves meet. At 17.5 by 10 it
            // is slightly larger than their 16 by 9, so it stands out instead of vanishing inside
            // them.
            m.Ellipsoid(0, 18, 24, 2, 17.5f, 10, TimberDark, 2, 6, 4);
        },
        ["amulet.pearl"] = (m, k) =>
        {
            Chain(m, k.Trim);
            m.Badge(0, 18, 23, k.Trim, Star(8, 12, 9), 1);
            m.Badge(0, 18, 24, k.Main, Oval(16, 16), 1);
            DrawSmooth(m, () => m.Ball(0, 18, 26, 10, White.Glow(0.3f), 8));
        },
        ["ring.copper"] = CreateWithIconView(
            -25,
            15,
            (m, k) =>
            {
                m.Torus(0, 0, 0, 24, 6, k.Metal, 14, 6);
                m.Ellipsoid(0, 27, 0, 22, 12, 18, k.Main, 2.4f, 8, 4);
            }
        ),
        ["ring.leaf"] = CreateWithIconView(
            -20,
            15,
            (m, k) =>
            {
                m.Torus(0, 0, 0, 24, 5, k.Metal, 14, 6);
                m.Mirror(() =>
                {
                    using (m.Transform(4, 28, 4, roll: -72))
                        m.Badge(0, 0, 0, Leaf, MirrorOutline((0, 0), (8, 14), (0, 30)), 4);
                });
                m.Stud(0, 29, 6, 28, k.Main.Glow(0.4f), 6);
            }
        ),
        ["ring.ember"] = CreateWithIconView(
            -20,
            15,
            (m, k) =>
            {
                m.Torus(0, 0, 0, 24, 6.5f, k.Metal, 14, 6);
                m.Badge(0, 32, 5, k.Metal, Star(8, 27, 17), 3);
                m.Stud(0, 32, 7, 31, k.Main.Glow(0.5f), 8);
                Fiends.Flame(m, 0, 25, 18, 18);
            }
        ),
        ["thing.slippers"] = CreatePair(
            26,
            (m, k) =>
            {
                Limbs.Shoe(m, k.Main);
                m.Lathe(0, -14, 0, 7, k.Main, [(8, 0), (9, 8)]);
                BootCuff(m, k.Second, -7);
            }
        ),
        ["thing.rooftops"] = CreatePair(
            26,
            (m, k) =>
            {
                Limbs.Boot(m, k.Main, null);
                BootCuff(m, k.Trim, 0);
                m.Tube(k.Main, 5, [(0, -21, 15, 6), (0, -19, 26, 3.5f), (0, -11, 29, 0)], k.Trim);
                using (m.Transform(-10, -7, -3, 150, 0.6f))
                    Hats.Wing(m, White);
            }
        ),
        ["thing.boots"] = CreatePair(
            26,
            (m, k) =>
            {
                Limbs.Boot(m, k.Main, null);
                m.Lathe(0, 0, 0, 6, k.Main, [(10.5f, 0), (11, 7)]);
                BootCuff(m, k.Second, 5);
                m.Lathe(0, -11, 0, 6, TimberDark, [(10.2f, 0), (10.7f, 4)]);
                m.Torus(-5, -9, 9, 3, 1.1f, k.Trim, 6, 3);
            }
        ),
        ["thing.greaves"] = CreatePair(
            26,
            (m, k) =>
            {
                Limbs.Boot(m, k.Metal, null);
                BootCuff(m, k.Main, 0);
                m.Badge(0, 1, 12.5f, k.Metal, MirrorOutline((0, -11), (8, -3), (8, 5), (0, 10)), 4);
                m.Stud(0, 2, 15, 7, k.Trim, 6);
                m.Lathe(0, -14, 0, 6, k.Main, [(10.5f, 0), (10.5f, 3)]);
            }
        ),
        ["thing.gloves"] = CreatePair(22, (m, k) => Glove(m, k.Main, k.Second), yaw: 0),
        ["thing.gauntlets"] = CreatePair(
            22,
            (m, k) =>
            {
                Glove(m, k.Metal, k.Trim);
                // The x values repeat the finger roots in Glove (-8, -2.6, 2.8 and 8.2), so each
                // stud sits on a knuckle. Change both formulas together.
                for (int i = 0; i < 4; i++)
                    m.Stud(i * 5.4f - 8, 9, 5, 5.5f, k.Trim);
                m.Stud(0, -16, 7, 10, k.Main.Glow(0.4f), 6);
            },
            yaw: 0
        ),
        ["thing.rope"] = CreateWithIconView(
            0,
            32,
            (m, k) =>
            {
                // The upper coil is also a little brighter, which keeps the two apart: y = 8 gives
                // a shade of 1 + 8 / 60, about 1.13. The f suffix matters, because integer
                // division would give 0.
                foreach (int y in new[] { 0, 8 })
                    using (m.Transform(0, y, 0, y, pitch: 90))
                        m.Torus(0, 0, 0, 29, 4.6f, k.Main.Shade(1 + y / 60f), 12, 5);
                m.Ball(0, 4, 32, 19, k.Main.Shade(0.9f));
                m.Mirror(() =>
                    m.Tube(k.Main, 5, [(0, 2, 33, 4), (10, -10, 36, 4), (12, -22, 37, 4), (14, -30, 37, 7)], Linen)
                );
            }
        ),
        ["thing.champion"] = CreateWithIconView(
            8,
            22,
            (m, k) =>
            {
                m.Wrap(Waist, k.Main, 2, 5, 25, lining: Tanned);
                // The trims cover heights 3 to 6 and 24 to 27, and so overlap the belt's edges at
                // 5 and 25.
                foreach (int y in new[] { 3, 24 })
                    m.Wrap(Waist, k.Trim, 3, y, y + 3);
                m.Badge(0, 15, 31, k.Trim, Star(10, 24, 18), 4);
                m.Stud(0, 15, 33, 20, k.Second.Glow(0.4f), 6);
            }
        ),
    };

    static void Chain(FigureKit m, Paint paint)
    {
        m.SetIconView(yaw: 8, pitch: 18);
        // The path starts and ends at x = 0, so the half and its mirror image close into one loop
        // around the neck. Moving either end off the middle would open the chain.
        m.Mirror(() =>
            m.Tube(
                paint,
                3,
                [(0, 25, 23.5f, 1.2f), (9, 32, 20, 1.2f), (12, 39, 12, 1.2f), (8, 41, 2, 1.2f), (0, 41, -1, 1.2f)]
            )
        );
    }

    static Shape CreateWithIconView(float yaw, float pitch, Shape draw) =>
        (m, k) =>
        {
            m.SetIconView(yaw, pitch);
            draw(m, k);
        };

    /// <summary>Draws something twice, the left one behind the right, for example a pair of boots.</summary>
    static Shape CreatePair(float distance, Shape draw, float yaw = 40) =>
        CreateWithIconView(
            yaw,
            14,
            (m, k) =>
            {
                draw(m, k);
                // The second copy is drawn inside the transform, so the first stays at the origin.
                // A distance of 26 shifts it by 20.8. Pairs seen from straight ahead (yaw 0, as
                // the gloves are) get a roll of -18 so that the copies fan out; turned pairs stay
                // upright.
                using (m.Transform(distance * 0.8f, 3, -8, roll: yaw == 0 ? -18 : 0))
                    draw(m, k);
            }
        );

    /// <summary>The cuff of a boot with its dark inside.</summary>
    static void BootCuff(FigureKit m, Paint paint, float y)
    {
        m.Lathe(0, y - 2, 0, 8, paint, [(11, 0), (12.5f, 6)]);
        // The dark disc lies at the cuff's upper rim, since y - 2 + 6 equals y + 4. Its radius of
        // 9 is smaller than the rim's 12.5, which leaves a visible edge and makes the boot look
        // hollow.
        m.Lathe(0, y + 4, 0, 8, Ink, [(9, 0), (9, 0.3f)]);
    }

    static void Glove(FigureKit m, Paint paint, Paint cuff)
    {
        m.Ellipsoid(0, 2, 0, 24, 22, 11, paint, 3, 8, 4);
        // Fingers spread because the factor of i grows from 5.4 at the root to 6.8 at the tip. The
        // outer two (i = 0 and 3) end at y 23, the inner two at y 27.
        for (int i = 0; i < 4; i++)
            m.Tube(
                paint.Shade(1.05f),
                5,
                [
                    (i * 5.4f - 8, 8, 0, 3.3f),
                    (i * 6.6f - 10, i is 0 or 3 ? 20 : 24, 0, 3.2f),
                    (i * 6.8f - 10, i is 0 or 3 ? 23 : 27, 0, 1.5f),
                ]
            );
        m.Tube(paint, 5, [(-8, -3, 1, 4.5f), (-17, 4, 2, 3.6f), (-19, 10, 2, 2)]);
        m.Tube(cuff, 8, [(0, -23, 0, 15), (0, -7, 0, 10)], flatness: 0.6f);
    }
}
