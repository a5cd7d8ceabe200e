/*
 * Draws the sawmill: a shed with a blade, a bench and logs, joined from level 2 by a house and
 * later by a crane, a chimney and a turning wheel. Draw returns early at level 1 and again below
 * level 5, so code after a return serves only the higher levels. The heights returned by Shed and
 * GabledHouse place the sign, the chimney and the flag.
 */
namespace Korvo.ContentBuilder.Models;

using static WallMaterial;

/// <summary>The sawmill, with a saw blade and piles of logs, and later with a crane and a large wheel.</summary>
public static class Sawmill
{
    static readonly Paint Roof = Paint.Green.Mix(Paint.Pine, 0.5f);

    public static void Emblem(MeshKit m)
    {
        m.Badge(0, 0, 0.02f, Paint.Iron.Shade(1.2f), Curves.Star(10, 0.5f, 0.36f), 0.05f);
        m.Stud(0, 0, 0.07f, 0.22f, Paint.Red, 6);
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.6f, 4.6f, Paint.Path.Mix(Paint.Thatch, 0.5f));
        float gable = house.Shed(0.3f, -0.6f, 2.3f, 2, 2, Roof);
        house.Sign(0.3f, gable - 0.2f, 0.7f, 0.95f, Emblem);
        m.Box(0.3f, 0, 0.7f, 2.2f, 0.55f, 0.8f, Paint.Timber);
        // The blade's centre is only 0.05 above the bench top at 0.55, so the bench hides almost
        // half of it.
        m.Badge(0.3f, 0.6f, 0.75f, Paint.Steel.Shade(1.1f), Curves.Star(12, 0.62f, 0.5f), 0.04f);
        Logs(m, 2.4f, 0.9f, level < 3 ? 2 : 3);
        m.AddMark("Dog", -0.9f, 0.06f, 1.8f);
        if (level == 1)
        {
            m.Prism(-1.8f, 0, 0.8f, 7, 0.4f, 0.45f, Paint.Timber, 0.9f);
            using (m.Transform(-1.35f, 0.95f, 0.8f, 0, 0.9f, 0, 120))
                Weapons.Axe(m, Paint.Steel, Paint.Iron);
            return;
        }
        WallMaterial[] storeys = level < 4 ? [Boards] : [Masonry, Timbered];
        float peak = house.GabledHouse(-2, -0.4f, 2.3f, 2.6f, Roof, storeys, 0.35f);
        // There is one plank per level. They are 0.09 thick and 0.11 apart, and the odd ones are
        // shifted by 0.08.
        for (int i = 0; i < level; i++)
            m.Box(0.9f + i % 2 * 0.08f, 0.06f + i * 0.11f, 1.8f, 1.5f, 0.09f, 0.55f, Paint.Plank.Shade(1.2f));
        if (level >= 3)
            house.Crane(2.9f, -1.2f, 2.4f + level * 0.3f, -115, () => Goods.Log(m, 0, 0, 0, 1.5f, 0.22f));
        if (level >= 4)
            house.Chimney(-2.5f, -1.2f, peak + 0.2f, 0.42f, null, true);
        if (level < 5)
            return;
        using (m.NewRotatingPart("MillWheel", 0.6f, 3, -1.9f))
            house.Wheel(0, 0, 0, 1.7f, Paint.Gold, 6);
        m.Box(0.6f, 0, -2.15f, 0.7f, 3.2f, 0.3f, Paint.StoneWarm, 0, 0.6f);
        house.Flag(-2, peak, 0.8f, Paint.Green);
    }

    static void Logs(MeshKit m, float x, float z, int rows)
    {
        // Each row has one log fewer than the row below, so 3 rows make 6 logs. Dividing by 2f
        // keeps the half steps that centre a row: two logs lie at -0.23 and 0.23, over the gaps
        // between three at -0.46, 0 and 0.46.
        for (int row = 0; row < rows; row++)
        for (int i = 0; i < rows - row; i++)
            Goods.Log(
                m,
                x + (i - (rows - row - 1) / 2f) * 0.46f,
                0.28f + row * 0.39f,
                z + m.GetRandom(-0.1f, 0.1f),
                1.7f,
                0.23f
            );
    }
}
