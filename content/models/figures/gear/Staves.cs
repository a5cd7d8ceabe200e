/*
 * Draws staves upright along y, with the hand near y = 0 and the foot at about -45. Each entry of
 * `Shapes` is a function that draws the pole first and then the head on top of it. The crystal,
 * storm and noon staves take their pole and grip from HaftedWeapons.Haft, while the others shape
 * their own tube. Heads are placed by absolute height, so a pole of another length needs its head
 * moved too.
 */
namespace Korvo.ContentBuilder.Models;

using static Curves;
using static Paint;

/// <summary>The staves of mages and healers.</summary>
static class Staves
{
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["staff.willow"] = (m, k) =>
        {
            m.Tube(
                Timber,
                5,
                [
                    (0, -46, 0, 3),
                    (0, 10, 0, 3.8f),
                    (4, 40, 0, 4),
                    (-2, 58, 0, 5),
                    (-16, 72, 0, 5.5f),
                    (-13, 91, 0, 5),
                    (5, 97, 0, 4.5f),
                    (16, 84, 0, 3.6f),
                    (10, 72, 0, 2),
                ],
                Plank
            );
            m.Ball(-1, 80, 0, 14, k.Main.Glow(0.6f));
            // The leaf outline starts at (0, 0), so each leaf turns around its stem, which sits on
            // the wood.
            foreach (var (x, y, roll) in new[] { (-15, 90, 45), (3, 48, -55) })
                using (m.Transform(x, y, 0, roll: roll))
                    m.Badge(0, 0, 0, Leaf, MirrorOutline((0, 0), (7, 10), (0, 24)));
        },
        ["staff.crystal"] = (m, k) =>
        {
            HaftedWeapons.Haft(m, k, TimberDark, -44, 60);
            // Three prongs, 120 degrees apart, start inside the haft. At y = 78, where the crystal
            // is widest at 13, they are about 14.5 out and so enclose it.
            m.RepeatAround(3, _ => m.Tube(k.Trim, 4, [(0, 54, 0, 5), (14, 66, 0, 4.5f), (15, 88, 0, 0)]));
            (float, float)[] crystal = [(0, 0), (13, 18), (11, 36), (0, 54)];
            m.Lathe(0, 60, 0, 6, k.Main.Glow(0.5f), crystal, k.Main.Shade(1.45f).Glow(0.6f));
        },
        ["staff.storm"] = (m, k) =>
        {
            HaftedWeapons.Haft(m, k, Night, -44, 60);
            m.BevelledPlate(
                k.Trim,
                9,
                2.5f,
                MirrorOutline((0, 48), (10, 58), (24, 62), (22, 70), (31, 88), (19, 114), (20, 88), (12, 72), (0, 68))
            );
            m.Ball(0, 87, 0, 25, k.Main.Glow(0.6f), 8);
            using (m.Transform(0, 114, 0))
                HaftedWeapons.LightningBolt(m, Ember, 1.05f);
            Blades.Jewel(m, 60, 9, k.Main, 4.5f);
        },
        ["staff.pilgrim"] = (m, k) =>
        {
            m.Tube(
                Plank,
                5,
                [(0, -46, 0, 3), (0, 76, 0, 4), (-6, 91, 0, 4.2f), (-20, 94, 0, 4.2f), (-29, 82, 0, 4)],
                Thatch
            );
            m.Tube(k.Main, 5, [(0, 54, 0, 5.5f), (0, 66, 0, 5.5f)]);
            m.Tube(k.Main, 4, [(2, 60, 0, 2), (12, 52, 0, 5), (15, 36, 0, 0)], flatness: 0.4f);
            // Hangs under the end of the crook: x is the same -29, and its top at 58 + 21 = 79
            // touches the tip at y = 82, which is 4 thick. Move both together.
            m.Lathe(-29, 58, 0, 6, k.Trim, [(10, 0), (7, 5), (6, 15), (0, 21)]);
        },
        ["staff.sunflower"] = (m, k) =>
        {
            m.Tube(k.Main, 5, [(0, -46, 0, 3), (0, 30, 0, 3.6f), (3, 54, 0, 3.6f), (0, 76, 0, 3.6f)]);
            foreach (int roll in new[] { 55, -55 })
                using (m.Transform(1, 36 + roll / 12, 0, roll: roll))
                    m.Badge(0, 0, 0, Leaf, MirrorOutline((0, 0), (8, 12), (0, 28)));
            // Twelve petals, 30 degrees apart, alternate between two paints, which needs an even
            // number. Each starts 6 from the centre, where the disc drawn last hides its root, and
            // reaches 30.
            for (int i = 0; i < 12; i++)
                using (m.Transform(0, 82, 0, roll: i * 30))
                    m.Badge(0, 8, 0, i % 2 == 0 ? Gold : Ochre, MirrorOutline((0, -2), (6, 11), (0, 22)));
            m.Ellipsoid(0, 82, 0, 26, 26, 13, TimberDark, 2, 8, 4);
        },
        ["staff.noon"] = (m, k) =>
        {
            HaftedWeapons.Haft(m, k, White, -44, 66);
            m.Mirror(() =>
            {
                using (m.Transform(3, 52, 0, roll: -12, scale: 0.9f))
                    Hats.Wing(m, White);
            });
            m.Torus(0, 90, 0, 20, 3, k.Trim, 12, 3);
            m.Ball(0, 90, 0, 24, Ember, 8);
            // Seven rays, 36 degrees apart, run from -108 to 108 and leave the bottom free for the
            // haft and wings. Rays with even i are longer, 19 against 12. The test compares with 0
            // because -1 % 2 is -1 in C#.
            for (int i = -3; i <= 3; i++)
                using (m.Transform(0, 90, 0, roll: i * 36))
                    m.Badge(0, 21, 0, k.Trim.Glow(0.4f), [(-5, 0), (5, 0), (0, i % 2 == 0 ? 19 : 12)], 3);
        },
    };
}
