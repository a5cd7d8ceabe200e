namespace Korvo.Extensions;

using Random = Korvo.Tools.Random;

/// <summary>
/// Searches with fixed tie-breaks, and changes of whole lists. What is not found comes back as the default value.
/// </summary>
public static class ListExtensions
{
    [Unused]
    public static T FindByNamePart<T>(
        this IReadOnlyList<T> list,
        Func<T, string> nameGetter,
        string namePart,
        bool caseSensitive = false
    )
    {
        var comparison = caseSensitive ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase;
        return list.FirstOrDefault(element => nameGetter(element).Contains(namePart, comparison));
    }

    /// <summary>
    /// The first element with the greatest value. The lowest number, or none at all, rules an element out.
    /// </summary>
    [Unused]
    public static T FindMax<T>(this IReadOnlyList<T> list, Func<T, float> selector)
    {
        (T Element, float Value) best = (default, float.MinValue);
        foreach (var element in list)
        {
            float value = selector(element);
            if (value > best.Value)
                best = (element, value);
        }
        return best.Element;
    }

    /// <summary>
    /// The first element with the smallest value. The highest number, or none at all, rules an element out.
    /// </summary>
    [Unused]
    public static T FindMin<T>(this IReadOnlyList<T> list, Func<T, float> selector) =>
        list.FindMax(element => -selector(element));

    /// <summary>
    /// The greatest value, or the lowest number for an empty list. No extension: it would hide the usual Max.
    /// </summary>
    [Unused]
    public static float Max<T>(IReadOnlyList<T> list, Func<T, float> func) =>
        list.Count == 0 ? float.MinValue : list.Max(func);

    /// <summary>The smallest value, or the highest number for an empty list.</summary>
    public static float Min<T>(IReadOnlyList<T> list, Func<T, float> func) =>
        list.Count == 0 ? float.MaxValue : list.Min(func);

    [Unused]
    public static T FindWhere<T>(this LinkedList<T> list, Func<T, bool> predicate) => list.FirstOrDefault(predicate);

    /// <summary>The number of elements is read once, so the action may add more.</summary>
    [Unused]
    public static void ForEach<T>(this IReadOnlyList<T> list, Action<T> action)
    {
        for (int i = 0, count = list.Count; i < count; i++)
            action(list[i]);
    }

    /// <summary>Leaves in <paramref name="results"/> only what passes.</summary>
    [Unused]
    public static void TakeWhere<T>(this IReadOnlyList<T> list, Func<T, bool> func, List<T> results)
    {
        results.Clear();
        foreach (var element in list)
            if (func(element))
                results.Add(element);
    }

    [Unused]
    public static void MakeCopy<T>(this IReadOnlyList<T> source, List<T> destination)
    {
        destination.Clear();
        destination.AddRange(source);
    }

    [Unused]
    public static T GetRandomElement<T>(this IReadOnlyList<T> list) => list[Random.Range(0, list.Count)];

    [Unused]
    public static void RemoveLast<T>(this IList<T> list)
    {
        if (list.Count > 0)
            list.RemoveAt(list.Count - 1);
    }

    /// <summary>Puts the elements in a random order that only the seed decides.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (int n = list.Count; n > 1; )
        {
            int k = Random.Range(0, n--);
            (list[n], list[k]) = (list[k], list[n]);
        }
    }

    /// <summary>Sorts so that equal elements keep their order.</summary>
    public static void SortStable<T>(this List<T> list)
    {
        if (list.Count > 1)
            list.Order().ToArray().CopyTo(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list));
    }
}
