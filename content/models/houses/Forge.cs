/*
 * Builds the smithy in stages: the yard, the open shed, its furnace, chimney and anvil come at any
 * level, and further parts follow until a level check makes Draw return. The heights that the shed
 * and the wing return place the sign and the crest. Helpers draw into the same mesh kit, so a new
 * part belongs after the check for the level at which it should appear.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The smithy, with an open fire under red roofs, and with more chimneys at each level.</summary>
public static class Forge
{
    /// <summary>
    /// Sign calls this inside its own transform, so the offsets count from the middle of the board
    /// and grow with it.
    /// </summary>
    public static void Emblem(MeshKit m)
    {
        using (m.Transform(0.17f, -0.2f, 0.08f, 0, 0.72f, 0, 38))
            Weapons.Hammer(m, Paint.Iron, Paint.Gold);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        var roof = Paint.Red;
        var brick = level < 3 ? Paint.Stone : Paint.Brick;
        // From level 2 the shed moves left to make room for the wing. It then spans x from -3.0 to
        // -0.2, and the wing starts at 1.4 - 3.1 / 2 = -0.15.
        float hearth = level == 1 ? -0.5f : -1.6f;
        house.Yard(6.6f, 4.8f, Paint.StoneDark.Mix(Paint.Path, 0.45f));
        float gable = house.Shed(hearth, -0.3f, 2.8f, 2.4f, 2.3f, roof);
        Furnace(house, hearth, 0.35f, brick);
        house.Chimney(hearth - 0.5f, -1.1f, 3.7f + level * 0.4f, 0.55f + level * 0.06f, brick.Shade(0.85f), true);
        Anvil(m, hearth + 1.5f, 1.6f);
        house.Barrel(hearth - 1.3f, 1.5f, 1.2f);
        if (level == 1)
        {
            house.Sign(hearth, gable - 0.3f, 1.25f, 1, Emblem);
            house.Crate(1.7f, 0.2f, 0.65f, 20);
            return;
        }
        WallMaterial[] storeys = level switch
        {
            2 => [Timbered],
            3 => [Timbered, Timbered],
            _ => [Masonry, Timbered],
        };
        float ridge = house.Wing(1.4f, -0.5f, 3.1f, 2.6f, roof, storeys, 0.55f);
        house.Sign(hearth, gable - 0.3f, 1.25f, 1.15f, Emblem);
        if (level >= 3)
            Rack(m, 2.9f, 1.5f);
        if (level < 4)
            return;
        Smelter(house, -3.2f, -0.6f, level == 4 ? 3.6f : 4.4f);
        house.Chimney(2.4f, -1.3f, 5.6f, 0.5f, brick.Shade(0.85f));
        house.Dormer(0.9f, 3.55f, 0.45f, roof);
        if (level < 5)
            return;
        m.Crest(1.4f, ridge, -0.5f, 3.1f);
        // The tower is drawn while the arguments are evaluated, and its tip, 4.2 + 0.55 * 2.3 =
        // 5.465, becomes the foot of the flag.
        house.Flag(3.1f, house.SpiredTower(3.1f, 0.2f, 0.55f, 4.2f, Paint.StoneWarm, roof), 0.2f, Paint.Ochre);
        m.Box(0, 0, -1.2f, 1, 4.6f, 1, Paint.StoneDark, 0, 0.8f);
        using (m.Transform(0, 7.1f, -1.2f, 0, 2.7f, 0, 180))
            Weapons.Sword(m, Paint.Steel.Shade(1.15f), Paint.Gold);
    }

    /// <summary>The furnace, which is the brightest object in the town.</summary>
    static void Furnace(HouseKit house, float x, float z, Paint brick)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z);
        m.Box(0, 0, 0, 1.8f, 1.6f, 1.5f, brick.Shade(0.8f), 0.08f, 0.85f);
        m.Box(0, 0.3f, 0.7f, 1, 0.8f, 0.14f, Paint.Fire);
        m.Box(0, 0.28f, 0.74f, 0.7f, 0.42f, 0.14f, Paint.Ember);
        m.Box(0, 1.08f, 0.74f, 1.3f, 0.2f, 0.24f, brick);
        // AddLight converts this local position to model space at once, so the call must come
        // while the furnace's transform is active.
        house.AddLight(0, 0.8f, 1.2f, 3.2f, Paint.Fire);
    }

    static void Smelter(HouseKit house, float x, float z, float height)
    {
        var m = house.Kit;
        (float, float)[] chimney =
        [
            (0.8f, 0),
            (0.9f, height * 0.3f),
            (0.5f, height * 0.7f),
            (0.42f, height - 0.3f),
            (0.58f, height),
        ];
        m.Lathe(x, 0, z, 8, Paint.Brick.Shade(0.85f), chimney, Paint.Brick);
        // The iron bands must be wider than the outline at their height. At 0.28 of the height the
        // wall has a radius of about 0.89, so 0.93 shows; at 0.68 it has 0.52, so 0.56 shows.
        // Change them together with the outline.
        foreach (var (share, radius) in new[] { (0.28f, 0.93f), (0.68f, 0.56f) })
            m.Prism(x, height * share, z, 8, radius, 0.14f, Paint.Iron);
        m.Flames(x, height, z, 0.2f, 0.35f);
        house.AddLight(x, height + 0.4f, z, 1.8f, Paint.Fire);
    }

    static void Anvil(MeshKit m, float x, float z)
    {
        using var _ = m.Transform(x, 0, z, 15, 1.15f);
        m.Prism(0, 0, 0, 8, 0.32f, 0.42f, Paint.Timber);
        m.Box(0, 0.42f, 0, 0.3f, 0.16f, 0.26f, Paint.Iron);
        m.Box(0.05f, 0.56f, 0, 0.8f, 0.2f, 0.32f, Paint.Iron.Shade(1.25f), 0.05f);
        m.Box(-0.1f, 0.76f, 0, 0.4f, 0.05f, 0.08f, Paint.Fire);
    }

    static void Rack(MeshKit m, float x, float z)
    {
        using var _ = m.Transform(x, 0, z, -25);
        m.Box(0, 0, 0, 1.1f, 0.35f, 0.35f, Paint.Timber);
        for (int i = -1; i <= 1; i++)
            using (m.Transform(i * 0.35f, 0.3f, 0))
                Weapons.Blade(m, Paint.Steel, 0.34f, (0.08f, 0), (0.11f, 0.7f), (0, 0.95f));
    }
}
