/*
 * Draws the posts, counter and awning of a stall, then lays out five pieces of the chosen goods by
 * calling Piece in a small, turned frame for each.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>Market stall with a striped awning and one of four kinds of goods.</summary>
public static class Stall
{
    public static void Draw(HouseKit house, Paint c, int goods)
    {
        var m = house.Kit;
        foreach (int s in new[] { -1, 1 })
        {
            m.Box(s * 0.85f, 0, 0.4f, 0.1f, 1.55f, 0.1f, Paint.Timber);
            m.Box(s * 0.85f, 0, -0.4f, 0.1f, 1.95f, 0.1f, Paint.Timber);
        }
        m.Box(0, 0, 0.25f, 1.7f, 0.62f, 0.6f, Paint.Plank, 0.04f);
        house.Awning(0, 1.98f, -0.5f, 2.1f, c, 1.25f);
        // Pieces run from x = -0.62 to 0.62, just above the counter top at 0.62; even ones take
        // the first colour.
        for (int i = 0; i < 5; i++)
            using (m.At(-0.62f + i * 0.31f, 0.64f, 0.28f, i * 30, 0.42f)) Piece(m, goods, i % 2 == 0);
        house.Crate(1.2f, 0.3f, 0.42f, 12);
    }

    /// <summary>
    /// Draws around the origin, so the caller must set the place and scale. Any number other than
    /// 0, 1 or 2 gives the last kind.
    /// </summary>
    static void Piece(MeshKit m, int goods, bool isEven)
    {
        switch (goods)
        {
            case 0: Goods.Potion(m, isEven ? Paint.Red : Paint.Blue); break;
            case 1: m.Pebble(0, 0.2f, 0, 0.6f, 0.5f, 0.6f, isEven ? Paint.Ochre : Paint.Red, 2, 6, 4); break;
            case 2: m.Pebble(0, 0.15f, 0, 0.5f, 0.35f, 0.9f, Paint.Plank.Shade(1.1f), 2, 6, 4); break;
            default: m.Pebble(0, 0.25f, 0, 0.7f, 0.6f, 0.7f, isEven ? Paint.Leaf : Paint.Violet, 2, 6, 4); break;
        }
    }
}
