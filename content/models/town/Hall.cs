/*
 * Draws one of two separate halls: a small one at level 1, and a large one with twin towers at any
 * other level. Both grow from the footing upwards and use Clock for the face on the middle tower.
 * Heights and depths are plain numbers that fit each other, so whoever raises a storey must also
 * move the roof, windows and banners that belong to it.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The town hall: blue roof, clock, and banners.</summary>
public static class Hall
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        if (level == 1)
        {
            house.Footing(5.0f, 3.6f, 0.5f, Paint.StoneWarm);
            house.Storey(0.45f, 4.7f, 3.3f, 1.7f, Paint.Plaster);
            m.Gable(0, 2.1f, 0, 4.8f, 3.5f, 2.1f, Paint.Blue, 0.4f, 7);
            m.Box(0, 2.6f, 1.0f, 1.3f, 1.9f, 1.3f, Paint.Plaster);
            foreach (int s in new[] { -1, 1 })
                m.Box(s * 0.62f, 2.4f, 1.62f, 0.14f, 2.1f, 0.14f, Paint.Timber);
            m.Box(0, 4.42f, 1.0f, 1.5f, 0.14f, 1.5f, Paint.Timber);
            m.Spire(0, 4.55f, 1.0f, 4, 1.15f, 1.9f, Paint.Blue, 5);
            // Sits just before the tower, whose front lies at 1.0 + 1.3 / 2 = 1.65.
            Clock(m, 0, 3.75f, 1.68f, 0.42f);
            foreach (float x in new[] { -1.6f, 1.6f })
                house.Window(x, 0.95f, 1.7f, 0.55f, 0.7f, true);
            house.Door(0, 1.68f, 1.0f, 1.45f, Paint.Blue);
            house.Banner(-0.95f, 1.95f, 1.85f, Paint.Red, 0.9f);
            house.Banner(0.95f, 1.95f, 1.85f, Paint.Red, 0.9f);
        }
        else
        {
            house.Footing(6.6f, 4.2f, 0.7f, Paint.StoneWarm);
            m.Box(0, 0.6f, 0, 6.0f, 1.9f, 3.7f, Paint.Plaster.Mix(Paint.StoneWarm, 0.3f), 0.05f);
            house.Storey(2.4f, 5.6f, 3.6f, 1.6f, Paint.Plaster);
            m.Gable(0, 4.0f, 0, 5.6f, 3.8f, 2.3f, Paint.Blue, 0.4f, 7);
            foreach (int s in new[] { -1, 1 })
            {
                // Ends at 4.9, where the spire starts; the golden ring at 4.3 is wider than the
                // wall there, so it stands out.
                m.Lathe(s * 3.2f, 0, 0.9f, 8, Paint.StoneWarm, [(1.0f, 0), (0.86f, 0.5f), (0.8f, 4.2f), (0.98f, 4.5f), (0.98f, 4.9f)]);
                m.Spire(s * 3.2f, 4.9f, 0.9f, 8, 1.12f, 2.3f, Paint.Blue, 6);
                m.Prism(s * 3.2f, 4.3f, 0.9f, 8, 1.02f, 0.14f, Paint.Gold);
                house.Flag(s * 3.2f, 7.2f, 0.9f, Paint.Red);
                house.Window(s * 3.2f, 3.0f, 1.66f, 0.34f, 0.7f);
                house.Window(s * 3.2f, 1.4f, 1.70f, 0.34f, 0.7f);
                house.Banner(s * 1.15f, 2.35f, 2.0f, Paint.Red, 1.2f);
                house.Window(s * 2.0f, 1.15f, 1.88f, 0.5f, 0.8f, true);
                house.Window(s * 1.7f, 2.85f, 1.86f, 0.5f, 0.7f, true);
            }
            // Its top, at 2.4 + 4.2 = 6.6, reaches into the golden ledge that starts at 6.5, so no
            // gap shows.
            m.Box(0, 2.4f, 1.3f, 1.7f, 4.2f, 1.6f, Paint.Plaster.Mix(Paint.StoneWarm, 0.3f), 0.05f);
            m.Box(0, 6.5f, 1.3f, 2.0f, 0.24f, 1.9f, Paint.Gold, 0.05f);
            m.Spire(0, 6.7f, 1.3f, 4, 1.5f, 2.7f, Paint.Blue, 6);
            Clock(m, 0, 5.6f, 2.15f, 0.58f);
            house.Flag(0, 9.4f, 1.3f, Paint.Ochre);
            house.Window(0, 3.5f, 2.1f, 0.6f, 0.9f);
            house.Door(0, 1.9f, 1.3f, 1.75f, Paint.Blue);
            // Three overlapping boxes make the steps: heights of 0.36, 0.24 and 0.12, each 0.28
            // further out.
            for (int i = 0; i < 3; i++)
                m.Box(0, 0, 2.5f + i * 0.28f, 2.8f, 0.36f - i * 0.12f, 0.4f, Paint.StoneWarm, 0.03f);
            foreach (int s in new[] { -1, 1 })
            {
                // Column, cap and slab overlap on the way up: the column ends at 2.0, the cap
                // spans 1.95 to 2.11, and the slab starts at 2.1.
                m.Prism(s * 1.15f, 0, 2.5f, 8, 0.17f, 2.0f, Paint.Plaster, 0.85f);
                m.Box(s * 1.15f, 1.95f, 2.5f, 0.45f, 0.16f, 0.45f, Paint.Gold, 0.03f);
            }
            m.Box(0, 2.1f, 2.35f, 2.9f, 0.2f, 0.9f, Paint.StoneWarm, 0.04f);
        }
    }

    static void Clock(MeshKit m, float x, float y, float z, float r)
    {
        // The tilt of 90 degrees turns the flat ends of the prisms to the front. The pale face
        // then reaches 0.09 forward and the wider gold 0.05, which leaves a golden rim.
        using (m.At(x, y, z, 0, 1, 90))
        {
            m.Prism(0, -0.05f, 0, 12, r, 0.1f, Paint.Gold);
            m.Prism(0, 0, 0, 12, r * 0.82f, 0.09f, Paint.Bone.Glow(0.25f));
        }
        // The hands are drawn outside the tilt, far enough forward to clear the face. This one
        // points up and the next to the right, so the clock shows three.
        m.Box(x, y, z + 0.1f, 0.06f, r * 0.65f, 0.04f, Paint.Ink);
        m.Box(x + r * 0.2f, y - 0.03f, z + 0.1f, r * 0.45f, 0.06f, 0.04f, Paint.Ink);
    }
}
