/*
 * Extends MeshKit with plants and crystals that are put together from a few primitive shapes. Some
 * draw at the current origin and leave the placing to the caller. Others take x and z and open a
 * transform, which ends with its using, so the caller's transform is in force again afterwards.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The plants and crystals outside the town, for arenas and maps.</summary>
public static class WildPlants
{
    /// <summary>
    /// Blades vary from 0.7 to 1.2 times the height: 0.35 gives 0.245 to 0.42.
    /// </summary>
    public static void Tuft(this MeshKit m, Paint paint, float height)
    {
        for (int i = 0; i < 4; i++)
        {
            float x = m.GetRandom(-0.25f, 0.25f);
            float z = m.GetRandom(-0.2f, 0.2f);
            m.Prism(x, 0, z, 3, 0.07f, height * m.GetRandom(0.7f, 1.2f), paint, 0);
        }
    }

    /// <summary>A flower that is recognisable from above, and from the side behind a battle's winners.</summary>
    public static void Flower(this MeshKit m, Paint petals)
    {
        m.Prism(0, 0, 0, 3, 0.025f, 0.34f, Paint.Leaf.Glow(0.25f));
        m.Prism(0, 0.3f, 0, 5, 0.04f, 0.1f, petals.Glow(0.25f), 3.4f);
        m.Prism(0, 0.4f, 0, 4, 0.06f, 0.03f, Paint.Ochre.Glow(0.25f), 0.6f);
    }

    public static void Toadstool(this MeshKit m, float x, float z, float size, Paint cap)
    {
        // The transform scales by size, so the numbers below describe a toadstool of size 1.
        using var _ = m.Transform(x, 0, z, m.GetRandom(0, 360), size, m.GetRandom(-8, 8));
        m.Prism(0, 0, 0, 6, 0.2f, 0.8f, Paint.Bone, 0.7f);
        (float, float)[] dome = [(0.2f, 0), (0.66f, 0.04f), (0.52f, 0.32f), (0.15f, 0.48f)];
        // The cap starts at 0.7, below the stem's top at 0.8, so that no gap opens between them.
        m.Lathe(0, 0.7f, 0, 8, cap.Shade(0.85f), dome, cap.Shade(1.15f));
        // Small toadstools, such as those of 0.45, go without spots. Even spots lie 0.3 from the
        // axis and odd ones 0.46, a little lower on the dome.
        if (size > 0.8f)
            m.RepeatAround(
                5,
                i => m.Prism(0.3f + i % 2 * 0.16f, 1.08f - i % 2 * 0.08f, 0, 5, 0.09f, 0.06f, Paint.Linen.Glow(0.3f))
            );
    }

    public static void DeadTree(this MeshKit m, float x, float z)
    {
        var bark = Paint.TimberDark.Mix(Paint.Night, 0.5f);
        using var _ = m.Transform(x, 0, z);
        m.Tube(
            bark,
            5,
            [(0, 0, 0, 0.42f), (0.15f, 1.2f, 0, 0.24f), (-0.2f, 2.4f, 0.1f, 0.15f), (0.2f, 3.4f, 0, 0.02f)]
        );
        // The branches start at heights of 1.1, 1.55 and 2.
        m.RepeatAround(
            3,
            i =>
                m.Tube(
                    bark,
                    4,
                    [
                        (0, 1.1f + i * 0.45f, 0, 0.13f),
                        (0.8f, 1.5f + i * 0.45f, 0, 0.09f),
                        (1.1f, 2.2f + i * 0.45f, 0.2f, 0.02f),
                    ]
                )
        );
    }

    public static void Crystals(this MeshKit m, float x, float z, float size, Paint paint)
    {
        for (int i = -1; i <= 1; i++)
            using (m.Transform(x + i * 0.1f * size, 0, z, 0, size * (i == 0 ? 1.3f : 0.9f), 6, i * -28))
                m.Lathe(0, 0, 0, 5, paint.Glow(0.45f), [(0.1f, 0), (0.15f, 0.42f), (0, 0.65f)]);
    }

    public static void SnowyPine(this MeshKit m, float x, float z, float size)
    {
        using var _ = m.Transform(x, 0, z, 0, size);
        m.Prism(0, 0, 0, 5, 0.15f, 0.6f, Paint.Timber);
        for (int i = 0; i < 3; i++)
        {
            m.Prism(0, 0.4f + i * 0.62f, 0, 7, 0.92f - i * 0.22f, 1.15f, Paint.Pine, 0);
            // Snow has to be wider than the green at the same height. In the lowest tier the green
            // narrows from 0.92 to about 0.62 at y = 0.78, where the snow starts with 0.68. Its
            // tip at 1.6 also passes the green one at 1.55.
            m.Prism(0, 0.78f + i * 0.62f, 0, 7, 0.68f - i * 0.15f, 0.82f, Paint.White, 0);
        }
    }
}
