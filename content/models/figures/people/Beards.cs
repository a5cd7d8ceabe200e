/*
 * Draws beards by combining three helpers: JawBeard wraps hair around the jaw, Sideburns adds a
 * tuft on each side, and Moustache draws two mirrored halves. Each entry picks some of them and
 * adds its own chin hair, if it has any. They follow the Skull surface or fixed head coordinates.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static LayerEdge;
using static Paint;

/// <summary>Beards and moustaches. They do not touch a breastplate.</summary>
static class Beards
{
    /// <summary>
    /// Pairs of angle and height for the beard's upper edge, low at the chin and high at the ears.
    /// The last angle equals the 84 degrees at which JawBeard stops.
    /// </summary>
    static readonly LayerEdge Cheeks = Symmetric((0, 8), (22, 10), (50, 14), (72, 30), (84, 30));

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["beard.square"] = (m, k) =>
        {
            JawBeard(m, k);
            m.Box(0, -14, 21, 30, 22, 18, k.Hair, 4, 1.25f, k.Hair.Shade(1.2f));
            Moustache(m, k, 18, 3);
        },
        ["beard.long"] = (m, k) =>
        {
            JawBeard(m, k);
            m.Tube(
                k.Hair,
                6,
                [(0, 10, 20, 20), (0, -8, 26, 19), (2, -26, 29, 11), (-3, -40, 31, 5), (6, -48, 33, 0)],
                k.Hair.Shade(0.9f),
                0.5f
            );
            Moustache(m, k, 24, -4);
        },
        ["beard.braids"] = (m, k) =>
        {
            JawBeard(m, k);
            m.Ellipsoid(0, 1, 20, 44, 22, 24, k.Hair, 2.2f, 8, 3);
            m.Mirror(() =>
            {
                m.Tube(
                    k.Hair,
                    5,
                    [(10, 0, 26, 9), (12, -12, 29, 8), (13, -19, 30, 3), (14, -26, 31, 6), (15, -35, 31, 0)]
                );
                // The ring sits over the braid's waist, where the radius falls to 3. Move both
                // together.
                m.Tube(Gold, 5, [(12.6f, -16, 30, 6), (13.3f, -21, 30, 5.5f)]);
            });
            Moustache(m, k, 27, 14);
        },
        ["beard.walrus"] = (m, k) =>
        {
            // Leaves out JawBeard, so the chin stays bare.
            Moustache(m, k, 32, 20);
            Sideburns(m, k);
        },
        ["beard.chops"] = (m, k) =>
        {
            JawBeard(m, k);
            Sideburns(m, k);
        },
        ["beard.goat"] = (m, k) => m.Tube(k.Hair, 5, [(0, 6, 21, 7), (0, -3, 26, 6.5f), (0, -16, 33, 0)]),
        ["beard.short"] = (m, k) =>
        {
            m.Wrap(
                Skull,
                k.Hair,
                2.5f,
                -1,
                Symmetric((0, 7), (18, 7), (26, 12), (55, 10), (72, 28), (84, 28)),
                -84,
                84
            );
            m.Tube(k.Hair, 5, [(0, 5, 19, 10), (0, -3, 24, 8), (0, -11, 27, 0)]);
            Moustache(m, k, 14, 6);
        },
        ["beard.moustache"] = (m, k) => Moustache(m, k, 17, 11),
    };

    static void JawBeard(FigureKit m, Look k) => m.Wrap(Skull, k.Hair, 3, -1, Cheeks, -84, 84);

    static void Sideburns(FigureKit m, Look k) => m.Mirror(() => m.Tuft(Skull, k.Hair, (74, 32), (52, 5), 17, 2, 9));

    /// <summary>
    /// Reach is how far a half extends sideways, and tip is the height of its end. The point before
    /// the end lies at 8 + tip / 6, so the end curls up only when tip is above 9.6: 14 rises from
    /// 10.3, while -4 drops from 7.3. Both halves start at x 0 and meet there.
    /// </summary>
    static void Moustache(FigureKit m, Look k, float reach, float tip) =>
        m.Mirror(() =>
            m.Tube(
                k.Hair.Shade(1.14f),
                5,
                [
                    (0, 14.5f, 30, 2.5f),
                    (reach * 0.35f, 12.5f, 31, 5),
                    (reach * 0.7f, 8 + tip / 6, 29, 3.8f),
                    (reach, tip, 27, 0),
                ]
            )
        );
}
