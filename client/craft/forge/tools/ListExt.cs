namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>Random orders that do not repeat themselves at once.</summary>
public static class ListExt
{
    public static void Shuffle<T>(this IList<T> list)
    {
        for (int n = list.Count; n > 1; n--)
        {
            int k = Dice.Source.Next(n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
    }

    /// <summary>Shuffles the list, and appends so many more shuffled copies of it; nothing comes twice in a row.</summary>
    public static void RandomExpand<T>(this List<T> list, int times)
    {
        if (list.Count == 0) return;
        var original = list.ToArray();
        list.Shuffle();
        for (int i = 0; i < times; i++)
        {
            T[] copy = [.. original];
            copy.Shuffle();
            if (EqualityComparer<T>.Default.Equals(copy[0], list[^1])) Array.Reverse(copy);
            list.AddRange(copy);
        }
    }
}
