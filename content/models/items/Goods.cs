/*
 * Draws small goods, from a ring to a treasure chest, by adding simple solids to the MeshKit that
 * the caller passes in. The methods return nothing, so the kit holds the whole result. ItemModels
 * reaches the goods through its table, while Log and Lid do the repeated work for Wood and Chest.
 * Positions inside a Transform block are relative to it, so a shape moved out of its using changes
 * place. Ring and Ore also set the kit's BrightnessVariation, which stays set after they return.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Simple models of items, for scenery and pictures.</summary>
public static class Goods
{
    public static void Ring(MeshKit m, Paint metal, Paint gem)
    {
        m.BrightnessVariation = 0;
        const int n = 14;
        // The last segment ends at i + 1 = 14, a full turn, so the band closes on its starting
        // point without a special case.
        for (int i = 0; i < n; i++)
        {
            float a = i * 2 * PI / n;
            float b = (i + 1) * 2 * PI / n;
            m.Rod(new(0.3f * Cos(a), 0.3f * Sin(a), 0), new(0.3f * Cos(b), 0.3f * Sin(b), 0), 0.065f, 0.065f, metal, 6);
        }
        m.Prism(0, 0.30f, 0, 6, 0.15f, 0.1f, metal.Shade(0.85f), 1.2f);
        m.Lathe(0, 0.38f, 0, 6, gem.Glow(0.25f), [(0.10f, 0), (0.17f, 0.09f), (0.11f, 0.19f)]);
    }

    public static void Potion(MeshKit m, Paint liquid, bool tall = false)
    {
        if (tall)
        {
            (float, float)[] bottle = [(0.16f, 0), (0.22f, 0.06f), (0.20f, 0.44f), (0.1f, 0.58f)];
            m.Lathe(0, 0, 0, 8, liquid.Glow(0.3f), bottle, liquid.Shade(1.25f).Glow(0.2f));
        }
        else
        {
            (float, float)[] flask = [(0.16f, 0), (0.31f, 0.14f), (0.32f, 0.28f), (0.2f, 0.46f), (0.1f, 0.54f)];
            m.Lathe(0, 0, 0, 8, liquid.Glow(0.3f), flask, liquid.Shade(1.25f).Glow(0.2f));
        }
        // The neck starts 0.02 below the top of the glass, which is at 0.58 or 0.54, so that no
        // gap shows. Change it together with the last row of the profile.
        float top = tall ? 0.56f : 0.52f;
        m.Lathe(0, top, 0, 8, Paint.Steel.Shade(1.15f), [(0.10f, 0), (0.09f, 0.12f), (0.14f, 0.14f), (0.14f, 0.18f)]);
        m.Prism(0, top + 0.16f, 0, 7, 0.09f, 0.13f, Paint.Leather, 1.15f);
        m.Box(-0.12f, tall ? 0.2f : 0.24f, tall ? 0.17f : 0.25f, 0.05f, 0.13f, 0.04f, Paint.White.Glow(0.7f));
    }

    public static void Ore(MeshKit m, Paint vein)
    {
        m.BrightnessVariation = 0.1f;
        m.LumpyBall(0, 0.24f, 0, 0.34f, Paint.Iron, 0.8f);
        m.LumpyBall(0.28f, 0.15f, 0.16f, 0.2f, Paint.StoneDark);
        m.LumpyBall(-0.28f, 0.14f, 0.14f, 0.18f, Paint.Iron);
        var nuggets = new[]
        {
            (0.02f, 0.38f, 0.22f, 0.17f),
            (-0.2f, 0.26f, 0.25f, 0.13f),
            (0.22f, 0.26f, 0.28f, 0.14f),
            (0.1f, 0.52f, 0.02f, 0.14f),
            (-0.12f, 0.1f, 0.34f, 0.1f),
        };
        foreach (var (x, y, z, s) in nuggets)
            m.Ellipsoid(x, y, z, s, s, s, vein.Glow(0.2f), 2, 5, 3);
        // Leaves 0.05 for whatever is drawn next on this kit, not the value from before the call.
        m.BrightnessVariation = 0.05f;
    }

    public static void Log(MeshKit m, float x, float y, float z, float length, float radius)
    {
        // Three nested rods form rings on the cut ends. With a length of 0.8 they end 0.40, 0.41
        // and 0.42 from the middle, so the thinner ones show; with equal lengths their end faces
        // would share one plane.
        m.Rod(new(x, y, z - length / 2), new(x, y, z + length / 2), radius, radius, Paint.Timber, 8);
        m.Rod(
            new(x, y, z - length / 2 - 0.01f),
            new(x, y, z + length / 2 + 0.01f),
            radius * 0.8f,
            radius * 0.8f,
            Paint.Plaster.Shade(0.92f),
            8
        );
        m.Rod(
            new(x, y, z - length / 2 - 0.02f),
            new(x, y, z + length / 2 + 0.02f),
            radius * 0.4f,
            radius * 0.4f,
            Paint.Plank,
            8
        );
    }

    public static void Wood(MeshKit m)
    {
        using (m.Transform(0, 0, 0, 28))
        {
            Log(m, -0.18f, 0.17f, 0, 0.8f, 0.17f);
            Log(m, 0.18f, 0.17f, 0.04f, 0.8f, 0.17f);
            // With a radius of 0.17 the lower logs rest on y = 0. This one is sqrt(0.18² + 0.29²)
            // = 0.34 from their axes, which is two radii, so it lies in the groove and touches
            // both.
            Log(m, 0, 0.46f, 0.02f, 0.8f, 0.17f);
            m.Box(0, 0, 0.12f, 0.74f, 0.02f, 0.1f, Paint.Linen);
        }
    }

    public static void Leather(MeshKit m)
    {
        Vector2[] half =
        [
            new(0.06f, -0.52f),
            new(0.2f, -0.36f),
            new(0.42f, -0.48f),
            new(0.5f, -0.3f),
            new(0.33f, -0.12f),
            new(0.34f, 0.14f),
            new(0.5f, 0.3f),
            new(0.44f, 0.45f),
            new(0.2f, 0.38f),
            new(0.13f, 0.52f),
        ];
        // The right half runs from bottom to top, so its mirror image must run back down to give
        // one closed outline of 20 points. No point has x = 0, so none occurs twice.
        Vector2[] hide = [.. half, .. half.Reverse().Select(p => new Vector2(-p.X, p.Y))];
        m.Plate(hide, 0.08f, Paint.Leather.Shade(0.8f), 0, Paint.Plaster);
        using (m.Transform(0, 0, 0.04f, 0, 0.8f))
            m.Plate(hide, 0.05f, Paint.Leather.Shade(1.2f), 0.03f);
    }

    public static void Gem(MeshKit m, Paint c) =>
        m.Lathe(
            0,
            0,
            0,
            6,
            c.Glow(0.15f),
            [(0, 0), (0.4f, 0.40f), (0.38f, 0.46f), (0.22f, 0.6f)],
            c.Shade(1.35f).Glow(0.15f),
            0.2f
        );

    public static void Scroll(MeshKit m, Paint seal)
    {
        m.Box(0, -0.3f, 0, 0.56f, 0.62f, 0.04f, Paint.Bone);
        foreach (float y in new[] { -0.34f, 0.34f })
        {
            m.Rod(new(-0.32f, y, 0.03f), new(0.32f, y, 0.03f), 0.09f, 0.09f, Paint.Plaster.Shade(0.93f), 8);
            m.Rod(new(-0.4f, y, 0.03f), new(0.4f, y, 0.03f), 0.05f, 0.05f, Paint.Red, 6);
        }
        // Each line is 0.06 shorter and its centre moves left by half of that, so the left edges
        // stay aligned at -0.2, as in written text.
        for (int i = 0; i < 3; i++)
            m.Box(-0.03f * i, 0.13f - i * 0.1f, 0.025f, 0.4f - i * 0.06f, 0.035f, 0.02f, Paint.Timber);
        m.Ellipsoid(0.14f, -0.18f, 0.04f, 0.17f, 0.17f, 0.08f, seal, 2, 8, 4);
    }

    public static void Chest(MeshKit m, bool open = false)
    {
        m.Box(0, 0, 0, 0.9f, 0.42f, 0.58f, Paint.Plank, 0.03f);
        foreach (float x in new[] { -0.34f, 0.34f })
            m.Box(x, -0.01f, 0, 0.1f, 0.44f, 0.62f, Paint.Gold, 0.02f);
        m.Box(0, 0.34f, 0, 0.94f, 0.08f, 0.62f, Paint.Gold, 0.02f);
        if (open)
        {
            m.Box(0, 0.38f, 0, 0.78f, 0.06f, 0.46f, Paint.Ember);
            for (int i = 0; i < 12; i++)
            {
                float x = m.GetRandom(-0.3f, 0.3f);
                // The ember slab ends at 0.44. The lowest coin spans 0.42 to 0.45 and still shows,
                // while the highest starts at 0.47.
                float y = 0.42f + m.GetRandom(0, 0.05f);
                float z = m.GetRandom(-0.15f, 0.18f);
                m.Prism(x, y, z, 7, 0.09f, 0.03f, Paint.Gold.Glow(0.2f));
            }
        }
        // The origin moves to the hinge, at the back edge of the box. Open and closed differ only
        // in the tilt of -65 degrees, which swings the front of the lid up and back.
        using (open ? m.Transform(0, 0.42f, -0.29f, 0, 1, -65) : m.Transform(0, 0.42f, -0.29f))
        {
            Lid(m, 0, 0.9f, 0, Paint.Plank.Shade(1.08f));
            Lid(m, -0.34f, 0.1f, 0.02f, Paint.Gold);
            Lid(m, 0.34f, 0.1f, 0.02f, Paint.Gold);
        }
        m.Box(0, 0.28f, 0.3f, 0.16f, 0.2f, 0.07f, Paint.Steel, 0.03f);
        m.Box(0, 0.34f, 0.335f, 0.04f, 0.08f, 0.01f, Paint.Ink);
    }

    /// <summary>The arched lid of a chest, or a band around it that stands out a little.</summary>
    static void Lid(MeshKit m, float x, float width, float above, Paint paint)
    {
        // Six points from 0 to 180 degrees make the arch, with its highest facet between i = 2 and
        // i = 3. The turn by 90 degrees below lays the plate's thickness along x, and 0.29 puts
        // the middle of the arch over the chest, since the hinge is at z = -0.29.
        var half = new Vector2[6];
        for (int i = 0; i < half.Length; i++)
            half[i] = new((0.3f + above) * Cos(PI * i / 5), (0.28f + above) * Sin(PI * i / 5));
        using (m.Transform(x, 0, 0.29f, 90))
            m.Plate(half, width, paint, 0, paint);
    }
}
