/*
 * Draws a ladle, a lute, knitting needles and a wooden sword as separate entries, each built along
 * the y axis around the grip. Only the needles take a colour from the look; the others look the
 * same for everyone.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Paint;

/// <summary>The objects that citizens hold who are not craftsmen.</summary>
static class Belongings
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["tool.ladle"] = (m, k) =>
        {
            m.Tube(Plank, 5, [(0, -14, 0, 3.4f), (0, 50, 0, 2.8f)]);
            m.Lathe(0, 48, 6, 9, Steel, [(3, 0), (13, 4), (16, 13)], Steel.Shade(0.7f));
            m.Ball(0, 62, 6, 9, Ochre.Shade(1.15f), 5);
        },
        ["tool.lute"] = (m, k) =>
        {
            m.BevelledPlate(
                Plank.Shade(1.2f),
                12,
                4,
                [(0, -22), (-17, -16), (-22, 2), (-12, 20), (0, 26), (12, 20), (22, 2), (17, -16)],
                Ochre
            );
            // The neck bends back to z -8 above y 66, and the pegs at z -5 follow that bend.
            m.Tube(TimberDark, 5, [(0, 22, 0, 4), (0, 66, 0, 3.4f), (0, 78, -8, 3.4f)]);
            m.Torus(0, 2, 7, 7, 1.6f, TimberDark, 8);
            m.Mirror(() => m.Ball(6, 72, -5, 3, Gold, 4));
        },
        ["tool.needles"] = (m, k) =>
        {
            m.Ball(0, 14, 6, 13, k.Main.Shade(1.1f), 6);
            // Each needle runs from x -8 to 14, so it crosses its mirror image at about y 18,
            // behind which the ball of wool sits.
            m.Mirror(() => m.Tube(Silver, 4, [(-8, 2, 8, 1.6f), (14, 46, 0, 1.6f)]));
            m.Mirror(() => m.Ball(14, 47, 0, 3.2f, Red, 4));
        },
        ["tool.woodsword"] = (m, k) =>
        {
            m.Tube(TimberDark, 5, [(0, -10, 0, 3.6f), (0, 12, 0, 3.6f)]);
            m.Box(0, 12, 0, 26, 6, 7, Plank, 1);
            m.BevelledPlate(Plank.Shade(1.15f), 5, 2, [(-6, 16), (-6, 56), (0, 68), (6, 56), (6, 16)]);
        },
    };
}
