/*
 * Adds plants to a MeshKit through extension methods. Tree and Pine draw inside a transform with a
 * random turn and set Motion for the foliage only, then put it back to 0. Bush scales its own
 * numbers and leaves Motion as it finds it.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>Trees and bushes, which sway in the wind.</summary>
public static class Plants
{
    /// <summary>
    /// The order matters, because GetCrownPaint uses the remainder as index: 5 gives blossom and 7
    /// gives the second green. A negative number would throw.
    /// </summary>
    static readonly Paint[] Crowns =
    [
        Paint.Leaf,
        Paint.Leaf.Shade(1.12f),
        Paint.Leaf.Mix(Paint.GrassSun, 0.4f),
        Paint.Leaf,
        Paint.Autumn,
        Paint.Blossom,
    ];

    /// <summary>Returns a colour for the crown of a tree: one of four greens, autumn or blossom.</summary>
    public static Paint GetCrownPaint(int number) => Crowns[number % Crowns.Length];

    public static void Tree(this MeshKit m, float x, float z, float size, Paint crown)
    {
        using var _ = m.Transform(x, 0, z, m.GetRandom(0, 360), size);
        m.Rod(new(0, -0.1f, 0), new(0.05f, 1.2f, 0), 0.19f, 0.12f, Paint.Timber, 5);
        m.Motion = 0.6f;
        m.LumpyBall(0, 1.75f, 0, 0.86f, crown);
        m.LumpyBall(0.5f, 1.45f, 0.25f, 0.55f, crown.Shade(0.94f));
        m.LumpyBall(-0.42f, 1.5f, -0.2f, 0.58f, crown.Shade(1.05f));
        m.Motion = 0;
    }

    public static void Pine(this MeshKit m, float x, float z, float size, Paint c)
    {
        using var _ = m.Transform(x, 0, z, m.GetRandom(0, 360), size);
        // The trunk ends at 0.5, just inside the lowest tier, whose underside begins at 0.48.
        m.Prism(0, -0.1f, 0, 5, 0.15f, 0.6f, Paint.Timber);
        m.Motion = 0.35f;
        // Tiers are 1.15 high but only 0.62 apart, so they overlap. The widest radius falls from
        // 0.92 to 0.70 and 0.48.
        for (int i = 0; i < 3; i++)
            m.Lathe(
                0,
                0.4f + i * 0.62f,
                0,
                7,
                c.Shade(0.82f + i * 0.05f),
                [(0.5f - i * 0.1f, 0.08f), (0.92f - i * 0.22f, 0), (0, 1.15f)],
                c.Shade(1.08f + i * 0.06f),
                i * 0.4f
            );
        m.Motion = 0;
    }

    public static void Bush(this MeshKit m, float x, float z, float size, Paint c)
    {
        m.LumpyBall(x, size * 0.35f, z, size * 0.55f, c, 0.75f);
        // Only paints with more green than red get flowers, so an autumn bush stays plain.
        if (c.G > c.R)
            for (int i = 0; i < 3; i++)
                m.Prism(
                    x + m.GetRandom(-0.3f, 0.3f) * size,
                    size * 0.62f,
                    z + m.GetRandom(0, 0.4f) * size,
                    4,
                    0.07f,
                    0.06f,
                    i == 1 ? Paint.Ochre : Paint.Blossom
                );
    }
}
