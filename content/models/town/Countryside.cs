namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;
using static TownLand;

/// <summary>What never changes around the town: the forest and the river.</summary>
public static class Countryside
{
    public static Model Make(string name)
    {
        var m = new MeshKit();
        Forest(m);
        m.Jitter = 0;
        Water(m);
        return m.ToScenery(name, Town.TowardsCamera);
    }

    /// <summary>Only wide windows see much of the far forest, so its pines are two cones each.</summary>
    static void Forest(MeshKit m)
    {
        var random = new Random(23);
        for (int i = 0; i < 680; i++)
        {
            float x = (random.NextSingle() * 2 - 1) * 60, z = random.NextSingle() * 62 - 44, size = 1 + random.NextSingle() * 0.7f;
            bool isTown = z < 16 && Outskirts(x, Min(z, 0)) < 1.07f, isUnseen = Abs(x) > 44 - z * 0.5f;
            if (isTown || isUnseen || Abs(z - River(x)) < 2.6f || TownPlan.StreetDistance(new(x, z), TownPlan.TopLevel) < 1) continue;
            var paint = Paint.Pine.Mix(Paint.Leaf, random.NextSingle() * 0.6f);
            using var _ = m.At(x, Height(x, z), z, random.Next(360), size);
            if (Outskirts(x, z) < 1.25f && i % 3 == 0) m.Tree(0, 0, 1, Plants.Crown(i / 3));
            else if (Outskirts(x, z) < 1.25f) m.Pine(0, 0, 1, paint);
            else
                for (int tier = 0; tier < 2; tier++) m.Prism(0, tier * 0.95f, 0, 6, 0.92f - tier * 0.26f, 1.7f, paint.Shade(0.85f + tier * 0.14f), 0);
        }
    }

    /// <summary>Strips across the river; foam at the banks, while the light on the waves comes from the shader.</summary>
    static void Water(MeshKit m)
    {
        const float step = 1.4f, width = 0.58f;
        const int half = 3;
        m.Motion = -1;
        for (float x = Area.Left; x < Area.Right; x += step)
            for (int s = -half; s < half; s++)
            {
                static Vector3 Point(float x, int strip) => new(x, -0.34f, River(x) + strip * width);
                static Paint Tone(int strip) => Math.Abs(strip) == half ? Paint.Foam : Paint.Water.Shade(0.85f + 0.1f * Math.Abs(strip));
                Vector3 a = Point(x, s), b = Point(x + step, s), c = Point(x + step, s + 1), d = Point(x, s + 1);
                m.Triangle(a, d, c, Tone(s), Tone(s + 1), Tone(s + 1));
                m.Triangle(a, c, b, Tone(s), Tone(s + 1), Tone(s));
            }
        m.Motion = 0;
    }
}
