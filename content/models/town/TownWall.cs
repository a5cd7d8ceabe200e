/*
 * Builds the geometry of the town's wall from two independent pieces: a straight stretch between
 * two ground points and a tower at one point. Both draw into the house's kit under a temporary
 * transform and pick their shape from the town's level. Their random sizes and shades come from
 * the kit.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The wall of the town: first a fence, then a palisade, and finally a wall of stone.</summary>
public static class TownWall
{
    /// <summary>
    /// Shared by both methods, so that stretches and towers turn to stone at the same level.
    /// </summary>
    const int MinStoneLevel = 4;

    public static void Section(HouseKit house, Vector2 a, Vector2 b, int level)
    {
        var m = house.Kit;
        float length = Vector2.Distance(a, b);
        // Puts the origin midway between the ends with local x running from a to b. The y
        // difference is negated for the turn: from (0, 0) to (0, 5) gives Atan2(-5, 0), or -90
        // degrees.
        using var _ = m.Transform(
            (a.X + b.X) / 2,
            0,
            (a.Y + b.Y) / 2,
            float.RadiansToDegrees(MathF.Atan2(a.Y - b.Y, b.X - a.X))
        );
        if (level == 1)
            house.Fence(Paint.Plank, 0.95f, (-length / 2, 0), (length / 2, 0));
        else if (level < MinStoneLevel)
        {
            // Rounding down widens the spacing to fill the stretch: a length of 5 gives 11 logs,
            // 0.455 apart. Below 0.42 there are no logs, only the beam.
            int logs = (int)(length / 0.42f);
            for (int i = 0; i < logs; i++)
            {
                float x = length * ((i + 0.5f) / logs - 0.5f);
                float h = m.GetRandom(1.6f, 1.95f);
                m.Lathe(
                    x,
                    0,
                    0,
                    4,
                    Paint.Timber.Mix(Paint.Plank, 0.35f),
                    [(0.24f, 0), (0.23f, h), (0, h + 0.35f)],
                    null,
                    0
                );
            }
            m.Box(0, 1.15f, 0.22f, length, 0.13f, 0.1f, Paint.TimberDark);
        }
        else
        {
            m.Box(0, 0, 0, length, 2.3f, 0.8f, Paint.Stone);
            m.Box(0, 2.25f, 0, length, 0.16f, 1.05f, Paint.StoneWarm);
            m.Battlements(0, 2.4f, 0.4f, length, Paint.StoneWarm);
            // Each panel lies 0.001 further out than the last, so that overlapping ones don't
            // share a plane and flicker.
            for (int i = 0; i < length * 2; i++)
                house.Panel(
                    m.GetRandom(-length, length) * 0.46f,
                    m.GetRandom(0.2f, 1.8f),
                    0.41f + i * 0.001f,
                    m.GetRandom(0.3f, 0.55f),
                    0.24f,
                    Paint.Stone.Shade(m.GetRandom(0.78f, 1.15f))
                );
        }
    }

    public static void Tower(HouseKit house, Vector2 at, int level)
    {
        var m = house.Kit;
        using var _ = m.Transform(at.X, 0, at.Y);
        // Levels 1 to 3 share this wooden tower, although the stretches change from fence to
        // palisade at level 2.
        if (level < MinStoneLevel)
        {
            m.RepeatAround(4, _ => m.Rod(new(0.6f, 0, 0.6f), new(0.5f, 3.3f, 0.5f), 0.11f, 0.1f, Paint.Timber, 4));
            m.Box(0, 2.2f, 0, 1.5f, 0.5f, 1.5f, Paint.Plank);
            m.Spire(0, 3.2f, 0, 4, 1.15f, 1.1f, Paint.Thatch, 3);
        }
        else if (level == MinStoneLevel)
            house.Keep(0, 0, 0.95f, 3.5f, Paint.Stone, Paint.Plank);
        else
            house.Flag(0, house.SpiredTower(0, 0, 0.9f, 3.6f, Paint.Stone, Paint.StoneDark), 0, Paint.Ochre);
    }
}
