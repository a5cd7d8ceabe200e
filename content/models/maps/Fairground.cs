/*
 * Holds the paints and models that FairMap and the fair's card in ActivityPictures have in common.
 * The methods keep no state: each adds its shapes to the kit it is given, around that kit's
 * current origin, so the caller sets the place and the turn with a transform first. Parts that
 * come in pairs are written once, for one side, and doubled by Mirror.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static Paint;

/// <summary>The objects of the Snow Fair in metres, for its map, its arena and its card.</summary>
static class Fairground
{
    public static readonly Paint Snow = White.Mix(Steel, 0.22f);
    public static readonly Paint Ice = Foam.Mix(Water, 0.4f);
    /// <summary>
    /// Inside this class, the plain name Ginger means this field and hides the one from Paint,
    /// which is why Snowman writes Paint.Ginger for the nose.
    /// </summary>
    public static readonly Paint Ginger = Earth.Mix(Ochre, 0.25f);

    public static void Snowman(MeshKit m, float size, Paint scarf)
    {
        // The measures below are for size 1, where the hat ends at 2.36 + 0.45 = 2.81 m. This
        // transform scales them all until the method returns.
        using var _ = m.Transform(0, 0, 0, 0, size);
        foreach (var (y, wide) in new[] { (0.55f, 1.3f), (1.4f, 0.95f), (2.05f, 0.7f) })
            m.Ball(0, y, 0, wide, White, 10);
        m.Prism(0, 1.7f, 0, 10, 0.4f, 0.14f, scarf);
        m.Box(0.25f, 1.2f, 0.38f, 0.18f, 0.6f, 0.08f, scarf);
        // The nose starts inside the head, which hides its open end, and its last radius of 0
        // makes the tip.
        m.Tube(Paint.Ginger, 5, [(0, 2.05f, 0.3f, 0.08f), (0, 2, 0.75f, 0)]);
        m.Mirror(() =>
        {
            m.Ball(0.14f, 2.18f, 0.31f, 0.1f, Ink, 5);
            m.Tube(Timber, 4, [(0.4f, 1.5f, 0, 0.05f), (1, 1.9f, 0.1f, 0.03f)]);
        });
        m.Prism(0, 2.33f, 0, 10, 0.42f, 0.07f, Ink);
        m.Prism(0, 2.36f, 0, 10, 0.27f, 0.45f, Ink);
    }

    public static void Carousel(MeshKit m)
    {
        // Must stay even: the paints alternate by i % 2, so with an odd number two equal stripes
        // would meet where the circle closes.
        const int sides = 12;
        m.Prism(0, 0, 0, sides, 2.9f, 0.35f, Red);
        m.Prism(0, 0.35f, 0, sides, 2.7f, 0.05f, Plank);
        m.Prism(0, 0.35f, 0, 8, 0.5f, 2.9f, Linen);
        m.RepeatAround(
            6,
            i =>
            {
                // Neighbouring horses hang at 0.95 and 1.35 m. Neck, head and saddle are measured
                // from this height, so they move with the body.
                float up = 0.95f + i % 2 * 0.4f;
                m.Prism(1.9f, 0.4f, 0, 5, 0.05f, 2.7f, Gold);
                m.Ellipsoid(1.9f, up, 0, 0.45f, 0.5f, 1, i % 2 == 0 ? White : Ochre, 2.4f, 7, 4);
                m.Tube(
                    i % 2 == 0 ? White : Ochre,
                    5,
                    [(1.9f, up + 0.1f, 0.4f, 0.16f), (1.9f, up + 0.6f, 0.62f, 0.13f), (1.9f, up + 0.55f, 0.9f, 0.08f)]
                );
                m.Box(1.9f, up + 0.22f, -0.05f, 0.5f, 0.1f, 0.4f, i % 2 == 0 ? Red : Teal);
            }
        );
        // Both circles need the same number of sides and the same last argument, because the loop
        // joins corners with equal indices. The modulo leads the last side, 11, back to corner 0.
        Vector3[] rim = Solids.Circle(sides, 3.1f, 3, 0.5f);
        Vector3[] edge = Solids.Circle(sides, 3.1f, 3.45f, 0.5f);
        for (int i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            var stripe = i % 2 == 0 ? Red : Linen;
            m.Quad(rim[i], rim[next], edge[next], edge[i], i % 2 == 0 ? Gold : Red);
            m.Triangle(edge[i], edge[next], new(0, 5, 0), stripe);
        }
        m.Ball(0, 5.1f, 0, 0.5f, Gold, 8);
    }

    public static void Gingerbread(HouseKit house)
    {
        var m = house.Kit;
        m.Box(0, 0, 0, 3, 2, 2.4f, Ginger, 0.12f);
        // The gable is 3.6 m wide and 2.8 m deep on walls of 3 by 2.4 m, so the roof juts out by
        // 0.3 m at the sides and 0.2 m at front and back.
        using (m.Transform(0, 2, 0))
            m.Plate([new(-1.8f, 0), new(1.8f, 0), new(0, 1.7f)], 2.8f, Ginger.Shade(0.9f), 0, White);
        m.Box(0, 0, 1.2f, 0.9f, 1.4f, 0.1f, Ink);
        m.Mirror(() =>
        {
            m.Box(1, 0.8f, 1.2f, 0.5f, 0.6f, 0.1f, Ember);
            m.Tube(
                White,
                6,
                [
                    (1.9f, 0, 1.5f, 0.12f),
                    (1.9f, 1.5f, 1.5f, 0.12f),
                    (1.75f, 1.85f, 1.5f, 0.12f),
                    (1.5f, 1.75f, 1.5f, 0.12f),
                ],
                Red
            );
            // Each sweet is 0.52 m further in and 0.5 m higher than the last, which nearly matches
            // the slope of the roof, 1.7 m up over 1.8 m.
            for (int i = 0; i < 3; i++)
                m.Ball(
                    1.5f - i * 0.52f,
                    2.12f + i * 0.5f,
                    1.45f,
                    0.32f,
                    i switch
                    {
                        0 => Red,
                        1 => Ochre,
                        _ => Teal,
                    },
                    7
                );
        });
        house.Chimney(0.9f, -0.4f, 3.6f);
    }

    public static void Sledge(HouseKit house, bool isFull)
    {
        var m = house.Kit;
        m.Mirror(() =>
            m.Tube(
                Gold,
                5,
                [
                    (0.7f, 0.1f, -1.6f, 0.07f),
                    (0.7f, 0.1f, 1.3f, 0.07f),
                    (0.7f, 0.5f, 1.9f, 0.07f),
                    (0.7f, 0.9f, 1.7f, 0.05f),
                ]
            )
        );
        m.Box(0, 0.35f, -0.1f, 1.7f, 0.6f, 2.8f, Red, 0.08f, 1.1f);
        if (!isFull)
            return;
        // The body ends at 0.35 + 0.6 = 0.95 m and the sacks are centred at 1.15, so their
        // undersides sink into it and they don't seem to float.
        foreach (var (x, z, paint) in new[] { (-0.3f, -0.8f, Teal), (0.35f, -0.2f, Ochre), (-0.25f, 0.5f, Violet) })
            m.Ellipsoid(x, 1.15f, z, 0.9f, 0.9f, 0.8f, paint, 2.6f, 7, 4);
    }
}
