namespace Korvo.MiniGame;

using Korvo.Extensions;

/// <summary>Random orders without immediate repetitions.</summary>
public static class ListExt
{
    /// <summary>
    /// Shuffles the list, and appends shuffled copies. Unless there is only one item, no item appears twice in a row.
    /// </summary>
    public static void RandomExpand<T>(this List<T> list, int times)
    {
        if (list.Count == 0)
            return;
        var original = list.ToArray();
        list.Shuffle();
        for (int i = 0; i < times; i++)
        {
            T[] copy = [.. original];
            copy.Shuffle();
            if (EqualityComparer<T>.Default.Equals(copy[0], list[^1]))
                Array.Reverse(copy);
            list.AddRange(copy);
        }
    }
}
