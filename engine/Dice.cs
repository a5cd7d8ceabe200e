namespace Korvo.Engine;

/// <summary>Chance for all that the server does not decide.</summary>
public static class Dice
{
    /// <summary>Walks and tests put one with a seed here, so that the same happens each time.</summary>
    public static Random Source { get; set; } = Random.Shared;

    public static bool Below(float chance) => Source.NextSingle() < chance;

    public static float Between(float from, float to) => float.Lerp(from, to, Source.NextSingle());

    /// <summary>Any one of them; null if there is none.</summary>
    public static T Pick<T>(this IReadOnlyList<T> things)
        where T : class => things.Count == 0 ? null : things[Source.Next(things.Count)];
}
