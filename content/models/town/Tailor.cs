/*
 * Draws the house from the ground up with HouseKit, adding a second storey from level 2, and then
 * the washing line beside it. The variable top carries the height of the walls to the roof,
 * chimney and ornament. The local function Spool draws at the origin and serves as both roof
 * ornament and sign.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The tailor: teal roof, thread spool, washing line.</summary>
public static class Tailor
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        bool big = level > 1;
        house.Footing(3.3f, 2.7f, 0.35f, Paint.Stone);
        house.Storey(0.3f, 3.0f, 2.5f, 1.5f, big ? Paint.Blossom.Mix(Paint.Plaster, 0.65f) : Paint.Plaster);
        // The first storey starts at 0.3 and is 1.5 high; the second adds 1.4. Change top whenever
        // a storey changes.
        float top = 1.8f;
        if (big)
        {
            house.Storey(1.8f, 3.3f, 2.8f, 1.4f, Paint.Plaster);
            top = 3.2f;
            foreach (float x in new[] { -0.9f, 0.9f })
                house.Window(x, 2.2f, 1.46f, 0.55f, 0.65f, true);
        }
        m.Gable(0, top, 0, big ? 3.4f : 3.1f, big ? 2.9f : 2.6f, 1.8f, Paint.Teal, 0.35f, 6);
        house.Door(-0.75f, 1.27f, 0.65f, 1.15f, Paint.Teal);
        house.Window(0.7f, 0.75f, 1.3f, 0.8f, 0.62f);
        house.Awning(0.7f, 1.62f, 1.35f, 1.3f, Paint.Blossom, 0.6f);
        house.Chimney(1.0f, -0.7f, top + 1.8f, 0.4f);
        // thread spool and needle: roof ornament at level 2, sign at level 1
        void Spool()
        {
            m.Prism(0, 0, 0, 8, 0.34f, 0.1f, Paint.Plank);
            m.Lathe(0, 0.1f, 0, 8, Paint.Red, [(0.22f, 0), (0.27f, 0.14f), (0.27f, 0.3f), (0.22f, 0.42f)]);
            m.Prism(0, 0.5f, 0, 8, 0.34f, 0.1f, Paint.Plank);
            m.Rod(new(0.38f, -0.1f, 0.1f), new(-0.3f, 0.95f, 0.15f), 0.015f, 0.04f, Paint.Steel, 5);
        }
        if (big)
            using (m.At(-0.9f, top + 1.55f, 0.4f, 20, 1.7f))
                Spool();
        // The sign hangs at every level; the second storey only raises its bracket.
        house.Sign(-1.45f, big ? 2.0f : 1.7f, 1.3f, Spool, 0.8f);
        // washing line
        m.Rod(new(1.9f, 0, 0.9f), new(1.9f, 1.7f, 0.9f), 0.05f, 0.05f, Paint.Timber, 5);
        m.Rod(new(3.5f, 0, 1.3f), new(3.5f, 1.7f, 1.3f), 0.05f, 0.05f, Paint.Timber, 5);
        m.Rod(new(1.9f, 1.6f, 0.9f), new(3.5f, 1.6f, 1.3f), 0.015f, 0.015f, Paint.Linen, 3);
        // Set after the poles and the line are drawn, so that only the cloths move.
        m.Motion = 1;
        Paint[] cloth = [Paint.Red, Paint.Ochre, Paint.Linen, Paint.Violet];
        // Longer cloths start 0.12 lower, so all of them end at 1.6, the height of the line. The
        // step in z and the turn of -14 follow its slant of 0.4 over 1.6.
        for (int i = 0; i < 4; i++)
            using (m.At(2.12f + i * 0.37f, 1.0f - i % 2 * 0.12f, 0.96f + i * 0.09f, -14))
                m.Box(0, 0, 0, 0.32f, 0.6f + i % 2 * 0.12f, 0.04f, cloth[i]);
        m.Motion = 0;
    }
}
