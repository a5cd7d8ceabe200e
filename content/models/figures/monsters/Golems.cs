/*
 * Maps shape names to delegates that draw a stone figure: a body, a daisy, a beard and a grove
 * carried behind it. Each delegate takes a figure kit and a look and makes its drawing calls when
 * it is invoked, so building the dictionary draws nothing. The body hands its pieces to the bones
 * through the DrawOn helpers, and coordinates inside such a callback belong to that bone. The
 * rounded boulders go through Rock, which gives them a common shading.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;
using static ShapeCatalog;

/// <summary>Golems of rock. Their moss has the hair colour of the look, and their light the second colour.</summary>
static class Golems
{
    /// <summary>
    /// The indexer syntax lets a repeated key replace the earlier entry without an error, so keep
    /// the names unique.
    /// </summary>
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["body.stone"] = (m, k) =>
        {
            m.BrightnessVariation = 0.08f;
            DrawOnBone(m, Bone.Hips, () => Rock(m, 0, -3, 0, 36, 22, 28, k.Main));
            DrawOnChest(
                m,
                () =>
                {
                    m.Box(0, -2, 0, 44, 44, 38, k.Skin, 9, 1.3f);
                    m.Torus(0, 20, 22.5f, 8, 1.6f, k.Second.Glow(0.9f), 6, 3);
                    m.Stud(0, 20, 22, 9, k.Second.Glow(1));
                    m.Mirror(() =>
                        m.Tube(k.Second.Glow(0.8f), 3, [(8, 20, 22.5f, 1.2f), (14, 25, 23, 1.2f), (19, 22, 22, 0)])
                    );
                }
            );
            DrawOnBone(
                m,
                Bone.Head,
                () =>
                {
                    m.Box(0, 0, 8, 56, 46, 50, k.Skin.Shade(1.08f), 10, 0.88f);
                    m.Box(0, -3, 16, 60, 15, 46, k.Main, 5);
                    m.Mirror(() =>
                    {
                        // The using covers only the box. The eye and the tusk after it are placed
                        // without the roll.
                        using (m.Transform(13, 31, 32, roll: 14))
                            m.Box(0, 0, 0, 27, 9, 12, k.Main, 2);
                        m.Stud(13, 24, 32, 13, k.Second.Glow(1), 6);
                        m.Tube(k.Skin.Shade(1.2f), 4, [(19, 10, 35, 4.5f), (20, 20, 36, 0)]);
                    });
                    m.LumpyBall(0, 45, 5, 25, k.Hair, 0.4f);
                }
            );
            DrawOnArms(
                m,
                () =>
                {
                    Rock(m, 5, -2, 0, 28, 26, 28, k.Main);
                    m.LumpyBall(6, 9, 0, 12, k.Hair, 0.45f);
                }
            );
            DrawOnHands(
                m,
                () =>
                {
                    Rock(m, 2, -12, 0, 26, 32, 28, k.Skin);
                    for (int z = -8; z <= 8; z += 8)
                        m.Box(1, -32, z, 15, 9, 7, k.Main);
                }
            );
            DrawOnLegs(m, () => Rock(m, 1, -12, 0, 22, 26, 24, k.Main));
            DrawOnFeet(m, () => m.Box(2, -26, 3, 29, 25, 34, k.Skin, 5, 0.75f));
        },
        ["hair.daisy"] = (m, k) =>
        {
            m.Tube(Green, 4, [(4, 50, 4, 2), (8, 66, 6, 1.6f), (14, 78, 10, 1.6f)]);
            m.Badge(14, 80, 12, White, Star(7, 15, 8), 3);
            m.Stud(14, 80, 14, 11, Gold, 6);
        },
        ["beard.moss"] = (m, k) =>
        {
            // In C# the remainder keeps the sign, so i = -1 gives shade 0.88 and i = 1 gives 1.12,
            // while -2, 0 and 2 stay at 1. The tips end at y -16, -24, -32, -24 and -16, longest
            // in the middle.
            for (int i = -2; i <= 2; i++)
                m.Tube(
                    k.Hair.Shade(1 + i % 2 * 0.12f),
                    4,
                    [(i * 11, 6, 36, 8), (i * 12, -8, 42, 8), (i * 11, -32 + Math.Abs(i) * 8, 44, 0)]
                );
        },
        ["banner.grove"] = (m, k) =>
        {
            Rock(m, 0, 34, -16, 52, 40, 34, k.Main);
            m.Tube(Timber, 5, [(14, 44, -18, 5), (20, 60, -20, 3.5f), (17, 74, -20, 3)]);
            foreach (var (x, y, radius) in new[] { (17, 80, 15), (29, 72, 10), (5, 73, 9) })
                m.LumpyBall(x, y, -20, radius, Autumn);
            // The middle point lies three quarters of the way from the root (-16, 42) to the tip:
            // for (-22, 76) it is (-20.5, 67.5). The 4f matters, because integer division would
            // cut off the fraction.
            foreach (var (x, y) in new[] { (-22, 76), (-36, 66), (-10, 66) })
                m.Tube(
                    k.Second.Glow(0.5f),
                    5,
                    [(-16, 42, -16, 4), ((x * 3 - 16) / 4f, (y * 3 + 42) / 4f, -16, 6), (x, y, -16, 0)]
                );
        },
    };

    /// <summary>
    /// Takes the middle tone and passes on a darker and a lighter shade of it, so callers should
    /// not shade the paint beforehand.
    /// </summary>
    static void Rock(FigureKit m, float x, float y, float z, float width, float height, float depth, Paint paint) =>
        m.Ellipsoid(x, y, z, width, height, depth, paint.Shade(0.9f), 3, 6, 4, paint.Shade(1.1f));
}
