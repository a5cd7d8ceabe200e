/*
 * Draws the market by level: one stall, then two, then a tent, and from level 4 a house with a
 * smaller tent beside it. Tent, Wing and Tower return the height of what they have built, and Draw
 * uses those values to place the flags, the crest and the golden finial, so they follow when a
 * size changes.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The market, with striped stalls, later with a large tent, and then with the merchants' own house.</summary>
public static class Market
{
    public static void Emblem(MeshKit m)
    {
        using (m.Transform(0, 0, 0, pitch: 90))
            m.Prism(0, 0, 0, 12, 0.44f, 0.1f, Paint.Gold);
        m.Badge(0, 0, 0.11f, Paint.Ginger, Curves.Star(5, 0.3f, 0.14f), 0.05f);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.4f, 4.6f, level < 4 ? Paint.Path : Paint.Cobble);
        using (m.Transform(level == 1 ? -0.5f : -2, 0, 1.1f, 14))
            Stall.Draw(house, Paint.Red, Paint.Ochre, Paint.Red);
        if (level >= 2)
            using (m.Transform(1.8f, 0, 1.1f, -14))
                Stall.Draw(house, Paint.Teal, Paint.Leaf, Paint.Violet);
        house.Barrel(-2.6f, -0.5f, 1.2f);
        if (level < 3)
        {
            m.Box(level == 1 ? 1.6f : 0, 0, -0.2f, 0.14f, 2, 0.14f, Paint.Timber);
            house.Sign(level == 1 ? 1.6f : 0, 2.4f, -0.05f, 0.95f, Emblem);
            if (level == 2)
                house.Wheel(1.9f, 0.55f, -0.9f, 0.5f, Paint.Plank);
        }
        else if (level == 3)
        {
            // Tent runs while the arguments are evaluated, so this both draws the tent and gives
            // the flag its height: 1 + 0.8 + 1.6 = 3.4 for a radius of 1.6.
            house.Flag(0, Tent(m, 0, -0.9f, 1.6f, Paint.Ochre), -0.9f, Paint.Red);
            house.Sign(0, 2.2f, 0.8f, 0.95f, Emblem);
        }
        else
        {
            WallMaterial[] storeys = level == 4 ? [Timbered] : [Masonry, Timbered];
            float ridge = house.Wing(0.5f, -1.2f, 3.6f, 1.9f, Paint.Ochre, storeys, -0.5f);
            house.Sign(0, ridge - 0.4f, 0, 1, Emblem);
            house.Flag(-2.3f, Tent(m, -2.3f, -1.1f, 1, Paint.Violet), -1.1f, Paint.Ochre);
            if (level < 5)
                return;
            m.Crest(0.4f, ridge, -1.2f, 3.2f);
            float top = house.Tower(2.7f, -1, 0.6f, 4, Paint.StoneWarm);
            m.Lathe(2.7f, top, -1, 8, Paint.Gold, [(0.5f, 0), (0.82f, 0.4f), (0.62f, 0.85f), (0.14f, 1.2f), (0, 1.7f)]);
        }
    }

    public static float Tent(MeshKit m, float x, float z, float radius, Paint stripe)
    {
        const int sides = 12;
        using var _ = m.Transform(x, 0, z);
        float eaves = 1 + radius * 0.5f;
        float peak = eaves + radius;
        // Two rings share the height eaves - 0.25, which gives the roof a flat overhang. The last
        // radius is 0.02 rather than 0, so the top quads keep four separate corners.
        var rings = new (float Radius, float Y)[]
        {
            (radius, 0),
            (radius * 0.92f, eaves - 0.25f),
            (radius * 1.08f, eaves - 0.25f),
            (radius * 1.08f, eaves),
            (radius * 0.4f, eaves + radius * 0.45f),
            (0.02f, peak),
        }
            .Select(ring => Solids.Circle(sides, ring.Radius, ring.Y, 0.5f))
            .ToArray();
        // Neighbouring rings are joined band by band, which needs the same number of points in
        // each. The modulo closes the circle, and an even number of sides keeps the stripes
        // alternating across the seam.
        foreach (var (low, high) in rings.Zip(rings.Skip(1)))
            for (int i = 0; i < sides; i++)
                m.Quad(low[i], low[(i + 1) % sides], high[(i + 1) % sides], high[i], i % 2 == 0 ? stripe : Paint.Linen);
        m.Plate(
            [new(-radius * 0.3f, 0), new(radius * 0.3f, 0), new(0, eaves - 0.3f)],
            radius * 2,
            Paint.Ink,
            0,
            stripe
        );
        // The transform moves only x and z, so this height also holds for the caller.
        return peak;
    }
}
