/*
 * Draws a snowman's body, a face of coal, two hats, a broom and a cane. The body merges its snow
 * balls in one DrawSmooth call and adds the stick arms, mittens, scarf and buttons afterwards. The
 * face and hats are separate entries whose coordinates are fitted to the head ball, so a change to
 * that ball means changing them too.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Paint;
using static ShapeCatalog;

/// <summary>Snowmen. Their scarf and mittens have the main colour, and their hat has the hair colour.</summary>
static class Snowmen
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.snow"] = (m, k) =>
        {
            DrawSmooth(
                m,
                () =>
                {
                    DrawOnBone(m, Bone.Hips, () => m.Ball(0, -8, 0, 68, k.Skin, 12));
                    DrawOnChest(m, () => m.Ball(0, 16, 0, 56, k.Skin, 12));
                    // The centre at (0, 27, 2) and the radius of 31 are what face.coal relies on.
                    DrawOnBone(m, Bone.Head, () => m.Ball(0, 27, 2, 62, k.Skin, 12));
                    DrawOnLegs(m, () => m.Tube(k.Skin.Shade(0.95f), 7, [(0, 0, 0, 14), (0, -26, 0, 13)]));
                    DrawOnFeet(m, () => m.Ellipsoid(0, -18, 5, 30, 18, 38, k.Skin, 2.2f, 8, 4));
                }
            );
            DrawOnArms(m, () => m.Tube(Timber, 5, [(-8, 2, 0, 4), (0, -20, 0, 3.2f)]));
            DrawOnHands(
                m,
                () =>
                {
                    // Begins with radius 3.2, the radius at which the arm's stick ends, so the two
                    // look like one branch.
                    m.Tube(Timber, 5, [(0, 4, 0, 3.2f), (0, -16, 0, 3)]);
                    m.Ellipsoid(1, -22, 0, 17, 18, 17, k.Main, 2.4f, 7, 4);
                }
            );
            DrawOnChest(
                m,
                () =>
                {
                    m.Lathe(0, 33, 0, 12, k.Main, [(19, 0), (24, 4), (23, 10), (17, 13)]);
                    m.Box(11, 10, 26, 11, 28, 5, k.Main, 1);
                    // The cast gives the collection expression a type, which foreach needs. At x
                    // -4 the buttons stay clear of the scarf's hanging end.
                    foreach (int y in (int[])[8, 20])
                        m.Ball(-4, y, 28, 6, Ink);
                }
            );
        },
        ["face.coal"] = (m, k) =>
        {
            // The centre lies 30.9 from the centre of the head ball, whose radius is 31, so the
            // coal is half sunk into the snow.
            m.Mirror(() => m.Ball(11, 34, 30, 8, Ink));
            m.Tube(Ginger, 6, [(0, 25, 28, 5.5f), (1, 24, 44, 4), (3, 21, 62, 0)]);
            // Squaring i bends the row into a smile, with heights 15, 12, 11, 12 and 15. Taking
            // off the absolute value of i moves the outer pieces back along the curve of the head.
            for (int i = -2; i <= 2; i++)
                m.Ball(i * 6, 11 + i * i, 30 - Math.Abs(i), 4.5f, Ink, 5);
            m.Mirror(() => m.Tube(Ink, 4, [(5, 42, 30, 1.8f), (19, 46, 27, 1.8f)]));
        },
        ["cap.bucket"] = (m, k) =>
        {
            // Tilts the bucket and its ring together, since it lasts to the end of the delegate.
            using var _ = m.Transform(0, 50, 0, pitch: -10, roll: 9);
            m.Lathe(0, 0, 0, 10, k.Hair, [(27, 0), (27, 3), (24, 3), (18, 27)], k.Hair.Shade(1.2f));
            m.Torus(0, 4, 0, 27, 1.5f, Steel, 12, 4);
        },
        ["cap.top"] = (m, k) =>
        {
            using var _ = m.Transform(0, 49, 0, pitch: -8, roll: -7);
            m.Lathe(0, 0, 0, 12, k.Hair, [(35, 0), (35, 4), (23, 5), (25, 32)], k.Hair.Shade(1.3f));
            m.Prism(0, 6, 0, 12, 24.5f, 9, k.Second);
        },
        ["mace.broom"] = (m, k) =>
        {
            m.Tube(Timber, 5, [(0, -34, 0, 2.6f), (0, 56, 0, 2.6f)]);
            m.Lathe(0, 52, 0, 8, Thatch, [(4, 0), (9, 6), (15, 34), (10, 38)]);
            m.Prism(0, 56, 0, 8, 10, 4, k.Main);
        },
        ["mace.cane"] = (m, k) =>
        {
            // The cane bends away from the snowman's face.
            (float X, float Y)[] bend =
            [
                (0, -30),
                (0, -4),
                (0, 22),
                (0, 48),
                (-3, 68),
                (-16, 80),
                (-31, 74),
                (-36, 58),
            ];
            // Starts at 1 because each piece joins a point to the one before it. Eight points give
            // seven pieces, red at both ends, and neighbours share a point so that no gap opens.
            for (int i = 1; i < bend.Length; i++)
                m.Tube(
                    i % 2 == 0 ? White : Red,
                    7,
                    [(bend[i - 1].X, bend[i - 1].Y, 0, 6.5f), (bend[i].X, bend[i].Y, 0, 6.5f)]
                );
        },
    };
}
