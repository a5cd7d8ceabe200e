namespace Korvo.Engine;

using System.Collections;

/// <summary>A read-only view of a list. Unlike an interface, it allocates nothing in a foreach loop.</summary>
public readonly struct ReadOnlyList<T>(List<T> list) : IReadOnlyList<T>
{
    public T this[int index] => list[index];
    public int Count => list.Count;

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => list.GetEnumerator();
}
