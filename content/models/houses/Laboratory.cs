/*
 * Draws the alchemist's house into the mesh kit held by a HouseKit, adding parts as the level
 * rises. Draw fixes the tower height first, because the band below the roof, the spire and the
 * level 5 crystal are placed from it. The private helpers each draw one feature, and those that
 * open a transform drop it when they return, so later parts are again placed in house coordinates.
 * Emblem is not called here but handed to Sign as a callback.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The alchemist's laboratory, with green light. It grows from a round house to a tower.</summary>
public static class Laboratory
{
    public static void Emblem(MeshKit m)
    {
        using (m.Transform(0, -0.42f, 0.08f))
            Goods.Potion(m, Paint.Violet);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        var roof = Paint.Violet;
        // Levels 4 and 5 share the last arm, so the tower is 5 high in both.
        float height = level switch
        {
            1 or 2 => 2.3f,
            3 => 3.8f,
            _ => 5,
        };
        house.Yard(6.4f, 4.8f, Paint.Path.Mix(Paint.Stone, 0.5f));
        house.Tower(0, -0.4f, 1.3f, height, level < 4 ? Paint.Plaster : Paint.StoneWarm);
        m.Prism(0, height - 0.45f, -0.4f, 8, 1.57f, 0.14f, level < 5 ? Paint.Timber : Paint.Gold);
        if (level < 5)
            m.Spire(0, height, -0.4f, 8, 1.8f, 2.7f, roof, 6, 1.6f);
        else
            Crystal(house, height);
        house.Door(0, 0.95f, roof);
        house.Sign(level < 3 ? 0 : -1.25f, 2.75f, 1.35f, 1, Emblem);
        Cauldron(house, 1.7f, 1.6f);
        if (level >= 2)
            house.Wing(-2.1f, -0.5f, 2, 1.9f, roof, [level < 4 ? WallMaterial.Timbered : WallMaterial.Masonry]);
        // The size follows the level: 0.7 + 3 * 0.12 = 1.06 at level 3, and 1.3 at level 5.
        if (level >= 3)
            Retort(house, 2.5f, -0.1f, 0.7f + level * 0.12f);
        if (level >= 4)
            Turret(house, 2.1f, 3.5f, roof);
        if (level < 5)
            return;
        Turret(house, -2.1f, 4.2f, roof);
        // The height is set by hand from the turret above: 4.2 + 1.3 + 1.5 puts the top of its
        // spire at 7.0, and the flag starts 0.1 below that.
        house.Flag(-2.1f, 6.9f, -0.6f, Paint.Potion);
    }

    static void Turret(HouseKit house, float x, float y, Paint roof)
    {
        var m = house.Kit;
        // Starting at x / 2 makes the brace rise outwards on either side of the tower, as x may be
        // negative.
        m.Rod(new(x / 2, y, -0.6f), new(x, y + 0.5f, -0.6f), 0.3f, 0.3f, Paint.Timber);
        m.Lathe(x, y, -0.6f, 8, Paint.Plaster, [(0.15f, 0), (0.62f, 0.5f), (0.62f, 1.3f)]);
        house.Window(x, y + 0.62f, -0.02f, 0.28f, 0.42f);
        m.Spire(x, y + 1.3f, -0.6f, 8, 0.85f, 1.5f, roof, 4);
    }

    static void Crystal(HouseKit house, float y)
    {
        var m = house.Kit;
        using var _ = m.Transform(0, y, -0.4f);
        m.Dome(0, 0, 0, 1.6f, Paint.Violet);
        m.RepeatAround(
            4,
            _ =>
                m.Tube(
                    Paint.Gold,
                    4,
                    [(0.5f, 1.4f, 0.5f, 0.14f), (0.68f, 2.1f, 0.68f, 0.11f), (0.4f, 2.8f, 0.4f, 0.02f)]
                )
        );
        m.Lathe(0, 1.8f, 0, 6, Paint.Potion.Glow(0.7f), [(0, 0), (0.48f, 0.6f), (0.38f, 1), (0, 1.6f)]);
        house.AddLight(0, 2.5f, 0.5f, 2.4f, Paint.Potion);
    }

    static void Retort(HouseKit house, float x, float z, float size)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z, 0, size);
        m.Prism(0, 0, 0, 8, 0.5f, 0.25f, Paint.Gold, 0.8f);
        (float, float)[] flask = [(0.35f, 0), (0.62f, 0.35f), (0.6f, 0.75f), (0.2f, 1.15f), (0.16f, 1.5f)];
        m.Lathe(0, 0.2f, 0, 8, Paint.Potion.Glow(0.5f), flask);
        m.Tube(
            Paint.Ginger,
            5,
            [(0, 1.65f, 0, 0.18f), (-0.15f, 2, 0, 0.1f), (-0.7f, 2.05f, 0, 0.08f), (-1.2f, 1.7f, 0, 0.08f)]
        );
    }

    static void Cauldron(HouseKit house, float x, float z)
    {
        var m = house.Kit;
        m.Lathe(
            x,
            0.15f,
            z,
            8,
            Paint.Ink.Mix(Paint.Iron, 0.5f),
            [(0.25f, 0), (0.5f, 0.24f), (0.46f, 0.55f), (0.54f, 0.62f)]
        );
        // The rim lies at 0.15 + 0.62 = 0.77, so this mark floats just above it. Both marks must
        // move with the profile.
        m.AddMark("Brew", x, 0.8f, z);
        m.Flames(x, 0, z, 0.22f, 0);
        house.AddLight(x, 1, z, 1.8f, Paint.Potion);
        m.AddMark("Smoke", x, 0.95f, z);
    }
}
