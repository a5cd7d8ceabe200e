/*
 * Draws one building that grows with its level, mainly by adding parts to those already there,
 * such as a wing, a silo and a windmill. Draw passes the MeshKit of the house to helpers that each
 * add one object. Some settings of that kit last beyond a single shape, so a helper that changes
 * one has to set it back.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The farm, with thatch, wheat and sheep, and later with a silo and a windmill.</summary>
public static class Farm
{
    public static void Emblem(MeshKit m)
    {
        using var _ = m.Transform(0, 0, 0.05f, roll: 25);
        m.Ellipsoid(0, 0, 0, 0.92f, 0.52f, 0.3f, Paint.Leather.Mix(Paint.Ochre, 0.3f), 2.3f, 8, 4);
        for (int i = -1; i <= 1; i++)
            m.Box(i * 0.22f, -0.12f, 0.14f, 0.07f, 0.28f, 0.05f, Paint.Linen);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.8f, 4.8f, Paint.Path.Mix(Paint.GrassSun, 0.4f));
        // The first arm that fits wins, so level 4 gets brick. Level 5 adds a storey, and the sign
        // and flag follow because they are placed from the returned peak.
        WallMaterial[] storeys = level switch
        {
            < 3 => [Boards],
            < 5 => [Brick],
            _ => [Brick, Timbered],
        };
        float peak = house.GabledHouse(-1.9f, -0.9f, 2.3f, 2.2f, Paint.Thatch, storeys, 0);
        house.Sign(-1.9f, peak - 0.45f, 0.6f, 0.95f, Emblem);
        Wheat(m, 0.7f, 0.7f, level == 1 ? 4 : 7);
        house.Fence(Paint.Linen, 0.6f, (-3.1f, 0.6f), (-3.1f, 2.1f), (0.1f, 2.1f), (0.1f, 0.7f));
        m.AddMark("Sheep", -0.7f, 0.06f, 1.3f);
        if (level >= 3)
            m.AddMark("Sheep", -2.5f, 0.06f, 1.4f);
        if (level < 4)
            Haystack(m, 2.4f, -0.9f);
        if (level >= 2)
            house.Wing(0.2f, -1.2f, 1.9f, 1.7f, Paint.Thatch, [level < 5 ? Boards : Brick]);
        if (level >= 3)
            Silo(m, -3.3f, -1.5f, 2 + level * 0.45f, level == 5 ? Paint.Gold : Paint.Red);
        if (level >= 4)
            Windmill(house, 2.3f, -1.2f, level == 4 ? 3 : 4.2f, level == 5);
        if (level == 5)
            house.Flag(-1.9f, peak, -1.2f, Paint.Red);
    }

    public static void Haystack(MeshKit m, float x, float z) =>
        m.Lathe(x, 0, z, 7, Paint.Ochre.Shade(0.9f), [(0.7f, 0), (0.72f, 0.5f), (0.4f, 1.1f), (0, 1.4f)], Paint.Ochre);

    public static void Wheat(MeshKit m, float x, float z, int columns)
    {
        m.Box(x + (columns - 1) * 0.19f, 0, z + 0.66f, columns * 0.38f + 0.2f, 0.12f, 1.8f, Paint.Earth);
        // Motion applies to the shapes drawn from here on, so the bed of earth stays still. It has
        // to return to 0 afterwards, or parts drawn after the wheat would move too.
        m.Motion = 0.9f;
        for (int i = 0; i < columns; i++)
        for (int row = 0; row < 4; row++)
            m.Lathe(
                x + i * 0.38f,
                0.1f,
                z + row * 0.44f,
                4,
                Paint.Thatch,
                [(0.06f, 0), (0.2f, m.GetRandom(0.35f, 0.45f)), (0, 0.72f)],
                Paint.Gold,
                i * 0.3f
            );
        m.Motion = 0;
    }

    static void Silo(MeshKit m, float x, float z, float height, Paint cap)
    {
        m.Prism(x, 0, z, 10, 0.65f, height, Paint.StoneWarm);
        // The hoops are 0.9 apart and start below the top: a silo of 3.35, as at level 3, gets
        // them at 0.9, 1.8 and 2.7.
        for (float y = 0.9f; y < height; y += 0.9f)
            m.Prism(x, y, z, 10, 0.68f, 0.1f, Paint.Iron);
        m.Dome(x, height, z, 0.74f, cap);
    }

    static void Windmill(HouseKit house, float x, float z, float height, bool isGilded)
    {
        var m = house.Kit;
        m.Prism(x, 0, z, 8, 1.05f, height, Paint.Plaster, 0.62f);
        m.Spire(x, height, z, 8, 0.9f, 1, Paint.Red, 3, 0.9f);
        house.Window(x, 1, z + 0.85f, 0.34f, 0.5f);
        m.Rod(new(x, height - 0.1f, z), new(x, height, z + 1.15f), 0.16f, 0.16f, isGilded ? Paint.Gold : Paint.Timber);
        // Shapes drawn from here to the end of the method belong to the rotating part, so the
        // tower and axle have to come first. The sails scale with the tower: a height of 4.2 gives
        // 4.2 / 3.6, about 1.17.
        using var _ = m.NewRotatingPart("Sails", x, height, z + 1.05f, height / 3.6f, -8);
        for (int i = 0; i < 4; i++)
            using (m.Transform(0, 0, 0, roll: 25 + i * 90))
            {
                m.Box(0, 0, 0, 0.1f, 1.9f, 0.08f, Paint.Timber);
                m.Box(0.3f, 0.45f, 0, 0.5f, 1.4f, 0.04f, isGilded && i % 2 == 0 ? Paint.Red : Paint.Linen);
            }
    }
}
