namespace Korvo.Engine;

/// <summary>Random numbers for what the client decides itself, such as effects. The server has its own.</summary>
public static class GameRandom
{
    /// <summary>Tests replace this by a generator with a fixed seed, so that every run is the same.</summary>
    public static Random Source { get; set; } = Random.Shared;

    public static bool RollChance(float chance) => Source.NextSingle() < chance;

    public static float Range(float min, float max) => float.Lerp(min, max, Source.NextSingle());

    /// <summary>Returns a random item, or null if the list is empty.</summary>
    public static T PickRandom<T>(this IReadOnlyList<T> items)
        where T : class => items.Count == 0 ? null : items[Source.Next(items.Count)];
}
