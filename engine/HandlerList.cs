namespace Korvo.Engine;

/// <summary>
/// The handlers of one signal or value, in calling order. A call iterates over the list itself, not over a copy, so it
/// allocates nothing. Meanwhile, handlers may add and remove handlers.
/// </summary>
public sealed class HandlerList<T>
{
    sealed class Node(Action<T> handler)
    {
        public readonly Action<T> Handler = handler;
        public Node Next;
        public Node Previous;
        public bool IsRemoved;
    }

    Node _first;
    Node _last;

    /// <summary>
    /// Whether a call continues when a handler removes both itself and the next handler. Messages of the interface and
    /// the navigation need this. For signals and reactive values, the call ends there.
    /// </summary>
    public bool SkipsRemovedHandlers { get; init; }

    /// <summary>
    /// Returns false and changes nothing if the list already contains the same method of the same object.
    /// </summary>
    public bool Add(Action<T> handler, bool atFront = false)
    {
        ArgumentNullException.ThrowIfNull(handler);
        if (FindNode(handler) != null)
            return false;

        var node = new Node(handler);
        if (_first == null)
        {
            _last = node;
            _first = node;
        }
        else if (atFront)
        {
            node.Next = _first;
            _first.Previous = node;
            _first = node;
        }
        else
        {
            node.Previous = _last;
            _last.Next = node;
            _last = node;
        }
        return true;
    }

    public void Remove(Action<T> handler)
    {
        var node = FindNode(handler);
        if (node == null)
            return;

        if (node.Previous == null)
            _first = node.Next;
        else
            node.Previous.Next = node.Next;
        if (node.Next == null)
            _last = node.Previous;
        else
            node.Next.Previous = node.Previous;
        node.IsRemoved = true;
    }

    /// <summary>
    /// Calls the handlers that are in the list now. A handler that is removed meanwhile is skipped, and one that is
    /// added meanwhile waits for the next call. But if an earlier handler removes the last one, new ones are also
    /// called, because the last one may be among them: removed and added again.
    /// </summary>
    /// <param name="value">
    /// Read again for each handler. If the handler of a reactive property changes its value, the later ones receive the
    /// new value.
    /// </param>
    /// <param name="reportErrors">If true, exceptions are reported, and the other handlers are still called.</param>
    public void Invoke(in T value, bool reportErrors = false)
    {
        var last = _last;
        var node = _first;
        while (node != null)
        {
            var next = node.Next;
            try
            {
                node.Handler(value);
            }
            catch (Exception e) when (reportErrors)
            {
                Faults.Report(e, $"A handler of {typeof(T).Name} failed");
            }
            if (node == last)
                return;

            if (!node.IsRemoved)
            {
                node = node.Next;
                continue;
            }
            // The links of a removed node are no longer updated, so the call continues with the node that followed it
            // before its handler was called.
            while (SkipsRemovedHandlers && next is { IsRemoved: true })
                next = next.Next;
            node = next is { IsRemoved: false } ? next : null;
        }
    }

    Node FindNode(Action<T> handler)
    {
        var node = _first;
        while (node != null && !node.Handler.Equals(handler))
            node = node.Next;
        return node;
    }
}
