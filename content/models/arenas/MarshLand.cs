/*
 * Supplies a marsh for three rounds through the hooks of ArenaLand.CreateModel. DrawLandmarks
 * first lays out pools that the rounds have in common, and then draws toadstools, ruins or the
 * crypt, depending on the round. The scattered plants and stones follow, and stay out of the pools
 * recorded so far. Glowing caps and braziers add lights to House, which the base class bakes once
 * all parts are drawn.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>Mistfen Marsh. The rounds are fought at glowing toadstools, at sunken ruins and at the crypt.</summary>
public sealed class MarshLand : ArenaLand
{
    static readonly Paint Bog = Paint.Teal.Mix(Paint.Night, 0.45f);
    static readonly Paint Moss = Paint.Pine.Mix(Paint.Teal, 0.3f);
    static readonly Paint Mossy = Paint.Stone.Mix(Moss, 0.3f);

    protected override Paint Road => Paint.StoneDark.Mix(Paint.Timber, 0.3f).Mix(Moss, 0.25f);
    protected override Paint Flagstone => Paint.StoneDark.Mix(Moss, 0.45f).Shade(0.78f);

    /// <summary>
    /// The share of night blue runs from 10% to 65%, so even the brightest moss is slightly
    /// darkened.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) => Moss.Mix(Paint.Night, 0.1f + GetNoise(x, z) * 0.55f);

    protected override void DrawLandmarks(int round)
    {
        var pools = new[]
        {
            (-5.5f, -9.4f, 8f, 3.6f),
            (6.5f, -9.8f, 7, 3.4f),
            (12.4f, 6.6f, 4, 3),
            (-4, 9.2f, 7, 2.6f),
        };
        foreach (var (x, z, width, depth) in pools)
        {
            // The crypt takes the place of the two pools behind the board: its base covers x from
            // -3 to 3 and z from -11.2 to -7.2, which the pool at x = -5.5 would cut into.
            if (round == 2 && z < 0)
                continue;
            Pool(x, z, width, depth, Bog, Moss.Shade(0.6f));
            // A water lily. The leaf lies just above the liquid, which is at 0.03, and is 0.04
            // thick, so the flower starts on top of it at 0.08.
            m.Prism(x + 1, 0.04f, z + 0.4f, 7, 0.34f, 0.04f, Paint.Green);
            m.Prism(x + 1, 0.08f, z + 0.4f, 5, 0.1f, 0.14f, Paint.Blossom.Glow(0.5f), 1.7f);
        }
        if (round == 0)
            Toadstools();
        else if (round == 1)
            Ruins();
        else
            Crypt();
    }

    protected override void DrawLargeObject(int round)
    {
        // The second roll splits what the first leaves: 30% toadstools, 35% trees and 35% dead
        // trees.
        if (RollChance(0.3f))
            m.Toadstool(0, 0, m.GetRandom(1.6f, 2.8f), (RollChance(0.5f) ? Paint.Violet : Paint.Teal).Glow(0.2f));
        else if (RollChance(0.5f))
            m.Tree(0, 0, m.GetRandom(1.3f, 1.8f), Moss.Mix(Paint.Violet, m.GetRandom(0, 0.5f)));
        else
            m.DeadTree(0, 0);
    }

    protected override void DrawSmallObject(int round)
    {
        // About 22% of the places get a toadstool, 12% a stone and the remaining 66% a reed.
        if (RollChance(0.22f))
            m.Toadstool(0, 0, m.GetRandom(0.35f, 0.6f), (RollChance(0.5f) ? Paint.Blossom : Paint.Water).Glow(0.5f));
        else if (RollChance(0.15f))
            m.LumpyBall(0, 0.1f, 0, 0.35f, Mossy);
        else
        {
            // Motion stays set on the mesh kit for all shapes that follow, so it must return to 0,
            // or later solid objects would move like the reed.
            m.Motion = 0.8f;
            m.Tuft(Paint.Leaf.Mix(Paint.Teal, 0.4f), 0.9f);
            m.Prism(0, 0.6f, 0, 4, 0.07f, 0.3f, Paint.Timber);
            m.Motion = 0;
        }
    }

    void Toadstools()
    {
        var toadstools = new[]
        {
            (-10.8f, -7.6f, 2.6f),
            (-12.4f, -5.6f, 1.4f),
            (0.4f, -8.4f, 2.2f),
            (2, -7.6f, 1.1f),
            (11.4f, -7.4f, 2.4f),
        };
        foreach (var (x, z, size) in toadstools)
        {
            // Two separate limits apply. Sizes 2.6 and 2.4 get a violet cap, but the light is for
            // sizes above 2, so the blue toadstool of size 2.2 has one as well. The light sits low
            // and in front of the stem, on the side of the camera.
            var cap = size > 2.3f ? Paint.Violet : Paint.Water;
            m.Toadstool(x, z, size, cap.Glow(0.3f));
            if (size > 2)
                House.AddLight(x, 1.1f, z + 0.9f, 2.2f, cap);
        }
    }

    void Ruins()
    {
        for (int i = 0; i < 7; i++)
        {
            // Every third column is tall: the heights are 2.7, 1.5, 0.8, 2.7, 0.8, 1.5 and 2.7.
            // The tall ones carry a capital, the broken ones a cushion of moss.
            float h = i % 3 == 0 ? 2.7f : 0.8f + i % 2 * 0.7f;
            // Ends with each pass of the loop, so the offsets and random tilts of the columns do
            // not add up.
            using var _ = m.Transform(-10.5f + i * 3.5f, -0.1f, -7.9f, 0, 1, 0, m.GetRandom(-10, 10));
            m.Box(0, 0, 0, 1.1f, 0.45f, 1.1f, Mossy, 0.06f);
            m.Prism(0, 0, 0, 8, 0.4f, h, Paint.StoneWarm.Mix(Moss, 0.25f), 0.9f);
            if (h > 2)
                m.Box(0, h, 0, 1, 0.3f, 1, Mossy, 0.06f);
            else
                m.LumpyBall(0, h, 0, 0.42f, Moss, 0.5f);
        }
        m.Rod(new(-12.6f, 0.3f, 5.6f), new(-10.4f, 0.25f, 7), 0.4f, 0.36f, Mossy, 8);
    }

    void Crypt()
    {
        using (m.Transform(0, 0, -9.2f))
        {
            m.Box(0, 0, 0, 6, 0.3f, 4, Paint.StoneDark);
            m.Box(0, 0, -0.4f, 4.6f, 2.4f, 2.6f, Mossy);
            // The quarter turn puts the 4.8 of the roof along the 4.6 of the house. Its depth of 3
            // is shifted forwards, so that it ends flush at the back but reaches 0.4 past the
            // front wall and covers the columns.
            using (m.Transform(0, 2.4f, -0.2f, 90))
                m.Gable(0, 0, 0, 3, 4.8f, 1.2f, Paint.Night, 0.25f, 3, Mossy);
            // The front wall is at z = 0.9. The door lies 0.02 in front of it, because two faces
            // in the same plane would flicker.
            House.Panel(0, 0.3f, 0.92f, 1.5f, 1.8f, Paint.Potion.Mix(Paint.Ink, 0.55f).Glow(0.7f));
            // Only the side with positive x is written out here; Mirror supplies the other one.
            m.Mirror(() =>
            {
                foreach (float x in new[] { 1.1f, 2.1f })
                    m.Prism(x, 0.3f, 1.15f, 8, 0.24f, 2.1f, Paint.StoneWarm.Shade(0.85f));
                Brazier(3.7f, 1.6f, Paint.Potion);
            });
        }
        m.Mirror(() =>
        {
            // Five gravestones from x = 5.4 to 10.6, alternating between z = -7.7 and -9, so that
            // they form two staggered rows. Each is turned and tilted at random, mostly in one
            // direction.
            for (int i = 0; i < 5; i++)
                using (
                    m.Transform(5.4f + i * 1.3f, 0, -7.7f - i % 2 * 1.3f, m.GetRandom(-15, 15), 1, m.GetRandom(-14, 4))
                )
                    m.Plate(
                        [
                            new(-0.38f, 0),
                            new(0.38f, 0),
                            new(0.38f, 0.8f),
                            new(0.2f, 1.05f),
                            new(-0.2f, 1.05f),
                            new(-0.38f, 0.8f),
                        ],
                        0.2f,
                        Paint.Stone
                    );
            m.DeadTree(12.2f, -6.6f);
        });
    }
}
