/*
 * Draws a coral as five bent branches around a common foot, each with a side twig, in units that
 * the transform scales to the wanted size. The landscape picks one of the three paints by index.
 */
namespace Korvo.ContentBuilder.Models;

using static System.MathF;

/// <summary>The corals of the sea cave.</summary>
static class Corals
{
    public static readonly Paint[] Paints = [Paint.Blossom, Paint.Violet.Mix(Paint.Blossom, 0.4f), Paint.Autumn];

    public static void Coral(this MeshKit m, float x, float z, float size, Paint paint)
    {
        using var _ = m.Transform(x, 0, z, scale: size);
        for (int i = 0; i < 5; i++)
        {
            // An angle in radians: 1.26 is about a fifth of a turn, so the five branches spread
            // evenly.
            float lean = i * 1.26f;
            float height = 1 + 0.35f * Sin(i * 2.1f);
            var dx = Cos(lean);
            var dz = Sin(lean);
            m.Tube(
                paint.Glow(0.35f),
                5,
                [
                    (0, 0, 0, 0.16f),
                    (dx * 0.3f, height * 0.5f, dz * 0.3f, 0.12f),
                    (dx * 0.42f, height, dz * 0.42f, 0.09f),
                ],
                paint.Shade(1.3f).Glow(0.7f)
            );
            // The twig starts at the middle point of the branch above, so both must change
            // together or the twig comes loose.
            m.Tube(
                paint.Glow(0.35f),
                4,
                [(dx * 0.3f, height * 0.5f, dz * 0.3f, 0.09f), (dx * 0.75f, height * 0.85f, dz * 0.6f, 0.07f)],
                paint.Shade(1.3f).Glow(0.7f)
            );
        }
    }
}
