namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The fountain in the middle of the market.</summary>
public static class Fountain
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        m.Lathe(0, 0, 0, 10, Paint.StoneWarm, [(1.35f, 0), (1.35f, 0.35f), (1.45f, 0.42f), (1.15f, 0.45f), (1.1f, 0.3f)]);
        m.Motion = -0.3f;
        m.Prism(0, 0.32f, 0, 10, 1.12f, 0.03f, Paint.Water);
        m.Motion = 0;
        m.Lathe(0, 0.2f, 0, 8, Paint.StoneWarm, [(0.3f, 0), (0.18f, 0.3f), (0.16f, 0.8f), (0.6f, 1.05f), (0.6f, 1.15f)]);
        m.Prism(0, 1.3f, 0, 8, 0.52f, 0.08f, Paint.Water.Shade(1.2f));
        if (level > 1)
            using (m.At(0, 1.3f, 0, 30, 1.3f))
            {
                m.Prism(0, 0, 0, 6, 0.2f, 0.3f, Paint.Gold);
                using (m.At(0, 0.55f, 0))
                    Weapons.Hammer(m, Paint.Gold, Paint.Gold.Shade(0.85f));
            }
        else
            m.Pebble(0, 1.5f, 0, 0.3f, 0.4f, 0.3f, Paint.Foam, 2, 6, 3);
    }
}
