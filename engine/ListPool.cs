namespace Korvo.Engine;

/// <summary>Lists for work that needs one for a moment, so that a frame allocates nothing. Main thread only.</summary>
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
