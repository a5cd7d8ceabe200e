namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;
using static TownLand;

/// <summary>The surroundings of the town, which never change: the forest and the river.</summary>
public static class Countryside
{
    public static Model CreateModel(string name) => Draw().ToSceneryModel(name, Town.TowardsCamera);

    public static MeshKit Draw()
    {
        var m = new MeshKit();
        Forest(m);
        m.BrightnessVariation = 0;
        Water(m);
        return m;
    }

    /// <summary>
    /// Draws the forest in separate patches, so that patches out of sight are not drawn. The distant ones are mostly
    /// visible in wide windows only.
    /// </summary>
    static void Forest(MeshKit m)
    {
        var random = new Random(23);
        var places = Enumerable
            .Range(0, 680)
            .Select(_ => new Vector2(random.NextSingle() * 120 - 60, random.NextSingle() * 62 - 44))
            .Where(IsWooded);
        foreach (var patch in places.GroupBy(p => (Floor(p.X / 15), Floor(p.Y / 10))))
            using (m.NewPart("Forest", 0, 0))
                foreach (var place in patch)
                    DrawTree(m, place.X, place.Y);
    }

    static bool IsWooded(Vector2 p) =>
        (p.Y >= 16 || GetDistanceFromTown(p.X, Min(p.Y, 0)) >= 1.07f)
        && Abs(p.X) <= 44 - p.Y * 0.5f
        && Abs(p.Y - GetRiverZ(p.X)) >= 2.6f
        && TownPlan.GetStreetDistance(p, TownPlan.MaxTownLevel) >= 1;

    /// <summary>Draws a tree. Distant trees are pines of only two cones.</summary>
    static void DrawTree(MeshKit m, float x, float z)
    {
        var paint = Paint.Pine.Mix(Paint.Leaf, m.GetRandom(0, 0.6f)).Shade(GetBrightness(x, z));
        using var _ = m.Transform(x, GetHeight(x, z), z, m.GetRandom(0, 360), m.GetRandom(1, 1.7f));
        if (GetDistanceFromTown(x, z) >= 1.25f)
            for (int tier = 0; tier < 2; tier++)
                m.Prism(0, tier * 0.95f, 0, 6, 0.92f - tier * 0.26f, 1.7f, paint.Shade(0.85f + tier * 0.14f), 0);
        else if (m.GetRandom(0, 3) < 1)
            m.Tree(0, 0, 1, Plants.GetCrownPaint((int)m.GetRandom(0, 6)));
        else
            m.Pine(0, 0, 1, paint);
    }

    /// <summary>Draws the river in strips, with foam at the banks. The shader adds the light on the waves.</summary>
    static void Water(MeshKit m)
    {
        const float step = 1.4f;
        const float width = 0.58f;
        const int half = 3;
        m.Motion = -1;
        for (float x = Area.Left; x < Area.Right; x += step)
        for (int s = -half; s < half; s++)
        {
            static Vector3 Point(float x, int strip) => new(x, -0.34f, GetRiverZ(x) + strip * width);
            static Paint Tone(int strip) =>
                Math.Abs(strip) == half ? Paint.Foam.Shade(0.8f) : Paint.Water.Shade(0.7f + 0.08f * Math.Abs(strip));
            Vector3 a = Point(x, s);
            Vector3 b = Point(x + step, s);
            Vector3 c = Point(x + step, s + 1);
            Vector3 d = Point(x, s + 1);
            m.Triangle(a, d, c, Tone(s), Tone(s + 1), Tone(s + 1));
            m.Triangle(a, c, b, Tone(s), Tone(s + 1), Tone(s));
        }
        m.Motion = 0;
    }
}
