namespace Korvo.CityTraffic;

/// <summary>Chance for what only decorates.</summary>
public static class Dice
{
    public static bool Below(float chance) => Random.Shared.NextSingle() < chance;

    public static float Between(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    /// <summary>Any one of them; null if there is none.</summary>
    public static T Pick<T>(this IReadOnlyList<T> things) where T : class => things.Count == 0 ? null : things[Random.Shared.Next(things.Count)];
}
