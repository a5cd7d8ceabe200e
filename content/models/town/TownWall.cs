namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>A stretch of the town's wall, palisade or stone, with or without a tower at its start.</summary>
public static class TownWall
{
    public static void Draw(HouseKit house, Vector2 a, Vector2 b, int level, bool tower)
    {
        var m = house.Kit;
        float len = (b - a).Length();
        var dir = (b - a) / len;
        using (m.At((a.X + b.X) / 2, 0, (a.Y + b.Y) / 2, -MathF.Atan2(dir.Y, dir.X) * 180 / MathF.PI))
            if (level == 1)
            {
                int n = (int)(len / 0.36f);
                for (int i = 0; i < n; i++)
                {
                    float x = -len / 2 + len * (i + 0.5f) / n, h = m.Random(1.6f, 1.95f);
                    m.Lathe(x, 0, 0, 5, Paint.Timber.Mix(Paint.Plank, 0.35f), [(0.19f, 0), (0.18f, h), (0, h + 0.3f)]);
                }
                m.Box(0, 1.15f, 0.16f, len, 0.13f, 0.1f, Paint.TimberDark);
            }
            else
            {
                m.Box(0, 0, 0, len, 2.3f, 0.8f, Paint.Stone, 0.04f, 1);
                m.Box(0, 2.25f, 0, len, 0.16f, 1.05f, Paint.StoneWarm);
                int n = (int)(len / 0.75f);
                for (int i = 0; i < n; i++)
                    m.Box(-len / 2 + len * (i + 0.5f) / n, 2.4f, 0.4f, 0.42f, 0.4f, 0.26f, Paint.StoneWarm);
                for (int i = 0; i < n; i++)
                    m.Box(m.Random(-len, len) * 0.47f, m.Random(0.2f, 1.8f), 0.38f,
                        m.Random(0.3f, 0.55f), 0.24f, 0.1f, Paint.Stone.Shade(m.Random(0.8f, 1.15f)));
            }
        if (!tower)
            return;
        if (level == 1)
        {
            foreach (int s in new[] { -1, 1 })
                foreach (int f in new[] { -1, 1 })
                    m.Rod(new(a.X + s * 0.6f, 0, a.Y + f * 0.6f), new(a.X + s * 0.5f, 3.1f, a.Y + f * 0.5f), 0.11f, 0.1f, Paint.Timber, 4);
            m.Box(a.X, 2.2f, a.Y, 1.5f, 0.5f, 1.5f, Paint.Plank, 0.03f);
            m.Spire(a.X, 3.0f, a.Y, 4, 1.15f, 1.1f, Paint.Thatch, 4);
        }
        else
        {
            m.Lathe(a.X, 0, a.Y, 8, Paint.Stone, [(1.15f, 0), (0.98f, 0.5f), (0.92f, 3.2f), (1.15f, 3.5f), (1.15f, 4.0f)]);
            m.Spire(a.X, 4.0f, a.Y, 8, 1.3f, 2.0f, Paint.Red, 5);
            m.Box(a.X, 2.2f, a.Y + 0.9f, 0.2f, 0.6f, 0.1f, Paint.Lamp);
            house.Flag(a.X, 6.0f, a.Y, Paint.Ochre);
        }
    }
}
