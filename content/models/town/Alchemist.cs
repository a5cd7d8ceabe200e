/*
 * Draws a nine-sided tower around the origin, sized by r and h, with a cauldron beside it. Above
 * level 1 the height h grows from 1.8 to 4.0, and upper windows, a hanging turret and a glowing
 * vessel are added. The cauldron, its steam mark, its flames and its shine share one place, x 1.7
 * and z 1.35, and must move together.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The alchemist: a round violet tower with a cauldron.</summary>
public static class Alchemist
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        bool big = level > 1;
        float r = big ? 1.35f : 1.3f, h = big ? 4.0f : 1.8f;
        var glow = Paint.Potion;
        // Each pair is a radius and a height, from bottom to top. This foot ends at 0.5 and the
        // wall starts at 0.45, so no gap shows.
        m.Lathe(0, 0, 0, 9, Paint.Stone, [(r + 0.3f, 0), (r + 0.15f, 0.45f), (r, 0.5f)]);
        m.Lathe(0, 0.45f, 0, 9, Paint.Plaster, [(r, 0), (r * 0.92f, h * 0.6f), (r * 1.12f, h - 0.45f)]);
        for (int i = 0; i < 9; i++)
        {
            // Both circles have the same number of corners and the same last argument, so point i
            // of one belongs to point i of the other, and the beams lean outwards without
            // twisting.
            var a = Solids.Circle(9, r * 1.0f, 0.4f, 0.5f)[i];
            var b = Solids.Circle(9, r * 1.13f, h, 0.5f)[i];
            m.Rod(a, b, 0.07f, 0.07f, Paint.Timber, 4);
        }
        m.Prism(0, h - 0.08f, 0, 9, r * 1.18f, 0.16f, Paint.Timber);
        m.Spire(0, h, 0, 9, r * 1.5f, big ? 3.2f : 2.6f, Paint.Violet, 7, 1.5f);
        house.Door(0, r - 0.02f, 0.6f, 1.1f, Paint.Violet);
        // Turns about the tower's axis, so that a window placed at the front ends up 52 degrees
        // round the wall.
        using (m.At(0, 0, 0, 52))
            house.Window(0, 0.95f, r - 0.05f, 0.4f, 0.5f);
        using (m.At(0, 0, 0, -52))
            house.Window(0, 0.95f, r - 0.05f, 0.4f, 0.5f);
        if (big)
        {
            using (m.At(0, 0, 0, 20))
                house.Window(0, 2.7f, r * 0.98f, 0.45f, 0.6f, true);
            using (m.At(0, 0, 0, -40))
                house.Window(0, 2.7f, r * 0.98f, 0.45f, 0.6f);
            // hanging turret
            m.Rod(new(1.2f, 2.9f, 0.2f), new(2.2f, 3.3f, 0.4f), 0.3f, 0.3f, Paint.Timber, 6);
            // Ends at 2.7 + 1.3 = 4.0, where its spire starts.
            m.Lathe(2.3f, 2.7f, 0.4f, 8, Paint.Plaster, [(0.15f, 0), (0.65f, 0.5f), (0.65f, 1.3f)]);
            using (m.At(2.3f, 3.3f, 0.4f, 25))
                house.Window(0, 0, 0.62f, 0.34f, 0.45f);
            m.Spire(2.3f, 4.0f, 0.4f, 8, 0.9f, 1.7f, Paint.Violet, 5);
            m.Lathe(-1.9f, 0, 0.8f, 8, Paint.Gold, [(0.5f, 0), (0.4f, 0.2f)]);
            m.Lathe(-1.9f, 0.2f, 0.8f, 8, glow.Glow(0.55f), [(0.35f, 0), (0.62f, 0.35f), (0.6f, 0.75f), (0.2f, 1.15f), (0.16f, 1.5f)]);
            m.Prism(-1.9f, 1.68f, 0.8f, 8, 0.22f, 0.1f, Paint.Gold);
            house.Shine(-1.9f, 0.8f, 1.2f, 2.4f, glow);
        }
        m.AddMark("Smoke", 1.7f, 0.9f, 1.35f); // cauldron steam
        m.Lathe(1.7f, 0.12f, 1.35f, 8, Paint.Ink.Mix(Paint.Iron, 0.5f), [(0.2f, 0), (0.42f, 0.2f), (0.4f, 0.48f), (0.46f, 0.54f)]);
        m.Prism(1.7f, 0.62f, 1.35f, 8, 0.38f, 0.06f, glow.Glow(0.8f));
        house.Shine(1.7f, 0.9f, 1.35f, 1.8f, glow);
        // Steps of 1.6 radians, a little over a quarter turn, spread four flames round the foot.
        for (int i = 0; i < 4; i++)
            m.Prism(1.7f + 0.3f * MathF.Cos(i * 1.6f), 0, 1.35f + 0.3f * MathF.Sin(i * 1.6f), 4, 0.12f, 0.25f, Paint.Fire, 0.1f);
        house.Sign(-0.75f, 1.95f, r - 0.15f, () => Goods.Potion(m, Paint.Violet), big ? 0.9f : 0.75f);
    }
}
