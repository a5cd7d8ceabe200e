namespace Korvo.Engine;

/// <summary>Reuses lists for temporary work, so that no frame has to allocate them. For the main thread only.</summary>
public static class ListPool<T>
{
    static readonly Stack<List<T>> Free = [];

    public static List<T> Rent() => Free.TryPop(out var list) ? list : [];

    public static void Return(List<T> list)
    {
        list.Clear();
        Free.Push(list);
    }
}
