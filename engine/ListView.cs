namespace Korvo.Engine;

using System.Collections;

/// <summary>A list that others may read but not change; walking through it allocates nothing.</summary>
public readonly struct ListView<T>(List<T> list) : IReadOnlyList<T>
{
    public T this[int index] => list[index];
    public int Count => list.Count;

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => list.GetEnumerator();
}
