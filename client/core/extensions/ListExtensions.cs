namespace Korvo.Extensions;

using Random = Korvo.Tools.Random;

/// <summary>Extensions for lists. If no element is found, methods return the default value.</summary>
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

    /// <summary>The first element with the highest value. Elements with float.MinValue or NaN are ignored.</summary>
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

    /// <summary>The first element with the lowest value. Elements with float.MaxValue or NaN are ignored.</summary>
    [Unused]
    public static T FindMin<T>(this IReadOnlyList<T> list, Func<T, float> selector) =>
        list.FindMax(element => -selector(element));

    /// <summary>
    /// The highest value, or float.MinValue for an empty list. Not an extension method, because that would hide LINQ's
    /// Max.
    /// </summary>
    [Unused]
    public static float Max<T>(IReadOnlyList<T> list, Func<T, float> func) =>
        list.Count == 0 ? float.MinValue : list.Max(func);

    /// <summary>The lowest value, or float.MaxValue for an empty list.</summary>
    public static float Min<T>(IReadOnlyList<T> list, Func<T, float> func) =>
        list.Count == 0 ? float.MaxValue : list.Min(func);

    [Unused]
    public static T FindWhere<T>(this LinkedList<T> list, Func<T, bool> predicate) => list.FirstOrDefault(predicate);

    /// <summary>Calls the action for each element. Elements that the action adds are ignored.</summary>
    [Unused]
    public static void ForEach<T>(this IReadOnlyList<T> list, Action<T> action)
    {
        for (int i = 0, count = list.Count; i < count; i++)
            action(list[i]);
    }

    /// <summary>Replaces the content of <paramref name="results"/> by the elements that fulfil the condition.</summary>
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

    /// <summary>Shuffles the list. The same <see cref="Random.SetSeed"/> leads to the same result.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (int last = list.Count - 1; last > 0; last--)
        {
            int other = Random.Range(0, last + 1);
            (list[last], list[other]) = (list[other], list[last]);
        }
    }

    /// <summary>Sorts the list, and keeps the order of equal elements.</summary>
    public static void SortStable<T>(this List<T> list, IComparer<T> comparer = null)
    {
        if (list.Count > 1)
            list.Order(comparer).ToArray().CopyTo(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list));
    }
}
