/*
 * Builds the left-hand bows and the crossbow as drawing functions, looked up by name in `Shapes`.
 * Filling the dictionary draws nothing; parts are drawn when a caller runs a stored function. Each
 * bow gives CreateBow the tie point of its string and a function for its upper half. The function
 * it gets back turns the space, draws that half twice, then adds the grip and the string. The
 * crossbow is drawn directly and has no string morph.
 */
namespace Korvo.ContentBuilder.Models;

using static Curves;
using static Paint;

/// <summary>Bows, which are held in the left hand, and the crossbow.</summary>
static class Bows
{
    /// <summary>How far the middle of the string moves when the bow is drawn.</summary>
    const float DrawLength = 34;

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["bow.hazel"] = CreateBow(
            -17,
            48,
            (m, k) =>
            {
                m.Tube(Plank, 5, [(0, 0, 0, 4.2f), (-2, 18, 0, 4), (-9, 36, 0, 3.2f), (-19, 52, 0, 2.4f)]);
                using (m.Transform(-5, 28, 0, roll: -40))
                    m.Badge(0, 0, 0, Leaf, MirrorOutline((0, 0), (5, 8), (0, 18)));
            }
        ),
        ["bow.ranger"] = CreateBow(
            -20,
            52,
            (m, k) =>
            {
                m.Tube(Timber, 5, [(0, 0, 0, 4), (2, 16, 0, 5.5f), (-6, 34, 0, 4.6f), (-19, 50, 0, 3.2f)], Leather);
                m.Tube(k.Trim, 4, [(-17, 47, 0, 4.6f), (-20, 57, 0, 4), (-12, 67, 0, 0)]);
                m.Tube(k.Trim, 5, [(1, 11, 0, 6), (2, 16, 0, 6.8f)]);
            }
        ),
        ["bow.wind"] = CreateBow(
            -22,
            56,
            (m, k) =>
            {
                m.Tube(
                    k.Trim,
                    5,
                    [(0, 0, 0, 4), (3, 16, 0, 5.5f), (-6, 36, 0, 4.5f), (-22, 56, 0, 3.4f), (-17, 72, 0, 0)]
                );
                using (m.Transform(2, 18, 0, roll: 44, scale: 1.25f))
                    m.BevelledPlate(
                        White,
                        5,
                        1.5f,
                        [(0, -4), (12, -6), (22, -2), (15, 3), (24, 10), (14, 12), (20, 26), (2, 16)],
                        k.Main
                    );
                using (m.Transform(3, 0, 0))
                    Blades.Jewel(m, 15, 10, k.Main, 4.5f);
            }
        ),
        ["crossbow"] = (m, k) =>
        {
            m.SetIconView(yaw: 165, pitch: 0, roll: -45);
            m.Box(0, -18, -8, 11, 78, 12, Timber, 2, 0.8f);
            m.Box(0, -20, -7, 13, 16, 16, k.Main);
            m.Mirror(() =>
            {
                m.Tube(k.Metal, 4, [(0, 54, -9, 6), (20, 51, -9, 5.5f), (38, 38, -9, 3.5f), (44, 40, -9, 0)]);
                // Drawn already pulled back: the middle is at y = 14 while the arms start at y =
                // 54. The bolt below starts at that same y, so move the two together.
                m.Tube(Linen, 3, [(38, 38, -10, 1), (0, 14, -15, 1)]);
                using (m.Transform(7, 8, -9, 90))
                    m.Badge(0, 0, 0, k.Trim, Star(7, 11, 7), 3);
            });
            m.Tube(k.Second, 4, [(0, 14, -16, 2), (0, 62, -16, 2)]);
            m.Tube(k.Trim, 4, [(0, 60, -16, 6), (0, 76, -16, 0)]);
        },
    };

    /// <summary>
    /// Creates a bow from its upper half, which is drawn upright with its belly towards +x. The string is tied at (x,
    /// y).
    /// </summary>
    static Shape CreateBow(float stringX, float stringY, Shape limb) =>
        (m, k) =>
        {
            using var upright = m.Transform(0, 0, 0, pitch: 90);
            using var turned = m.Transform(0, 0, 0, -90);
            m.SetIconView(yaw: 10, pitch: 0, roll: 45);
            limb(m, k);
            // Flipping y turns the second copy into the lower limb, decorations included. A part
            // wanted only once belongs here, as the grip does, not in the limb function.
            using (m.Stretch(1, -1, 1))
                limb(m, k);
            // Thicker than the limbs at y = 0, so it hides the seam between the halves.
            m.Tube(k.Main, 5, [(0, -10, 0, 5.5f), (0, 10, 0, 5.5f)]);
            // The shift falls evenly from 34 at y = 0 to 17 halfway and 0 at the ties, so
            // bow.hazel's middle goes from x = -17 to -51. stringY must be positive, and the
            // string needs its middle point, since the ends stay put.
            using (m.Morph(FigureKit.DrawnBow, p => p with { X = p.X - DrawLength * (1 - MathF.Abs(p.Y) / stringY) }))
                m.Tube(Linen, 3, [(stringX, -stringY, 0, 1.1f), (stringX, 0, 0, 1.1f), (stringX, stringY, 0, 1.1f)]);
        };
}
