/*
 * Assembles walls, roofs and towers from the simple shapes of MeshKit and the details of HouseKit,
 * as extension methods that the houses call. Wing and GabledHouse move the origin to the building,
 * let Storeys stack the walls and put a roof on the height it returns. SpiredTower and Keep
 * likewise build on Tower. Callers use the returned heights to place signs, crests and flags, so a
 * change to a proportion here moves those parts too.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The large parts of houses. Each method returns the height at which its part ends.</summary>
public static class HouseBodies
{
    /// <summary>
    /// Storeys uses this height for the storey at y = 0 and Upper for those above it, so two
    /// storeys end at 2.05 + 1.45 = 3.5.
    /// </summary>
    const float Ground = 2.05f;
    const float Upper = 1.45f;

    public static Paint GetPaint(WallMaterial wall) =>
        wall switch
        {
            WallMaterial.Boards => Paint.Plank.Mix(Paint.Plaster, 0.25f),
            WallMaterial.Timbered => Paint.Plaster,
            WallMaterial.Brick => Paint.Brick,
            _ => Paint.StoneWarm,
        };

    /// <summary>A building whose eaves face the street.</summary>
    /// <param name="door">The distance of the door from the middle; null for no door.</param>
    public static float Wing(
        this HouseKit house,
        float x,
        float z,
        float width,
        float depth,
        Paint roof,
        WallMaterial[] storeys,
        float? door = null
    )
    {
        using var _ = house.Kit.Transform(x, 0, z);
        float eaves = house.Storeys(width, depth, storeys, door, roof);
        float rise = depth * 0.55f;
        // The gable walls take the paint of the top storey, so storeys needs at least one entry.
        // With two storeys and a depth of 3 the ridge lies at 3.5 + 1.65 = 5.15.
        house.Kit.Gable(0, eaves, 0, width, depth, rise, roof, 0.24f, 4, GetPaint(storeys[^1]));
        return eaves + rise;
    }

    /// <summary>A building whose gable faces the street.</summary>
    public static float GabledHouse(
        this HouseKit house,
        float x,
        float z,
        float width,
        float depth,
        Paint roof,
        WallMaterial[] storeys,
        float? door = null
    )
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z);
        float eaves = house.Storeys(width, depth, storeys, door, roof);
        float rise = width * 0.62f;
        // Gable runs its ridge along its first size. The turn by 90 degrees points the ridge to
        // the street, which is why depth and width change places in the call and the rise depends
        // on the width.
        using (m.Transform(0, eaves, 0, 90))
            m.Gable(0, 0, 0, depth, width, rise, roof, 0.22f, 4, GetPaint(storeys[^1]));
        house.Disc(0, eaves + rise * 0.3f, depth / 2, width * 0.1f, Paint.TimberDark, 0.05f);
        // The lit disc is smaller but 0.02 thicker than the dark one, so it shows in front and
        // leaves a dark rim.
        house.Disc(0, eaves + rise * 0.3f, depth / 2, width * 0.075f, Paint.Lamp, 0.07f);
        return eaves + rise;
    }

    /// <summary>A roof on posts. Its gable faces the street, so that the objects under the roof are visible.</summary>
    public static float Shed(this HouseKit house, float x, float z, float width, float depth, float height, Paint roof)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z);
        m.Mirror(() =>
        {
            // The posts are 0.2 thick and set in by 0.1, so their outer faces are flush with the
            // given width and depth.
            foreach (int end in new[] { -1, 1 })
                m.Box(width / 2 - 0.1f, 0, end * (depth / 2 - 0.1f), 0.2f, height, 0.2f, Paint.Timber);
            m.Rod(
                new(width / 2 - 0.1f, height - 0.55f, depth / 2 - 0.1f),
                new(width / 2 - 0.6f, height, depth / 2 - 0.1f),
                0.07f,
                0.07f,
                Paint.Timber,
                4
            );
        });
        m.Box(0, height - 0.1f, depth / 2 - 0.05f, width, 0.2f, 0.2f, Paint.Timber);
        using (m.Transform(0, height, 0, 90))
            m.Gable(0, 0, 0, depth, width, width * 0.42f, roof, 0.2f, 3, Paint.Plank);
        return height + width * 0.42f;
    }

    /// <summary>A round tower without a roof.</summary>
    public static float Tower(this HouseKit house, float x, float z, float radius, float height, Paint wall)
    {
        (float, float)[] outline =
        [
            (radius * 1.18f, 0),
            (radius * 1.03f, 0.5f),
            (radius, height - 0.7f),
            (radius * 1.18f, height - 0.4f),
            (radius * 1.18f, height),
        ];
        // The outline lists radius and height from the bottom up. The height must exceed 1.2, or
        // the third point, at height - 0.7, would fall below the second at 0.5.
        house.Kit.Lathe(x, 0, z, 8, wall.Shade(0.92f), outline, wall);
        // Windows go down from the top in steps of 1.5 and stop above the base: a height of 4.2
        // gives sills at 2.6 and 1.1, a height of 2.5 gives none. The flat sides of an octagon lie
        // at about 0.92 of its radius, so 0.93 puts the windows on the wall.
        for (float y = height - 1.6f; y > 1; y -= 1.5f)
            house.Window(x, y, z + radius * 0.93f, 0.28f, 0.6f);
        return height;
    }

    public static float SpiredTower(
        this HouseKit house,
        float x,
        float z,
        float radius,
        float height,
        Paint wall,
        Paint roof
    )
    {
        // Tower draws the walls and returns their height, which becomes the foot of the spire.
        house.Kit.Spire(x, house.Tower(x, z, radius, height, wall), z, 8, radius * 1.4f, radius * 2.3f, roof, 4);
        return height + radius * 2.3f;
    }

    /// <summary>
    /// The result is the height of the floor, on which callers can place things; the battlements
    /// rise 0.4 above it.
    /// </summary>
    public static float Keep(this HouseKit house, float x, float z, float radius, float height, Paint wall, Paint floor)
    {
        var m = house.Kit;
        m.Prism(x, house.Tower(x, z, radius, height, wall), z, 8, radius * 0.95f, 0.04f, floor);
        using (m.Transform(x, height, z))
            m.RepeatAround(8, _ => m.Box(0, 0, radius * 0.98f, radius * 0.48f, 0.4f, 0.22f, wall));
        return height;
    }

    public static void Battlements(this MeshKit m, float x, float y, float z, float width, Paint paint)
    {
        // The width must be at least 0.7, since count is a divisor below. A width of 3 gives count
        // 4 and so five blocks, from -1.3 to 1.3, whose outer edges are flush with the wall.
        int count = (int)(width / 0.7f);
        for (int i = 0; i <= count; i++)
            m.Box(x - width / 2 + 0.2f + (width - 0.4f) * i / count, y, z, 0.4f, 0.38f, 0.26f, paint);
    }

    /// <summary>
    /// The top lies at 1.05 times the radius above y. Finials, ribs and flags on domes are placed
    /// to suit this outline.
    /// </summary>
    public static void Dome(this MeshKit m, float x, float y, float z, float radius, Paint paint) =>
        m.Lathe(
            x,
            y,
            z,
            10,
            paint.Shade(0.9f),
            [
                (radius, 0),
                (radius * 0.95f, radius * 0.35f),
                (radius * 0.72f, radius * 0.72f),
                (radius * 0.35f, radius * 0.97f),
                (0, radius * 1.05f),
            ],
            paint.Shade(1.2f)
        );

    public static void Dormer(this HouseKit house, float x, float y, float z, Paint roof)
    {
        // The body reaches 0.15 before z, so z lies just behind its front, and most of the body
        // goes back into the roof.
        house.Kit.Box(x, y, z - 0.3f, 0.75f, 0.7f, 0.9f, Paint.Plaster);
        house.Window(x, y + 0.22f, z + 0.13f, 0.34f, 0.38f);
        using (house.Kit.Transform(x, y + 0.7f, z - 0.3f, 90))
            house.Kit.Gable(0, 0, 0, 0.9f, 0.75f, 0.48f, roof.Shade(1.1f), 0.1f, 2);
    }

    /// <summary>A golden crest along a ridge, which marks the highest level.</summary>
    public static void Crest(this MeshKit m, float x, float y, float z, float width)
    {
        m.Box(x, y, z, width, 0.16f, 0.24f, Paint.Gold);
        // Five spikes spread over 94 percent of the width, high ones at even places. The divisor
        // 4f keeps the fraction; an integer division would put the first four at one end.
        for (int i = 0; i <= 4; i++)
            m.Prism(
                x + width * (i / 4f - 0.5f) * 0.94f,
                y + 0.14f,
                z,
                4,
                0.13f,
                i % 2 == 0 ? 0.5f : 0.3f,
                Paint.Gold,
                0
            );
    }

    /// <summary>
    /// Stacks the storeys from the ground up and returns the height of the eaves. The origin must
    /// already be in the middle of the building, because walls, windows and door are placed around
    /// 0.
    /// </summary>
    static float Storeys(
        this HouseKit house,
        float width,
        float depth,
        WallMaterial[] storeys,
        float? door,
        Paint accent
    )
    {
        var m = house.Kit;
        float y = 0;
        m.Box(0, 0, 0, width + 0.14f, 0.3f, depth + 0.1f, Paint.Stone);
        foreach (var wall in storeys)
        {
            float height = y == 0 ? Ground : Upper;
            m.Box(0, y, 0, width, height, depth, GetPaint(wall));
            house.WallDetails(wall, y, width, height, depth);
            int windows = Math.Max(1, (int)(width / 1.15f));
            for (int i = 0; i < windows; i++)
            {
                // This is the middle of one of equal sections of the wall. A width of 3.1 gives
                // two windows, at -0.775 and 0.775.
                float x = width * ((i + 0.5f) / windows - 0.5f);
                // Half the door frame is 0.58 and half the window frame 0.33, together 0.91, so
                // windows closer than 0.92 to the door are left out. Without a door, 99 is too far
                // away to remove any.
                bool isDoorThere = y == 0 && Math.Abs(x - (door ?? 99)) < 0.92f;
                if (!isDoorThere)
                    house.Window(x, y + height - 1.15f, depth / 2, flowers: wall == WallMaterial.Timbered);
            }
            // Turned by 90 degrees either way, the local z axis points out of a side wall, which
            // lies at half the width.
            foreach (int side in new[] { -90, 90 })
                using (m.Transform(0, 0, 0, side))
                    house.Window(0, y + height - 1.15f, width / 2);
            y += height;
        }
        // The pattern tests for null, so a door at 0 is still drawn.
        if (door is { } at)
            house.Door(at, depth / 2, accent.Shade(0.9f));
        return y;
    }

    /// <summary>Draws the seams, beams or stones by which wall materials are recognisable from far away.</summary>
    static void WallDetails(this HouseKit house, WallMaterial wall, float y, float width, float height, float depth)
    {
        var m = house.Kit;
        var trim = wall switch
        {
            WallMaterial.Boards or WallMaterial.Timbered => Paint.Timber,
            WallMaterial.Brick => Paint.StoneWarm,
            _ => Paint.Stone,
        };
        m.Mirror(() => m.Box(width / 2 - 0.05f, y, depth / 2 - 0.05f, 0.2f, height, 0.2f, trim));
        m.Box(0, y + height - 0.14f, 0, width + 0.14f, 0.16f, depth + 0.14f, trim);
        // Brick and masonry share the last branch. Its stones lie at random places and may
        // overlap, so each is 0.001 further out than the one before. A width of 5.8 gives 18
        // stones, up to 0.027 before the wall and thus behind the window frames, which stand out
        // by 0.05.
        if (wall == WallMaterial.Boards)
            for (float seam = 0.6f; seam < height - 0.2f; seam += 0.36f)
                house.Panel(0, y + seam, depth / 2 + 0.01f, width, 0.05f, Paint.Timber);
        else if (wall == WallMaterial.Timbered)
            m.Mirror(() =>
                m.Rod(
                    new(width / 2 - 0.1f, y + height - 0.8f, depth / 2),
                    new(width / 2 - 0.55f, y + height - 0.1f, depth / 2),
                    0.07f,
                    0.07f,
                    trim,
                    4
                )
            );
        else
            for (int i = 0; i < width * 3; i++)
                house.Panel(
                    m.GetRandom(-1, 1) * (width / 2 - 0.35f),
                    y + m.GetRandom(0.3f, height - 0.4f),
                    depth / 2 + 0.01f + i * 0.001f,
                    m.GetRandom(0.28f, 0.45f),
                    0.18f,
                    GetPaint(wall).Shade(m.GetRandom(0.78f, 0.92f))
                );
    }
}
