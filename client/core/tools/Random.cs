namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>The dice of the whole client; a seed makes them repeat. Never for secrets.</summary>
public static class Random
{
    static System.Random _random = new((int)Clock.Source.GetLocalNow().Ticks);

    public static void SetSeed(int seed) => _random = new System.Random(seed);

    /// <summary>From <paramref name="min"/> to below <paramref name="max"/>.</summary>
    public static int Range(int min, int max) => _random.Next(min, max);
    public static float Range(float min, float max) => min + (max - min) * _random.NextSingle();
}
