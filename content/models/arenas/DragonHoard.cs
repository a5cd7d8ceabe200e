/*
 * Draws the treasure and scrap of the lair as extension methods on the mesh kit. Heap is built
 * from the smaller pieces: it places swords, coins and shields on a mound, while the landscape
 * also scatters swords and coins on their own. Each method works inside its own transform or from
 * the given x and z, so a caller can place it anywhere.
 */
namespace Korvo.ContentBuilder.Models;

using static System.MathF;

/// <summary>The objects in a dragon's lair.</summary>
static class DragonHoard
{
    public static readonly Paint Gold = Paint.Gold.Shade(0.86f);
    public static readonly Paint Scrap = Paint.Iron.Shade(1.15f);

    /// <summary>A heap of gold with swords, shields and coins.</summary>
    public static void Heap(this MeshKit m, float x, float z, float size)
    {
        using var _ = m.Transform(x, 0, z);
        (float, float)[] heap =
        [
            (size, 0),
            (size * 0.72f, size * 0.3f),
            (size * 0.34f, size * 0.58f),
            (0.05f, size * 0.7f),
        ];
        m.Lathe(0, -0.05f, 0, 12, Gold, heap, Paint.Gold);
        // The angle step of 2.4 radians keeps the nine objects from lining up. They move outwards
        // from 0.25 to 0.81 of the size, and the height falls with the distance to follow the
        // slope: for size 1 it is 0.475 at the innermost object, where the mound is about 0.57
        // high, and 0.15 at the outermost. The objects so rest at the surface or a little below
        // it.
        for (int i = 0; i < 9; i++)
        {
            float angle = i * 2.4f;
            float far = size * (0.25f + 0.07f * i);
            using (m.Transform(far * Cos(angle), size * 0.62f - far * 0.58f, far * Sin(angle)))
                if (i % 3 == 0)
                    m.LostSword(0, 0, 1.1f, 22 * Cos(angle) + 8);
                else if (i % 3 == 1)
                    m.Coins(0, 0, 0.5f);
                else
                    Shield(m, i * 50, i % 2 == 0 ? Paint.Red : Paint.Teal);
        }
    }

    /// <summary>
    /// The size only sets how far the five coins lie apart; their own measures stay fixed. Their
    /// heights repeat as 0.06, 0.11 and 0.16.
    /// </summary>
    public static void Coins(this MeshKit m, float x, float z, float size)
    {
        for (int i = 0; i < 5; i++)
        {
            var gold = Paint.Gold.Shade(0.9f + i * 0.04f);
            m.Prism(
                x + size * Cos(i * 1.9f) * 0.7f,
                0,
                z + size * Sin(i * 1.9f) * 0.7f,
                7,
                0.13f,
                0.06f + 0.05f * (i % 3),
                gold
            );
        }
    }

    static void Shield(MeshKit m, float yaw, Paint paint)
    {
        using var _ = m.Transform(0, 0.1f, 0, yaw, pitch: -50);
        m.Lathe(0, 0, 0, 8, paint, [(0.45f, 0), (0.36f, 0.1f), (0.1f, 0.2f)], Scrap);
    }

    /// <summary>
    /// The sword stands on its blade, which starts 0.1 below the ground. The blade takes 72% of the
    /// length, and guard and grip follow above it: for a length of 1.1 the guard sits at 0.79 and
    /// the grip ends at 1.1.
    /// </summary>
    public static void LostSword(this MeshKit m, float x, float z, float length, float lean)
    {
        using var _ = m.Transform(x, -0.1f, z, roll: lean);
        m.Box(0, 0, 0, 0.15f, length * 0.72f, 0.05f, Paint.Steel);
        m.Box(0, length * 0.72f, 0, 0.5f, 0.09f, 0.11f, Paint.Gold.Shade(0.8f));
        m.Rod(new(0, length * 0.75f, 0), new(0, length, 0), 0.05f, 0.05f, Paint.Leather, 5);
    }

    /// <summary>
    /// The teeth reach 1.14 radii from the centre, which is only 0.85 radii above the ground, so
    /// the lowest ones are sunk into it. Three spokes across the whole wheel look like six.
    /// </summary>
    public static void Cog(this MeshKit m, float x, float z, float radius)
    {
        using var _ = m.Transform(x, radius * 0.85f, z, roll: 12);
        m.Torus(0, 0, 0, radius * 0.8f, radius * 0.16f, Scrap, 12);
        for (int tooth = 0; tooth < 10; tooth++)
            using (m.Transform(0, 0, 0, roll: tooth * 36))
                m.Box(0, radius * 0.88f, 0, radius * 0.26f, radius * 0.26f, radius * 0.24f, Scrap.Shade(0.9f));
        for (int spoke = 0; spoke < 3; spoke++)
            using (m.Transform(0, 0, 0, roll: spoke * 60))
                m.Box(0, -radius * 0.75f, 0, radius * 0.16f, radius * 1.5f, radius * 0.12f, Scrap.Shade(0.8f));
    }
}
