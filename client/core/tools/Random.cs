namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>The dice of the whole client; a seed makes them repeat. Never for secrets.</summary>
public static class Random
{
    [Unused]
    public static void SetSeed(int seed) => Dice.Source = new(seed);

    /// <summary>From <paramref name="min"/> to below <paramref name="max"/>.</summary>
    public static int Range(int min, int max) => Dice.Source.Next(min, max);

    public static float Range(float min, float max) => min + (max - min) * Dice.Source.NextSingle();
}
