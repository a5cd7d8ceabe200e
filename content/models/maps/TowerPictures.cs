/*
 * Renders the pictures of a tower and returns them as file names with encoded bytes; writing them
 * is left to the caller. RenderAll passes a drawing method to RenderRoom, which first builds the
 * common shell of a room, or to RenderOutside, which adds nothing of its own. Both start with a
 * new HouseKit, let the method add its models to the kit's mesh and render that mesh through
 * CreateRenderer. Scale and pitch are the same throughout, so the pictures fit together when they
 * are stacked. Models have the floor at y = 0 and the viewer on the side of positive z.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>
/// The pictures from which the tower's screen is composed: the rooms of its floors in cross section, its foot and its
/// roof.
/// </summary>
static class TowerPictures
{
    /// <summary>
    /// At 60 pixels per unit a room picture shows 18 × 5.5 units.
    /// </summary>
    const int Width = 1080;
    const int RoomHeight = 330;
    const int Scale = 60;
    /// <summary>
    /// Half the inner width of a room. The masonry inside and outside is derived from it, but the
    /// furniture has fixed positions that have to be checked if it changes.
    /// </summary>
    const float Half = 8.4f;
    const float Pitch = 10;

    static readonly Paint Wall = Stone.Mix(Night, 0.2f);
    static readonly Paint Edge = StoneDark.Mix(Night, 0.15f);
    static readonly Paint Dusk = Ochre.Mix(Blossom, 0.4f).Glow(0.8f);

    /// <summary>
    /// The name becomes part of the file name. For the outside pictures the numbers are the height
    /// in pixels and the y position at the picture's centre.
    /// </summary>
    public static (string Path, byte[] Bytes)[] RenderAll() =>
        [
            RenderRoom("guard", Teal, Guardroom),
            RenderRoom("books", Wine, Library),
            RenderRoom("kitchen", Ochre.Mix(Rust, 0.3f), Kitchen),
            RenderRoom("boss", Violet, Throne),
            RenderOutside("tower_foot", 480, 1.9f, Foot),
            RenderOutside("tower_roof", 660, 3.6f, Roof),
        ];

    static (string, byte[]) RenderRoom(string name, Paint cloth, Action<HouseKit> furnish)
    {
        // A new kit for the picture, so that nothing from another room gets into it.
        var house = new HouseKit(new());
        var m = house.Kit;
        // The slab's top is exactly at y = 0. The boards in the next call reach from -0.02 to
        // 0.02, so they cover it without sharing a surface.
        m.Box(0, -0.62f, 0, 2 * Half + 1.2f, 0.62f, 5, Edge, 0.04f);
        m.Box(0, -0.02f, 0, 2 * Half, 0.04f, 4.6f, Plank.Mix(Timber, 0.3f));
        m.Box(0, 0, -2.5f, 2 * Half, 6, 0.3f, Wall);
        // Loose stones on the back wall. The wall's front is at -2.5 + 0.15 = -2.35 and the panels
        // are at -2.34, just in front, because surfaces at the same depth would flicker into each
        // other.
        for (int i = 0; i < 46; i++)
        {
            float x = m.GetRandom(-Half, Half);
            float y = m.GetRandom(0.3f, 4.8f);
            float width = m.GetRandom(0.35f, 0.7f);
            house.Panel(x, y, -2.34f, width, 0.24f, Wall.Shade(m.GetRandom(0.9f, 1.07f)));
        }
        m.Box(0, 0, -2.3f, 2 * Half, 0.3f, 0.12f, TimberDark);
        foreach (int side in (int[])[-1, 1])
        {
            // The side walls reach from 8.2 to 9.1, slightly past the picture's edge at 9, so no
            // gap shows beside them.
            m.Box(side * (Half + 0.25f), 0, 0, 0.9f, 6, 4.7f, Edge, 0.04f);
            house.Banner(side * 7.1f, 4.4f, -2.2f, cloth, 2);
        }
        // The carpet starts at 0.03, above the boards, whose top is at 0.02.
        m.Box(0, 0.03f, 0.5f, 11, 0.03f, 2.2f, cloth.Shade(0.8f));
        furnish(house);
        // With its centre at 2.15 the picture shows about -0.6 to 4.9, from the bottom of the
        // floor slab to below the top of the walls, which are 6 high. The open upper side
        // therefore stays out of view.
        return (
            $"tower_room_{name}.jpg",
            MapsStep.ToJpeg(CreateRenderer(house).Render(new(0, 2.15f, 0), Pitch, Width, RoomHeight))
        );
    }

    /// <summary>Renders the tower from outside, with a transparent background.</summary>
    static (string, byte[]) RenderOutside(string name, int height, float middle, Action<HouseKit> draw)
    {
        var house = new HouseKit(new());
        draw(house);
        // PNG keeps the transparency, which JPEG can't. At the same scale, 1920 pixels show 32
        // units, so there is room for the surroundings beside the tower.
        return (
            name + ".png",
            MapsStep.ToPng(CreateRenderer(house).Render(new(0, middle, 0), Pitch, 1920, height, isCutOut: true))
        );
    }

    /// <summary>
    /// Corners with a halo belong to lamp glows, not to solid surfaces, and are left out. The
    /// filter works corner by corner, so the three corners of a triangle must agree on having a
    /// halo, or the following triangles would be torn apart.
    /// </summary>
    static LandscapeRenderer CreateRenderer(HouseKit house) =>
        new([.. house.Kit.Corners.ToArray().Where(corner => corner.HaloSize == 0)], Scale);

    static void Guardroom(HouseKit house)
    {
        var m = house.Kit;
        Windows(house, -3.9f, 3.9f);
        // Four spears that lean against the wall: the shaft's upper end is at z = -2.25, its foot
        // at -2.1. The tip uses the same x and starts at 3, 0.1 below the shaft's end, so that
        // they join.
        for (int i = 0; i < 4; i++)
        {
            m.Rod(new(-0.9f + i * 0.6f, 0, -2.1f), new(-0.9f + i * 0.6f, 3.1f, -2.25f), 0.05f, 0.05f, Timber, 5);
            m.Prism(-0.9f + i * 0.6f, 3, -2.25f, 4, 0.14f, 0.5f, Steel, 0);
        }
        m.Box(0, 1.5f, -2.2f, 2.6f, 0.14f, 0.2f, TimberDark);
        house.Barrel(-7, -1.4f, 1.7f);
        house.Barrel(-6.1f, -1.7f, 1.3f);
        house.Crate(6.8f, -1.4f, 1, 20);
    }

    static void Library(HouseKit house)
    {
        var m = house.Kit;
        Paint[] backs = [Red, Teal, Ochre, Violet, Green, Linen];
        Windows(house, 0);
        foreach (float x in (float[])[-4.2f, 4.2f])
        {
            m.Box(x, 0, -2.2f, 3.4f, 4.1f, 0.5f, TimberDark);
            // Four shelves with twelve places, of which about one in ten stays empty. Shelves are
            // 0.97 apart and books at most 0.75 high, so they don't reach the next shelf. The
            // backs are at z = -1.93, just in front of the case at -1.95.
            for (int row = 0; row < 4; row++)
            for (int book = 0; book < 12; book++)
                if (m.GetRandom(0, 1) > 0.1f)
                {
                    float height = m.GetRandom(0.5f, 0.75f);
                    // The cast cuts off the fraction, so 5.9 becomes 5, the last index. The upper
                    // limit has to match the number of paints in `backs`.
                    var back = backs[(int)m.GetRandom(0, 6)];
                    house.Panel(x - 1.42f + book * 0.26f, 0.25f + row * 0.97f, -1.93f, 0.21f, height, back);
                }
        }
        m.Box(-6.9f, 0, -1.2f, 1.1f, 1, 0.8f, Timber);
        // Books lying on the table, whose top is at 1. They get narrower upwards: 0.7, 0.62 and
        // 0.54.
        for (int i = 0; i < 3; i++)
            m.Box(-6.9f, 1 + i * 0.17f, -1.2f, 0.7f - i * 0.08f, 0.16f, 0.5f, backs[i]);
    }

    static void Kitchen(HouseKit house)
    {
        var m = house.Kit;
        Windows(house, -4.4f, 4.6f);
        m.Box(0, 0, -2, 3.6f, 4.9f, 0.9f, StoneWarm.Shade(0.9f), 0.05f, 0.8f);
        // The dark opening lies against the front of the chimney at z = -1.55, and the flames
        // after it are further forward at -1.4. Set further back, they would disappear in the
        // masonry.
        m.Box(0, 0.1f, -1.5f, 2.1f, 1.8f, 0.1f, Ink);
        for (int i = 0; i < 5; i++)
            m.Prism(-0.6f + i * 0.3f, 0.15f, -1.4f, 5, 0.22f, 0.5f + i % 2 * 0.4f, i % 2 == 0 ? Fire : Ember, 0);
        m.Box(0, 2.1f, -1.45f, 3, 0.2f, 0.5f, TimberDark);
        // The jars stand at 2.3, the top of the mantelpiece, which starts at 2.1 and is 0.2 thick.
        for (int i = 0; i < 4; i++)
            m.Lathe(
                -1.1f + i * 0.75f,
                2.3f,
                -1.4f,
                8,
                i % 2 == 0 ? Rust : Teal,
                [(0.13f, 0), (0.22f, 0.2f), (0.12f, 0.42f)]
            );
        m.Box(6.7f, 0, -1.2f, 1.9f, 1.05f, 1, Plank);
        m.Ball(6.4f, 1.25f, -1.2f, 0.45f, Ochre, 6);
        m.Ball(7, 1.2f, -1.1f, 0.36f, Red, 6);
        house.Barrel(-6.9f, -1.4f, 1.6f);
    }

    static void Throne(HouseKit house)
    {
        var m = house.Kit;
        Windows(house, -5, 5);
        m.Box(0, 0, -1.7f, 4.6f, 0.3f, 1.6f, Edge.Shade(1.15f), 0.04f);
        // The back and the seat start at 0.3, on top of the platform. The golden spikes below
        // stand at x = ±1.1, the outer edges of the back.
        m.Box(0, 0.3f, -2, 2.2f, 4, 0.4f, Wine, 0.05f);
        m.Box(0, 0.3f, -1.7f, 2, 0.9f, 0.9f, Gold.Shade(0.85f), 0.05f);
        foreach (int side in (int[])[-1, 1])
        {
            m.Prism(side * 1.1f, 4.2f, -2, 5, 0.2f, 0.6f, Gold, 0);
            m.Lathe(side * 3, 0, -1.6f, 8, Iron, [(0.32f, 0), (0.12f, 0.3f), (0.12f, 1.3f), (0.45f, 1.7f)]);
            // Four flames on a circle of radius 0.16 in the bowl. The angle is in radians, and 1.6
            // is nearly a quarter turn, so they are almost evenly spread. They start at 1.65, a
            // little below the rim at 1.7.
            for (int i = 0; i < 4; i++)
                m.Prism(
                    side * 3 + 0.16f * MathF.Cos(i * 1.6f),
                    1.65f,
                    -1.6f + 0.16f * MathF.Sin(i * 1.6f),
                    5,
                    0.2f,
                    0.6f,
                    Fire,
                    0
                );
        }
    }

    /// <summary>
    /// Adds a window at the given x positions. Its parts are layered towards the viewer: the
    /// frame's front is at -2.23, the glowing pane at -2.2 and the bars at -2.18. Keep this order,
    /// or the pane would hide the bars.
    /// </summary>
    static void Windows(HouseKit house, params float[] places)
    {
        foreach (float x in places)
        {
            house.Kit.Box(x, 1.35f, -2.3f, 1.6f, 2.7f, 0.14f, Edge);
            house.Panel(x, 1.5f, -2.2f, 1.25f, 2.4f, Dusk);
            house.Panel(x, 1.5f, -2.18f, 0.08f, 2.4f, Iron);
            house.Panel(x, 2.6f, -2.18f, 1.25f, 0.08f, Iron);
        }
    }

    static void Foot(HouseKit house)
    {
        var m = house.Kit;
        // The ground is a block whose top is at y = 0, wide enough for the 32 units of the
        // picture.
        m.Box(0, -3, 0, 40, 3, 9, GrassSun.Mix(Grass, 0.5f));
        // The wall is 16.8 + 1.2 = 18 units wide, which is 1080 pixels and so exactly the width of
        // a room picture. Its front is at z = 1.4; the stones and windows are at 1.42, so that
        // they lie on it.
        m.Box(0, 0, -0.6f, 2 * Half + 1.2f, 5.5f, 4, Wall, 0.04f);
        for (int i = 0; i < 60; i++)
        {
            float x = m.GetRandom(-Half, Half);
            float y = m.GetRandom(0.2f, 5);
            float width = m.GetRandom(0.4f, 0.9f);
            house.Panel(x, y, 1.42f, width, 0.3f, Wall.Shade(m.GetRandom(0.88f, 1.08f)));
        }
        // The transform enlarges the door 1.9 times, its offset included: it ends up at 0.2 + 1.9
        // * 0.68 = 1.49, just in front of the wall.
        using (m.Transform(0, 0, 0.2f, 0, 1.9f))
            house.Door(0, 0.68f, Wine);
        foreach (float x in (float[])[-5, 5])
            house.Window(x, 1.9f, 1.42f, 1, 1.5f);
        foreach (float x in (float[])[-2.6f, 2.6f])
            house.Lantern(x, 2.6f);
        // Overlapping discs form a path that widens towards the viewer, from a radius of 1.5 to
        // 1.98.
        for (int i = 0; i < 5; i++)
            m.Prism(0, 0.02f, 2.4f + i * 0.5f, 10, 1.5f + i * 0.12f, 0.03f, Path);
        var pines = new[]
        {
            (-11.2f, 0f, 2f),
            (-13.6f, 1.2f, 1.6f),
            (10.8f, 0.3f, 1.8f),
            (13.4f, -0.6f, 2.1f),
            (15.4f, 1.4f, 1.5f),
        };
        // The trees stand beyond the wall's ends at x = ±9, so they don't cover the tower.
        foreach (var (x, z, size) in pines)
            m.Pine(x, z, size, Pine);
        m.Bush(-9.6f, 2.2f, 1.6f, Leaf);
        m.Bush(9.7f, 2.4f, 1.4f, Blossom);
    }

    static void Roof(HouseKit house)
    {
        var m = house.Kit;
        // The masonry goes down from y = 0, which is the level of the platform, so the battlements
        // and flags can be placed at height 0.
        m.Box(0, -2, 0, 2 * Half + 2, 2, 5.4f, Wall, 0.04f);
        m.Box(0, -2.1f, 0, 2 * Half + 1.4f, 0.4f, 5.6f, Edge);
        // Eleven battlements from x = -8.6 to 8.6. They are 0.95 wide and 1.72 apart, which leaves
        // gaps of 0.77.
        for (int i = -5; i <= 5; i++)
            m.Box(i * 1.72f, 0, 2.3f, 0.95f, 0.85f, 0.7f, Wall.Shade(1.04f), 0.04f);
        house.SpiredTower(0, -0.8f, 2.3f, 3, Wall, Violet);
        // The window is on the front of the middle tower: its centre at z = -0.8 plus its radius
        // of 2.3 gives 1.5.
        house.Window(0, 1.2f, 1.5f, 0.9f, 1.1f);
        foreach (int side in (int[])[-1, 1])
        {
            house.SpiredTower(side * 6.8f, -0.8f, 1.2f, 1.6f, Wall, Violet);
            house.Flag(side * 3.9f, 0, 0.5f, Ochre);
        }
    }
}
