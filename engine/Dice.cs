namespace Korvo.Engine;

/// <summary>Random numbers for what the client decides itself, such as effects. The server has its own.</summary>
public static class Dice
{
    /// <summary>Tests replace this by a generator with a fixed seed, so that every run is the same.</summary>
    public static Random Source { get; set; } = Random.Shared;

    public static bool Below(float chance) => Source.NextSingle() < chance;

    public static float Between(float from, float to) => float.Lerp(from, to, Source.NextSingle());

    /// <summary>Returns a random item, or null if the list is empty.</summary>
    public static T Pick<T>(this IReadOnlyList<T> things)
        where T : class => things.Count == 0 ? null : things[Source.Next(things.Count)];
}
