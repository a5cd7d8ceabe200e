/*
 * Draws the hips and upper legs, and the gloves and boots that a look picks by key from Shapes.
 * Each entry hands a drawing action to a DrawOn helper, and the action's coordinates are local to
 * that limb, which runs towards -y. Forearm, Cuff, Fist, Shin, Shoe and Boot are the shared
 * building blocks, and their heights are matched so that neighbouring pieces overlap. Changing the
 * height or radius of one block therefore affects each entry that combines it with others.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Paint;

/// <summary>The bare body, gloves and boots. The "chest" shapes add the trunk and the upper arms.</summary>
static class Limbs
{
    /// <summary>
    /// Does not depend on k, so the legs have the same colour in each look.
    /// </summary>
    static readonly Paint Trousers = TimberDark.Mix(Night, 0.5f);

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body"] = (m, k) =>
        {
            DrawOnHips(m, () => m.Box(0, -12, 0, 30, 16, 22, Trousers));
            DrawOnLegs(m, () => m.Tube(Trousers, 6, [(-2, 0, 0, 8.5f), (0, -17, 0, 10), (0, -26, 0, 7)]));
        },
        ["gloves.bare"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    Forearm(m, k.Skin);
                    Fist(m, k.Skin);
                }
            ),
        ["gloves.cuff"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    Forearm(m, k.Skin);
                    Cuff(m, Tanned);
                    Fist(m, k.Skin);
                }
            ),
        ["gloves.bangles"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    Forearm(m, k.Skin);
                    // The bangle's radius of 9 clears the forearm, which is at most 6.8 thick
                    // here, so it stands off the skin.
                    m.Lathe(0, -12, 0, 6, Gold, [(9, 0), (9, 6)]);
                    Fist(m, k.Skin);
                }
            ),
        ["gloves.leather"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    Forearm(m, k.Main);
                    Cuff(m, Leather);
                    Fist(m, Tanned);
                }
            ),
        ["gloves.sleeve"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    // The sleeve takes the place of Forearm. It reaches from -10 up to 5, just
                    // past the forearm's usual upper end at 4, and widens towards the hand.
                    m.Lathe(0, -10, -1, 7, k.Main, [(12, 0), (7, 15)]);
                    // The border spans -13 to -9, so it overlaps the sleeve's hem by 1 and is wide
                    // enough to enclose it.
                    m.Lathe(0, -13, -1, 7, k.Second, [(13.5f, 0), (12.5f, 4)]);
                    Fist(m, k.Skin);
                }
            ),
        ["gloves.plate"] = (m, k) =>
            DrawOnHands(
                m,
                () =>
                {
                    Forearm(m, Iron);
                    Cuff(m, k.Metal);
                    Fist(m, k.Metal.Shade(0.88f));
                }
            ),
        ["boots.tall"] = (m, k) => DrawOnFeet(m, () => Boot(m, Tanned, Leather)),
        ["boots.dark"] = (m, k) => DrawOnFeet(m, () => Boot(m, Ink.Shade(1.3f), k.Second)),
        ["boots.fur"] = (m, k) =>
            DrawOnFeet(
                m,
                () =>
                {
                    // No cuff, because the fur below takes its place. The fur spans -10 to 2 and
                    // so covers the top of the boot's shaft at 1.
                    Boot(m, Tanned, null);
                    m.Lathe(0, -10, 0, 7, Linen, [(10, 0), (14, 5), (10, 12)]);
                }
            ),
        ["boots.plate"] = (m, k) =>
            DrawOnFeet(
                m,
                () =>
                {
                    Boot(m, k.Metal, null);
                    m.Stud(0, 0, 8, 17, k.Trim, 6);
                }
            ),
        ["boots.soft"] = (m, k) =>
            DrawOnFeet(
                m,
                () =>
                {
                    // Shoe ends at -12, so a low shoe needs a shin to fill the leg above it. The
                    // shin goes down to -19, which hides its end inside the shoe.
                    Shin(m, Linen);
                    Shoe(m, Tanned);
                }
            ),
        ["boots.curled"] = (m, k) =>
            DrawOnFeet(
                m,
                () =>
                {
                    Shin(m, k.Main);
                    Shoe(m, k.Second);
                    // The curl starts inside the toe, then rises from -20 to -10 while it thins to
                    // a point.
                    m.Tube(k.Second, 4, [(0, -20, 16, 5), (0, -18, 26, 3.5f), (0, -10, 28, 0)], Gold);
                }
            ),
    };

    public static void Forearm(FigureKit m, Paint paint) => m.Tube(paint, 6, [(0, 4, 0, 6), (0, -14, 0, 6.8f)]);

    public static void Cuff(FigureKit m, Paint paint) => m.Lathe(0, -13, 0, 6, paint, [(8, 0), (10.5f, 11)]);

    public static void Shin(FigureKit m, Paint paint) => m.Tube(paint, 6, [(0, 2, 0, 8), (0, -19, 0, 7)]);

    public static void Fist(FigureKit m, Paint paint) =>
        DrawSmooth(
            m,
            () =>
            {
                m.Ellipsoid(0, -19, 1, 17, 18, 18, paint, 2.5f, 7, 4);
                m.Tube(paint, 4, [(-3, -14, 5, 3.6f), (-5, -20, 11, 2.8f)]);
            }
        );

    public static void Shoe(FigureKit m, Paint paint)
    {
        // Stretches one circle into an oval at height y and moves it forward along z. Ring(-18,
        // 11.5, 17, 5) reaches at most 11.5 to each side and from -12 to 22 in z. The rings share
        // one point count, so the loft can join them point by point.
        System.Numerics.Vector3[] Ring(float y, float wide, float deep, float ahead) =>
            [
                .. Solids
                    .Circle(m.ReduceByDetail(8, 6), 1, 0, 0.5f)
                    .Select(p => new System.Numerics.Vector3(p.X * wide, y, p.Z * deep + ahead)),
            ];
        m.Loft(
            [Ring(-26, 11.5f, 17.5f, 5), Ring(-18, 11.5f, 17, 5), Ring(-12, 8.5f, 10, 1)],
            paint.Shade(0.8f),
            paint.Shade(1.15f)
        );
    }

    /// <summary>
    /// The shaft spans -15 to 1 and sinks 3 into the shoe, whose top is at -12. The cuff spans -5
    /// to 3, outside the shaft and past its top; null leaves it out.
    /// </summary>
    public static void Boot(FigureKit m, Paint paint, Paint? cuffPaint)
    {
        Shoe(m, paint);
        m.Lathe(0, -15, 0, 6, paint, [(9, 0), (10.5f, 16)]);
        if (cuffPaint is { } cuff)
            m.Lathe(0, -5, 0, 6, cuff, [(11.5f, 0), (12.8f, 8)]);
    }
}
