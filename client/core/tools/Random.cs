namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>
/// The random numbers of the client. The same seed leads to the same numbers, so do not use them for secrets.
/// </summary>
public static class Random
{
    [Unused]
    public static void SetSeed(int seed) => GameRandom.Source = new(seed);

    /// <summary>A random integer from <paramref name="min"/> to <paramref name="max"/> - 1.</summary>
    public static int Range(int min, int max) => GameRandom.Source.Next(min, max);

    public static float Range(float min, float max) => min + (max - min) * GameRandom.Source.NextSingle();
}
