/*
 * Draws one building for a given level. The yard, a training dummy and a target are there at any
 * level; then Draw branches into a tent at level 1, a hall at 2 and 3, and a castle with two
 * towers above that, to which level 5 adds spires and a tall keep. The lower branches return
 * early, so their parts are replaced rather than extended.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The barracks, in wine red. They grow from a camp to a small castle.</summary>
public static class Barracks
{
    static readonly Paint Roof = Paint.Wine.Shade(1.1f);

    public static void Emblem(MeshKit m)
    {
        using (m.Transform(0, 0.06f, 0.02f))
            Weapons.KiteShield(m, Roof, Paint.Steel);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.6f, 4.8f, Paint.Path);
        Dummy(m, 2.4f, 1.7f);
        WorkshopHouse.Target(house, -2.4f, 1.8f);
        if (level == 1)
        {
            // Tent draws the tent and returns a height, which the flag then uses. Keep works the
            // same way below.
            house.Flag(-0.4f, Market.Tent(m, -0.4f, -0.4f, 1.6f, Roof), -0.4f, Roof);
            house.Sign(-0.4f, 2.2f, 1.3f, 0.95f, Emblem);
            return;
        }
        if (level < 4)
        {
            house.Wing(-0.5f, -0.4f, 4.2f, 2.5f, Roof, [level == 2 ? Boards : Masonry], 0);
            house.Sign(-0.5f, 2.8f, 1.2f, 1.05f, Emblem);
            if (level == 2)
                house.Fence(Paint.Timber, 1.1f, (1.8f, -1.4f), (3.1f, -1.4f), (3.1f, 0.9f));
            else
                house.Flag(2.3f, house.Keep(2.3f, -0.2f, 0.9f, 4.2f, Paint.Stone, Roof), -0.2f, Roof);
            return;
        }
        float ridge = house.Wing(0, -1.1f, 4, 2.2f, Roof, [Masonry, Timbered]);
        m.Box(0, 0, 0.7f, 4, 2.4f, 0.8f, Paint.Stone);
        m.Battlements(0, 2.4f, 0.98f, 3.4f, Paint.Stone);
        house.Door(0, 1.1f, Roof, 1.3f, 1.75f);
        house.Sign(0, 3.1f, 1.3f, 1.1f, Emblem);
        foreach (int side in new[] { -1, 1 })
        {
            house.Banner(side * 1.15f, 2.1f, 1.15f, Roof, 1.2f);
            house.Keep(side * 2.4f, 0.4f, 0.85f, 3.9f, Paint.Stone, Roof);
            if (level == 5)
                m.Spire(side * 2.4f, 4.05f, 0.4f, 8, 0.85f, 1.6f, Roof, 4);
            // At level 4 the flag starts at 3.9, the height given to the keep. At level 5 it
            // starts at 5.6, just below the tip of the spire at 4.05 + 1.6 = 5.65.
            house.Flag(side * 2.4f, level == 5 ? 5.6f : 3.9f, 0.4f, Paint.Ochre);
        }
        if (level < 5)
            return;
        m.Crest(0, ridge, -1.1f, 4);
        house.Flag(0, house.Keep(0, -1.5f, 1.1f, 6.6f, Paint.StoneWarm, Roof), -1.5f, Roof);
        m.Prism(0, 6.1f, -1.5f, 8, 1.34f, 0.16f, Paint.Gold);
    }

    public static void Dummy(MeshKit m, float x, float z)
    {
        m.Box(x, 0, z, 0.1f, 1.2f, 0.1f, Paint.Timber);
        m.Box(x, 0.9f, z, 1, 0.1f, 0.1f, Paint.Timber);
        m.Prism(x, 0.45f, z, 6, 0.22f, 0.62f, Paint.Thatch, 1.2f);
        m.Ball(x, 1.28f, z, 0.4f, Paint.Steel);
    }
}
