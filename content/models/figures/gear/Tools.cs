/*
 * Maps string keys to recipes that build hand tools and a few small props from simple solids.
 * Creating the dictionary draws nothing: an entry runs when a caller invokes it with a kit m,
 * which receives the geometry, and a look k, whose paints are read by the still alone. The hammer,
 * axe and pick first call Handle for a wooden shaft and then set a head near its top, so the
 * heights of each head depend on the number passed to Handle.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Paint;

/// <summary>The tools of craftsmen.</summary>
static class Tools
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["tool.hammer"] = (m, k) =>
        {
            // Handle adds 4 to its argument, so this shaft ends at y 60 and shows above the head,
            // whose main box spans y 36 to 56. The tubes run at y 46, the middle of that box.
            Handle(m, 56);
            m.Box(-7, 36, 0, 30, 20, 20, Iron.Shade(1.15f), 3);
            m.Tube(Iron.Shade(1.15f), 4, [(6, 46, 0, 12), (28, 46, 0, 3)], Steel);
            m.Box(-23, 35, 0, 6, 22, 22, Steel);
        },
        ["tool.axe"] = (m, k) =>
        {
            Handle(m, 56);
            m.BevelledPlate(
                Steel,
                7,
                3,
                [(8, 40), (8, 54), (-14, 55), (-30, 60), (-31, 22), (-19, 24), (-16, 40)],
                White
            );
        },
        ["tool.saw"] = (m, k) =>
        {
            m.Torus(0, 0, 0, 9, 4, Timber, 6);
            // The two fixed points give the smooth edge, and the twelve generated ones return
            // along the teeth from top to bottom. Odd values of i stand 5 further out: i = 0 gives
            // (-3, 72), i = 1 gives (-9, 66.2), i = 2 gives (-5, 60.4).
            m.Plate(
                [
                    new(9, 8),
                    new(7, 72),
                    .. Enumerable
                        .Range(0, 12)
                        .Select(i => new System.Numerics.Vector2(-3 - i - i % 2 * 5, 72 - i * 5.8f)),
                ],
                1.5f,
                Steel
            );
        },
        ["tool.pick"] = (m, k) =>
        {
            Handle(m, 64);
            m.Mirror(() => m.Tube(Iron.Shade(1.2f), 4, [(0, 56, 0, 7), (18, 54, 0, 5.5f), (38, 42, 0, 0)], Silver));
        },
        ["tool.fork"] = (m, k) =>
        {
            m.Tube(Plank, 5, [(0, -44, 0, 3), (0, 56, 0, 3)]);
            foreach (int x in new[] { -12, 0, 12 })
                m.Tube(Steel, 4, [(0, 52, 0, 3), (x, 62, 0, 2.6f), (x * 1.1f, 92, 3, 0.5f)]);
        },
        ["tool.shears"] = (m, k) =>
            m.Mirror(() =>
            {
                m.Torus(8, 4, 0, 7, 2.2f, Gold, 8, 3);
                m.BevelledPlate(Silver, 3, 1.2f, [(7, 10), (3, 30), (-14, 60), (-8, 28)]);
            }),
        ["tool.flask"] = (m, k) =>
        {
            m.Lathe(0, 6, 0, 8, Potion.Glow(0.5f), [(8, 0), (15, 9), (13, 20), (4, 27)]);
            m.Lathe(0, 32, 0, 6, Foam, [(4.5f, 0), (4, 9), (7, 12)]);
            m.Ball(2, 51, 0, 7, Potion.Glow(0.7f), 5);
        },
        ["tool.still"] = (m, k) =>
        {
            m.SetIconView(yaw: 10, pitch: 12);
            (float, float)[] bulb = [(12, 0), (21, 9), (20, 23), (8, 32), (12, 40), (9, 48), (0, 54)];
            m.Lathe(0, 6, 0, 10, k.Metal, bulb, k.Metal.Shade(1.3f));
            m.Lathe(0, 18, 0, 10, k.Trim, [(22, 0), (22, 5)]);
            m.Tube(k.Metal, 5, [(0, 54, 0, 4), (-14, 62, 0, 3.5f), (-30, 54, 0, 3), (-35, 34, 0, 2.5f)]);
            m.Lathe(-35, 4, 0, 7, k.Main.Glow(0.5f), [(9, 0), (11, 7), (4, 17), (5, 23)]);
        },
        ["tool.letter"] = (m, k) =>
        {
            m.Box(0, 6, 0, 28, 20, 2, White);
            Blades.Jewel(m, 16, 8, Red, 1);
        },
    };

    static void Handle(FigureKit m, float top) =>
        m.Tube(Plank, 5, [(0, -16, 0, 4.6f), (0, 0, 0, 3.5f), (0, top + 4, 0, 3.8f)]);
}
