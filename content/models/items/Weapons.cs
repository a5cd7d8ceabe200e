/*
 * Draws weapons and shields on the MeshKit of the caller, with paints as parameters so that one
 * shape can serve several items. Blades share Blade, and Grip adds a handle with its pommel.
 * Swords, axes, hammers and staffs stand along +Y, but Arrow points along +z, Bow has its string
 * on the -z side, and the shields face +z. Stretch and Transform act until their using ends, so
 * what is drawn inside depends on that scope.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Simple weapons, for scenery and pictures. The grip is at the origin, and the point is along +Y.</summary>
public static class Weapons
{
    /// <summary>
    /// A blade with a ridge in the middle, from pairs of half width and height. The two facets of each side are lit
    /// differently.
    /// </summary>
    public static void Blade(MeshKit m, Paint c, float thickness, params (float w, float y)[] profile)
    {
        // Four sides give the cross section of a diamond, and the stretch flattens it along z
        // without changing widths or heights. A profile that ends with a half width of 0 closes in
        // a point.
        using (m.Stretch(1, 1, thickness))
            m.Lathe(0, 0, 0, 4, c, profile, null, 0);
    }

    static void Grip(MeshKit m, float bottom, float top, Paint wrap, Paint pommel)
    {
        // The top must be above the bottom, as the difference is the height. Callers let it end
        // 0.01 inside the guard or just below its centre, so that the joint is hidden.
        m.Prism(0, bottom, 0, 6, 0.035f, top - bottom, wrap);
        m.Ellipsoid(0, bottom, 0, 0.12f, 0.11f, 0.12f, pommel, 2, 6, 3);
    }

    public static void Sword(MeshKit m, Paint metal, Paint accent)
    {
        Grip(m, -0.13f, 0.09f, Paint.Leather.Shade(0.8f), accent);
        m.Box(0, 0.08f, 0, 0.36f, 0.08f, 0.12f, accent, 0.03f);
        m.Ellipsoid(0, 0.12f, 0, 0.13f, 0.13f, 0.15f, Paint.Red, 2, 6, 3);
        Blade(m, metal, 0.34f, (0.085f, 0.15f), (0.10f, 0.30f), (0.115f, 0.78f), (0, 1.02f));
    }

    public static void Greatsword(MeshKit m, Paint metal, Paint accent)
    {
        Grip(m, -0.2f, 0.12f, Paint.Violet.Shade(0.7f), accent);
        foreach (int s in new[] { -1, 1 })
            m.Rod(new(0, 0.13f, 0), new(s * 0.26f, 0.24f, 0), 0.06f, 0.03f, accent, 5);
        Blade(m, metal, 0.3f, (0.10f, 0.16f), (0.17f, 0.36f), (0.12f, 0.5f), (0.16f, 0.95f), (0, 1.25f));
        // A glowing core that shows on both faces. At y = 0.45 it is 0.055 * 1.3 = 0.07 deep
        // against about 0.04 for the steel, yet narrower, so the cutting edges stay metal.
        Blade(m, Paint.Water.Glow(0.7f), 1.3f, (0.02f, 0.26f), (0.055f, 0.45f), (0.05f, 0.85f), (0, 1.05f));
    }

    public static void Dagger(MeshKit m, Paint metal, Paint accent)
    {
        Grip(m, -0.1f, 0.07f, Paint.Ink, accent);
        m.Box(0, 0.06f, 0, 0.2f, 0.05f, 0.09f, accent, 0.02f);
        Blade(m, metal, 0.34f, (0.06f, 0.1f), (0.08f, 0.3f), (0, 0.56f));
    }

    public static void Axe(MeshKit m, Paint metal, Paint accent, bool twin = false)
    {
        m.Prism(0, -0.3f, 0, 6, 0.045f, 1.15f, Paint.Timber);
        m.Prism(0, -0.3f, 0, 6, 0.065f, 0.1f, accent);
        m.Prism(0, -0.02f, 0, 6, 0.055f, 0.2f, Paint.Red.Shade(0.7f));
        m.Box(0, 0.5f, 0, 0.16f, 0.26f, 0.16f, accent, 0.03f);
        // A stretch of -1 along x mirrors the same outline for the second blade. The inner edge at
        // x = 0.05 lies within the socket, which reaches to 0.08.
        foreach (int s in twin ? new[] { 1, -1 } : [1])
            using (m.Stretch(s, 1, 1))
            {
                m.Plate(
                    [
                        new(0.05f, 0.54f),
                        new(0.22f, 0.46f),
                        new(0.34f, 0.28f),
                        new(0.45f, 0.48f),
                        new(0.47f, 0.68f),
                        new(0.42f, 0.88f),
                        new(0.30f, 0.98f),
                        new(0.2f, 0.78f),
                        new(0.05f, 0.74f),
                    ],
                    0.06f,
                    metal,
                    0.035f,
                    Paint.Steel.Shade(1.15f),
                    new(0.24f, 0.63f)
                );
            }
        // Sits at the back face of the socket, which a second blade would cover.
        if (!twin)
            m.Prism(-0.08f, 0.62f, 0, 4, 0.05f, 0.01f, accent);
    }

    public static void Hammer(MeshKit m, Paint metal, Paint accent)
    {
        m.Prism(0, -0.3f, 0, 6, 0.045f, 1.0f, Paint.Timber);
        m.Prism(0, -0.3f, 0, 6, 0.065f, 0.1f, accent);
        m.Box(0, 0.52f, 0, 0.56f, 0.34f, 0.34f, metal, 0.07f);
        // Narrower than the head but 0.04 taller and deeper and starting 0.02 lower, so it shows
        // as a band on the top, bottom, front and back.
        m.Box(0, 0.50f, 0, 0.16f, 0.38f, 0.38f, accent, 0.03f);
    }

    /// <summary>A bow with its grip at the origin and its string towards -z.</summary>
    public static void Bow(MeshKit m, Paint wood, Paint accent)
    {
        for (int i = -5; i < 5; i++)
        {
            // The division must be in floats. Whole numbers would give 0 for -4 to 4 and collapse
            // the curve.
            float a = i / 5f;
            float b = (i + 1) / 5f;
            // Only the outermost segments, i = -5 and i = 4, give 4.5 and get the accent. The two
            // in the middle become the leather grip.
            var paint = Abs(i + 0.5f) > 4 ? accent : wood;
            if (i is -1 or 0)
                paint = Paint.Leather;
            m.Rod(At(a), At(b), Thickness(a), Thickness(b), paint, 5);
        }
        m.Rod(At(-1), At(1), 0.010f, 0.010f, Paint.Linen, 3);

        // t runs from -1 to 1 along the bow. The middle is at z = 0.12 and the ends at 0.12 - 0.30
        // + 0.07 = -0.11, where the string is. The sixth power hardly matters near the grip, but
        // bends the tips forward again.
        static Vector3 At(float t) => new(0, t * 0.62f, 0.12f - 0.30f * t * t + 0.07f * Pow(Abs(t), 6));
        static float Thickness(float t) => 0.05f * (1.1f - Abs(t) * 0.6f);
    }

    public static void Arrow(MeshKit m)
    {
        m.Rod(new(0, 0, -0.35f), new(0, 0, 0.45f), 0.014f, 0.014f, Paint.Plank, 4);
        m.Rod(new(0, 0, 0.42f), new(0, 0, 0.56f), 0.05f, 0.002f, Paint.Steel, 4);
        m.Box(0, -0.05f, -0.32f, 0.015f, 0.1f, 0.14f, Paint.Red);
    }

    public static void CrystalStaff(MeshKit m, Paint gem, Paint accent, float shaft = 0.55f)
    {
        m.Rod(new(0, -shaft, 0), new(0, 0.62f, 0), 0.04f, 0.05f, Paint.Timber);
        // Each turn ends with its using, so the prongs stand at 0, 120 and 240 degrees and the
        // angles don't add up.
        for (int i = 0; i < 3; i++)
            using (m.Transform(0, 0.6f, 0, i * 120))
            {
                m.Rod(new(0, 0, 0), new(0.13f, 0.13f, 0), 0.045f, 0.035f, accent, 5);
                m.Rod(new(0.13f, 0.13f, 0), new(0.09f, 0.32f, 0), 0.035f, 0.01f, accent, 5);
            }
        m.Lathe(0, 0.66f, 0, 6, gem.Glow(0.55f), [(0, 0), (0.10f, 0.14f), (0.08f, 0.26f), (0, 0.44f)]);
    }

    public static void SunStaff(MeshKit m, Paint accent, float shaft = 0.55f)
    {
        m.Rod(new(0, -shaft, 0), new(0, 0.62f, 0), 0.035f, 0.035f, Paint.Linen);
        m.Prism(0, 0.55f, 0, 6, 0.06f, 0.08f, accent);
        m.Ellipsoid(0, 0.80f, 0, 0.22f, 0.22f, 0.22f, Paint.Ember.Glow(0.7f), 2, 8, 5);
        // The rays turn around the centre of the ball at y = 0.80. Even ones reach 0.30 and odd
        // ones 0.23, so long and short alternate; an odd number of rays would put two long ones
        // side by side.
        for (int i = 0; i < 8; i++)
            using (m.Transform(0, 0.80f, 0, 0, 1, 0, i * 45))
                m.Rod(new(0, 0.12f, 0), new(0, i % 2 == 0 ? 0.30f : 0.23f, 0), 0.04f, 0.005f, accent, 4);
    }

    public static void RoundShield(MeshKit m, Paint paint, Paint metal)
    { // face along +Z
        // Lasts until the method returns. The shield is built lying flat, with its face towards
        // +y, and this turns all of it to +z.
        using var _ = m.Transform(0, 0, 0, 0, 1, 90);
        m.Lathe(0, 0, 0, 10, metal, [(0.36f, -0.02f), (0.38f, 0.03f), (0.33f, 0.06f)]);
        for (int i = 0; i < 10; i++)
        {
            Vector3 a = Solids.Circle(10, 0.33f, 0.06f, 0.5f)[i];
            Vector3 b = Solids.Circle(10, 0.33f, 0.06f, 0.5f)[(i + 1) % 10];
            // The comparisons bind tighter than ^. Facets 0 to 2 and 8 to 9 get the paint and 3 to
            // 7 the linen, so as 9 is next to 0, the face is split into two halves.
            m.Triangle(a, b, new(0, 0.11f, 0), i / 5 % 2 == 0 ^ i % 5 > 2 ? paint : Paint.Linen);
        }
        m.Lathe(0, 0.06f, 0, 8, Paint.Gold, [(0.13f, 0), (0.11f, 0.06f), (0, 0.12f)]);
    }

    public static void KiteShield(MeshKit m, Paint paint, Paint metal)
    {
        Vector2[] o =
        [
            new(0, -0.5f),
            new(0.26f, -0.12f),
            new(0.31f, 0.26f),
            new(0, 0.36f),
            new(-0.31f, 0.26f),
            new(-0.26f, -0.12f),
        ];
        m.Plate(o, 0.07f, metal, 0.02f, null, new(0, 0));
        // The same outline at 0.82 of its size, so a rim of metal stays visible. At the bottom it
        // ends at -0.5 * 0.82 + 0.01 = -0.40, which leaves 0.1.
        using (m.Transform(0, 0.01f, 0.02f, 0, 0.82f))
            m.Plate(o, 0.08f, paint, 0.06f, null, new(0, 0.04f));
        using (m.Transform(0, 0.03f, 0.10f))
            m.Plate(
                [
                    new(0, -0.16f),
                    new(0.05f, -0.04f),
                    new(0.15f, 0),
                    new(0.05f, 0.04f),
                    new(0, 0.16f),
                    new(-0.05f, 0.04f),
                    new(-0.15f, 0),
                    new(-0.05f, -0.04f),
                ],
                0.04f,
                Paint.Gold,
                0.04f
            );
    }
}
