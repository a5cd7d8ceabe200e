/*
 * Draw scatters plants and stones over the meadow and puts lilies and a boat on the river at every
 * level, with bunting only at the highest. Meadow picks the spots and calls Tuft for grass and
 * flowers. Lilies and Boat take their z from GetRiverZ, so they follow the river if its course
 * changes.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static System.MathF;
using static TownLand;

/// <summary>Small bright objects of the town: flowers, bushes, a boat, and bunting at the highest level.</summary>
public static class TownDecorations
{
    public static void Draw(MeshKit m, int level)
    {
        Meadow(m, level);
        Lilies(m);
        Boat(m);
        if (level == TownPlan.MaxTownLevel)
            foreach (float z in new[] { 2.6f, 6.8f })
                Bunting(m, z);
    }

    static void Meadow(MeshKit m, int level)
    {
        // The fixed seed repeats the same meadow in each build. A bush takes a third number, so a
        // bush that a new street removes shifts all later spots at that level.
        var random = new Random(5);
        for (int i = 0; i < 200; i++)
        {
            float x = random.NextSingle() * 44 - 22;
            float z = random.NextSingle() * 25 - 15;
            // Rejected spots are not replaced, so 200 is an upper limit.
            if (
                TownPlan.GetStreetDistance(new(x, z), level) < 0.25f
                || TownPlan.IsOnSite(new(x, z))
                || Abs(z - GetRiverZ(x)) < 2.2f
            )
                continue;
            if (i % 6 == 0)
                m.Bush(x, z, 0.7f + random.NextSingle() * 0.5f, Paint.Leaf);
            else if (i % 6 == 1)
                m.LumpyBall(x, 0.05f, z, 0.2f, Paint.Stone);
            else
                Tuft(m, x, z, i);
        }
    }

    static void Tuft(MeshKit m, float x, float z, int kind)
    {
        for (int i = 0; i < 5; i++)
        {
            float px = x + m.GetRandom(-0.35f, 0.35f);
            float pz = z + m.GetRandom(-0.3f, 0.3f);
            // Of the kinds that arrive here, those with remainder 4 or 5 bear flowers, on two of
            // their five blades. Kind 10 gets blossom, and kind 11 ochre.
            bool isFlower = i < 2 && kind % 6 > 3;
            // Flower stems have a fixed height of 0.2 because the petals are placed there.
            m.Prism(px, 0, pz, 3, 0.06f, isFlower ? 0.2f : m.GetRandom(0.2f, 0.34f), Paint.GrassSun, 0.1f);
            var petals = kind % 3 == 0 ? Paint.Linen : Paint.Ochre;
            if (kind % 2 == 0)
                petals = Paint.Blossom;
            if (isFlower)
                m.Prism(px, 0.2f, pz, 5, 0.1f, 0.07f, petals, 0.6f);
        }
    }

    static void Lilies(MeshKit m)
    {
        (float X, float Across, float Radius)[] lilies =
        [
            (-9.0f, 0.5f, 0.34f),
            (-8.3f, 0.1f, 0.26f),
            (-9.5f, -0.2f, 0.22f),
            (6.4f, 0.6f, 0.3f),
            (7.1f, 0.3f, 0.24f),
            (13.2f, -0.4f, 0.3f),
            (-14.2f, -0.5f, 0.3f),
        ];
        foreach (var (x, across, radius) in lilies)
        {
            // Across is an offset from the middle of the river. The leaf ends at -0.25, where the
            // flower of a larger lily starts.
            m.Prism(x, -0.30f, GetRiverZ(x) + across, 7, radius, 0.05f, Paint.Green.Shade(1.1f));
            if (radius > 0.29f)
                m.Prism(x, -0.25f, GetRiverZ(x) + across, 5, 0.1f, 0.12f, Paint.Blossom, 1.6f);
        }
    }

    static void Boat(MeshKit m)
    {
        using var _ = m.Transform(-4.4f, -0.36f, GetRiverZ(-4.4f) + 0.1f, 78);
        // Both outlines list their corners in the same order, since the loft joins them pairwise;
        // a different order would twist the hull.
        m.Loft(
            [
                [new(0.2f, 0, 0.7f), new(0.2f, 0, -0.7f), new(-0.2f, 0, -0.7f), new(-0.2f, 0, 0.7f)],
                [
                    new(0.42f, 0.38f, 0.7f),
                    new(0.36f, 0.42f, -1.1f),
                    new(-0.36f, 0.42f, -1.1f),
                    new(-0.42f, 0.38f, 0.7f),
                ],
            ],
            Paint.Red
        );
        m.Box(0, 0.34f, -0.15f, 0.62f, 0.1f, 1.5f, Paint.TimberDark);
        m.Box(0, 0.40f, 0.1f, 0.8f, 0.07f, 0.25f, Paint.Plank);
        m.Rod(new(0.2f, 0.45f, -0.3f), new(1.1f, 0.2f, 0.4f), 0.04f, 0.07f, Paint.Plank, 4);
    }

    static void Bunting(MeshKit m, float z)
    {
        const int flags = 10;
        Paint[] paints = [Paint.Red, Paint.Ochre, Paint.Teal, Paint.Linen];
        // Hangs from 2.75 at both ends down to 2.30 in the middle. The position is a float so that
        // flags can start and end between two knots, at 0.1 and 0.9.
        static Vector3 Line(float i, float z) => new(-1.7f + i * 3.4f / flags, 2.75f - 0.45f * Sin(PI * i / flags), z);
        m.Motion = 0.8f;
        for (int i = 0; i < flags; i++)
        {
            Vector3 left = Line(i, z);
            Vector3 right = Line(i + 1, z);
            m.Rod(left, right, 0.015f, 0.015f, Paint.Linen, 3);
            m.Triangle(
                Line(i + 0.1f, z),
                Line(i + 0.5f, z) - new Vector3(0, 0.36f, 0),
                Line(i + 0.9f, z),
                paints[i % 4]
            );
        }
        // The poles come after this reset, so that they stand still.
        m.Motion = 0;
        foreach (int s in new[] { -1, 1 })
            m.Rod(new(s * 1.7f, 0, z), new(s * 1.7f, 2.9f, z), 0.06f, 0.04f, Paint.Timber, 5);
    }
}
