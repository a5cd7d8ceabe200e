/*
 * Draws a basin with water at every level, then branches: level 1 adds a small roof and returns,
 * other levels get a pillar with a bowl and five jets. The top is foam below level 4, a stone
 * hammer at 4 and a golden one above.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The centre of the square: first a well, then a fountain, and finally with a golden hammer.</summary>
public static class Fountain
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        float radius = level == 1 ? 0.7f : 1.35f;
        (float, float)[] basin =
        [
            (radius, 0),
            (radius, 0.45f),
            (radius + 0.1f, 0.52f),
            (radius - 0.2f, 0.55f),
            (radius - 0.25f, 0.4f),
        ];
        // The profile climbs the outside, crosses the rim and goes down inside to 0.4, which
        // leaves the basin open for the water at 0.42.
        m.Lathe(0, 0, 0, 10, Paint.StoneWarm, basin);
        // Motion stays set on the kit, so it must return to 0 before solid things are drawn.
        m.Motion = -0.3f;
        m.Prism(0, 0.42f, 0, 10, radius - 0.22f, 0.03f, Paint.Water);
        m.Motion = 0;
        if (level == 1)
        {
            m.Mirror(() => m.Box(0.62f, 0.4f, 0, 0.12f, 1.4f, 0.12f, Paint.Timber));
            m.Gable(0, 1.8f, 0, 1.3f, 0.8f, 0.5f, Paint.Plank, 0.15f, 2, Paint.Timber);
            return;
        }
        (float, float)[] pillar = [(0.3f, 0), (0.18f, 0.3f), (0.16f, 0.8f), (0.6f, 1.05f), (0.6f, 1.15f)];
        m.Lathe(0, 0.3f, 0, 8, Paint.StoneWarm, pillar);
        m.Prism(0, 1.4f, 0, 8, 0.52f, 0.08f, Paint.Water.Shade(1.2f));
        m.RepeatAround(
            5,
            _ => m.Tube(Paint.Foam, 4, [(0.5f, 1.46f, 0, 0.04f), (0.78f, 1.25f, 0, 0.05f), (0.88f, 0.45f, 0, 0.06f)])
        );
        if (level < 4)
            m.Ellipsoid(0, 1.6f, 0, 0.3f, 0.4f, 0.3f, Paint.Foam, 2, 6, 3);
        else
            using (m.Transform(0, 1.85f, 0, 30, 1.3f))
                Weapons.Hammer(m, level == 4 ? Paint.StoneWarm : Paint.Gold, Paint.Gold.Shade(0.85f));
    }
}
