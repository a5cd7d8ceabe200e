/*
 * Renders the backdrop of the arena's screens and returns it as JPEG bytes with its file name.
 * Render puts everything into one HouseKit: the ground and ring, the stands with their crowd, then
 * the blue and red sides and the trees. LandscapeRenderer draws it at 50 pixels per metre, so the
 * view is 38.4 m wide and the 60 m of ground reach past both edges.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>The tournament ground, as the background for the screens of the arena.</summary>
static class ArenaBackground
{
    const int Width = 1920;
    const int Height = 1080;

    public static (string Path, byte[] Bytes) Render()
    {
        var house = new HouseKit(new());
        var m = house.Kit;
        m.Quad(new(-30, 0, -44), new(-30, 0, 24), new(30, 0, 24), new(30, 0, -44), GrassSun.Mix(Grass, 0.5f));
        // Each disc is 2 cm higher and slightly smaller than the last, so the lower two show only
        // as rims of 0.5 and 0.3 m.
        m.Prism(0, 0, 1, 28, 9.5f, 0.03f, Path);
        m.Prism(0, 0, 1, 28, 9, 0.05f, Linen.Mix(Path, 0.4f));
        m.Prism(0, 0, 1, 28, 8.7f, 0.07f, Path.Shade(0.95f));

        // The casts below cut random numbers down to indices into these two arrays, so their upper
        // bounds of 6 and 3 must follow the array lengths.
        Paint[] clothes = [Red, Teal, Ochre, Violet, Blue, Green];
        Paint[] skins = [Skin1, Skin2, Skin3];
        for (int row = 0; row < 4; row++)
        {
            m.Box(0, 0, -10 - row * 1.1f, 17, 0.6f + row * 0.6f, 1.1f, Plank);
            for (int seat = 0; seat < 20; seat++)
            {
                if (m.GetRandom(0, 1) < 0.2f)
                    continue;
                // The height equals that of the row's box, which seats the spectator on top of it.
                // The transform ends with each pass of the loop.
                using var _ = m.Transform(-8 + seat * 0.84f, 0.6f + row * 0.6f, -10 - row * 1.1f);
                m.Prism(0, 0, 0, 6, 0.32f, 0.55f, clothes[(int)m.GetRandom(0, 6)], 0.7f);
                m.Ball(0, 0.8f, 0, 0.56f, skins[(int)m.GetRandom(0, 3)], 6);
                m.Prism(0, 0.93f, -0.03f, 6, 0.31f, 0.26f, clothes[(int)m.GetRandom(0, 6)], 0.4f);
            }
        }
        foreach (var (side, colour) in new[] { (-1, Blue), (1, Red) })
        {
            // The first panel is 0.9 m wide and centred at 0.45, so the two sides meet at x = 0
            // without a gap.
            for (int i = 0; i < 10; i++)
                m.Box(side * (0.45f + i * 0.9f), 0, -9, 0.9f, 1, 0.2f, i % 2 == 0 ? colour : Linen);
            house.Flag(side * 12, Market.Tent(m, side * 12, -6, 2.5f, colour), -6, colour);
            house.Flag(side * 15.5f, Market.Tent(m, side * 15.5f, 1, 2, Linen.Mix(colour, 0.5f)), 1, colour);
            m.Lathe(side * 9.6f, 0, -7, 8, Iron, [(0.4f, 0), (0.18f, 0.4f), (0.18f, 1.3f), (0.6f, 1.7f)]);
            for (int i = 0; i < 5; i++)
                m.Prism(
                    side * 9.6f + 0.22f * MathF.Cos(i * 1.3f),
                    1.65f,
                    -7 + 0.22f * MathF.Sin(i * 1.3f),
                    5,
                    0.26f,
                    0.7f + i % 2 * 0.4f,
                    Fire,
                    0
                );
            for (int i = 0; i < 7; i++)
                m.Tree(
                    side * (11 + i * 1.9f),
                    -14 - i % 3 * 2.3f,
                    2 + i % 2 * 0.4f,
                    Plants.GetCrownPaint(i + side + 1)
                );
        }
        for (int i = -7; i <= 7; i++)
            m.Tree(i * 3.1f, -18 - i % 2 * 1.5f, 2.3f, Plants.GetCrownPaint(i + 7));
        var scene = new LandscapeRenderer([.. m.Corners.ToArray().Where(corner => corner.HaloSize == 0)], 50);
        return ("arena_ground.jpg", MapsStep.ToJpeg(scene.Render(new(0, 2.2f, -1.5f), 30, Width, Height)));
    }
}
