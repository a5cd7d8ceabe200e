/*
 * Builds the town hall around one wing, whose size and walls depend on the level. Level 1 puts a
 * belfry on the ridge and stops; higher levels set a clock tower before the wing, and side towers
 * and a porch follow as the level checks let Draw go on. Parts that end in a tip return its
 * height, which the flags use as their foot, and the ridge height of the wing places the belfry or
 * the crest.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The town hall, with blue roofs. It grows from a house with a bell to a palace with golden domes.</summary>
public static class Hall
{
    public static void Emblem(MeshKit m) =>
        m.Badge(
            0,
            0,
            0.05f,
            Paint.Gold,
            Curves.MirrorOutline((0, -0.28f), (0.34f, -0.28f), (0.42f, 0.26f), (0.18f, 0.02f), (0, 0.36f)),
            0.1f
        );

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        var roof = Paint.Blue;
        float width = level == 1 ? 4.6f : 5.8f;
        house.Yard(level < 4 ? 7 : 9, 5, level < 3 ? Paint.Path : Paint.Cobble);
        WallMaterial[] storeys = level switch
        {
            < 3 => [Timbered],
            < 5 => [Masonry, Timbered],
            _ => [Masonry, Masonry],
        };
        // A door at 0 also keeps the middle ground-floor window away. From level 2 the clock tower
        // stands before this door and brings its own.
        float ridge = house.Wing(0, -0.4f, width, 3, roof, storeys, 0);
        m.AddMark("Cat", 1.7f, 0.06f, 1.9f);
        if (level == 1)
        {
            Belfry(m, ridge - 0.35f, -0.4f, roof);
            m.Mirror(() => house.Banner(0.95f, 1.85f, 1.25f, Paint.Red, 0.9f));
            return;
        }
        ClockTower(
            house,
            level switch
            {
                2 => 4,
                3 or 4 => 5.4f,
                5 => 6.2f,
                _ => 7.6f,
            },
            level > 4
        );
        m.Mirror(() => house.Banner(1.2f, level == 2 ? 1.85f : 3.2f, 1.3f, Paint.Red, level == 2 ? 0.9f : 1.4f));
        if (level == 3)
            m.Mirror(() => house.Dormer(2, 3.6f, 0.7f, roof));
        if (level < 4)
            return;
        foreach (int side in new[] { -1, 1 })
        {
            // The tower is drawn as the flag's arguments are evaluated. Its tip is the flag's
            // foot, at level 4 for example 3.9 + 0.8 * 2.3 = 5.74.
            house.Flag(
                side * 3.4f,
                house.SpiredTower(side * 3.4f, 0.8f, 0.8f, level < 6 ? 3.9f : 4.9f, Paint.StoneWarm, roof),
                0.8f,
                Paint.Red
            );
            if (level == 6)
                house.Flag(side * 2.1f, DomedTower(house, side * 2.1f, -1.8f, 0.95f, 6.4f), -1.8f, Paint.Ochre);
            if (level == 5)
                house.Flag(
                    side * 2.1f,
                    house.SpiredTower(side * 2.1f, -1.8f, 0.65f, 5.7f, Paint.Plaster, roof),
                    -1.8f,
                    Paint.Ochre
                );
        }
        if (level < 5)
            return;
        m.Crest(0, ridge, -0.4f, width);
        m.Mirror(() => m.Prism(0.95f, 0, 2.3f, 8, 0.16f, 2.1f, Paint.Plaster, 0.85f));
        // After the turn the ridge points to the street. The roof is 2.2 wide in x, so it covers
        // the columns at -0.95 and 0.95, and it rests at their height of 2.1.
        using (m.Transform(0, 2.1f, 2.05f, 90))
            m.Gable(0, 0, 0, 0.7f, 2.2f, 0.7f, Paint.Gold, 0.12f, 2);
        m.Box(0, 0, 2.5f, 1.1f, 0.1f, 1.2f, Paint.Red);
    }

    static float DomedTower(HouseKit house, float x, float z, float radius, float height)
    {
        var m = house.Kit;
        house.Tower(x, z, radius, height, Paint.Plaster);
        m.Dome(x, height, z, radius * 1.25f, Paint.Gold);
        m.Lathe(x, height + radius * 1.28f, z, 6, Paint.Gold, [(0.16f, 0), (0.1f, 0.3f), (0, 0.7f)]);
        // The finial starts at 1.28 radii, just under the dome's top at 1.25 * 1.05 = 1.3125, and
        // is 0.7 long. Returning 0.6 sinks the foot of the flag 0.1 into its tip.
        return height + radius * 1.28f + 0.6f;
    }

    static void Belfry(MeshKit m, float y, float z, Paint roof)
    {
        using var _ = m.Transform(0, y, z, 45);
        m.RepeatAround(4, _ => m.Box(0, 0, 0.5f, 0.11f, 1.2f, 0.11f, Paint.Timber));
        m.Lathe(0, 0.45f, 0, 8, Paint.Gold, [(0.32f, 0), (0.22f, 0.15f), (0.17f, 0.45f), (0, 0.55f)]);
        // Both turns add up to 90 degrees, which leaves a four-sided roof square to the building
        // while the posts stand at its corners.
        using (m.Transform(0, 0, 0, 45))
            m.Spire(0, 1.2f, 0, 4, 0.8f, 0.9f, roof, 3);
    }

    static void ClockTower(HouseKit house, float height, bool isGilded)
    {
        var m = house.Kit;
        const float z = 1.05f;
        // The tower is 1.6 deep, so its front face lies 0.8 before its centre. The door, window
        // and clock are placed from this value.
        const float front = z + 0.8f;
        m.Box(0, 0, z, 1.7f, height, 1.6f, Paint.StoneWarm.Mix(Paint.Plaster, 0.6f));
        m.Box(0, height - 0.1f, z, 2, 0.22f, 1.9f, isGilded ? Paint.Gold : Paint.Timber);
        m.Spire(0, height + 0.1f, z, 4, 1.4f, height * 0.38f, isGilded ? Paint.Gold : Paint.Blue, 4);
        house.Door(0, front, Paint.Blue, 1.05f, 1.8f);
        // With a height of 4 the clock spans about 2.43 to 3.67 and would cover this window. With
        // 5.4 it starts at 3.83, above the window's top at 3.6.
        if (height > 5)
            house.Window(0, 2.75f, front, 0.55f, 0.85f);
        house.Disc(0, height - 0.95f, front, 0.62f, Paint.Gold);
        // The face is 0.1 thick against 0.08 for the rim, so it shows in front of it, and the
        // hands follow 0.01 further out.
        house.Disc(0, height - 0.95f, front, 0.5f, Paint.Bone.Glow(0.25f), 0.1f);
        house.Panel(0, height - 0.98f, front + 0.11f, 0.08f, 0.42f, Paint.Ink);
        house.Panel(0.12f, height - 0.99f, front + 0.11f, 0.3f, 0.08f, Paint.Ink);
    }
}
