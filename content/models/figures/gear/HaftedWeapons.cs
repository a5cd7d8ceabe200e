/*
 * Draws axes, spears and maces upright along y, with the grip around y = 0 and the head above it.
 * Each entry of `Shapes` is a function that builds its weapon from overlapping parts. The wooden
 * axe and the mallet draw handles of their own, while the others start with Haft. The staves call
 * Haft and LightningBolt too, so a change to either also reshapes them.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;

/// <summary>Axes, spears and maces. If an axe has only one edge, the edge faces -x.</summary>
static class HaftedWeapons
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["axe.wood"] = (m, k) =>
        {
            m.Tube(Plank, 5, [(-3, -20, 0, 5), (0, -10, 0, 3.8f), (2, 30, 0, 3.8f), (0, 76, 0, 4.5f)]);
            m.Box(1, 50, 0, 17, 19, 11, k.Main, 2);
            // The blade's root at x = -4 runs from y = 51 to 68, inside the box that spans 50 to
            // 69, so no gap shows.
            m.BevelledPlate(
                k.Metal,
                7,
                4,
                [(-4, 51), (-17, 48), (-31, 36), (-37, 57), (-33, 80), (-18, 70), (-4, 68)],
                Silver
            );
        },
        ["axe.twin"] = (m, k) =>
        {
            Haft(m, k, TimberDark, -22, 84);
            // The outline starts at x = 3, inside the haft, so both blades grow out of the wood.
            m.Mirror(() =>
                m.BevelledPlate(
                    k.Metal,
                    7,
                    4.5f,
                    [(3, 58), (18, 54), (20, 36), (38, 50), (42, 68), (37, 86), (20, 98), (18, 79), (3, 75)],
                    White
                )
            );
            m.BevelledPlate(k.Trim, 12, 3, MirrorOutline((0, 48), (13, 66), (5, 80), (0, 104)));
            Blades.Jewel(m, 67, 12, k.Main, 6);
        },
        ["spear.boar"] = (m, k) =>
        {
            Haft(m, k, Timber, -40, 76);
            m.Mirror(() => m.Tube(k.Trim, 4, [(0, 73, 0, 4.5f), (14, 73, 0, 3.5f), (21, 80, 0, 0)]));
            m.BevelledPlate(k.Metal, 6, 4.5f, MirrorOutline((3, 74), (13, 92), (0, 128)));
            m.Lathe(0, 54, 0, 6, k.Main, [(11, 0), (5, 15)]);
        },
        ["mace.mallet"] = (m, k) =>
        {
            m.Tube(Timber, 5, [(0, -18, 0, 4), (0, 74, 0, 4)]);
            m.Tube(Plank, 8, [(-25, 54, 0, 14), (0, 54, 0, 17), (25, 54, 0, 14)]);
            m.Mirror(() => m.Tube(k.Main, 8, [(13, 54, 0, 17), (19, 54, 0, 16.3f)]));
        },
        ["mace.flanged"] = (m, k) =>
        {
            Haft(m, k, Iron, -18, 78);
            // Six flanges stand 60 degrees apart, with their inner edges at x = 2 buried in the
            // haft.
            m.RepeatAround(
                6,
                _ => m.Plate([new(2, 40), new(14, 48), new(23, 64), new(13, 77), new(2, 79)], 4, k.Metal, 0, Silver)
            );
            m.Lathe(0, 77, 0, 5, k.Trim, [(7, 0), (0, 15)]);
            m.Lathe(0, 35, 0, 6, k.Trim, [(5, 0), (8, 7)]);
        },
        ["mace.thunder"] = (m, k) =>
        {
            Haft(m, k, Night, -22, 60);
            m.Box(0, 50, 0, 46, 30, 27, k.Metal);
            m.Mirror(() =>
            {
                using (m.Transform(19, 65, 0, roll: -90))
                    m.Box(0, 0, 0, 33, 13, 30, k.Trim, 3, 1.2f);
            });
            m.Lathe(0, 80, 0, 4, k.Trim, [(10, 0), (0, 17)]);
            // Two turns put a bolt on the front and the back, which Mirror would not do. z = 14
            // just clears the head, whose half depth is 13.5.
            m.RepeatAround(
                2,
                _ =>
                {
                    using (m.Transform(0, 65, 14))
                        LightningBolt(m, Foam.Glow(0.9f), 0.9f);
                }
            );
        },
    };

    /// <summary>
    /// The outline is centred on the origin, so callers place the bolt by its middle. Size scales
    /// the outline but not the thickness: 0.9 gives a bolt 30.6 tall and still 3 thick.
    /// </summary>
    public static void LightningBolt(FigureKit m, Paint paint, float size) =>
        m.BevelledPlate(
            paint,
            3,
            0.8f,
            ScaleOutline([(-5, -17), (11, 4), (2, 4), (7, 17), (-2, 17), (-10, -3), (-1, -3)], size)
        );

    /// <summary>A haft with a wrapped grip and a knob.</summary>
    public static void Haft(FigureKit m, Look k, Paint wood, float bottom, float top)
    {
        m.Tube(wood, 5, [(0, bottom, 0, 3.6f), (0, top, 0, 4)]);
        // The wrap ignores bottom and top, so the grip stays at the hand however long the haft is.
        m.Tube(k.Main, 5, [(0, -12, 0, 4.8f), (0, 20, 0, 4.8f)]);
        // Spans bottom - 5 to bottom + 6. With a bottom of -18 it ends at -12, just where the wrap
        // begins; a higher bottom would make them overlap.
        m.Lathe(0, bottom - 5, 0, 5, k.Trim, [(2, 0), (6.5f, 5), (4, 11)]);
    }
}
