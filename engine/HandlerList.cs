namespace Korvo.Engine;

/// <summary>
/// The handlers of one signal or value, in calling order. A call iterates over the list itself, not over a copy, so it
/// allocates nothing. Meanwhile, handlers may add and remove any handlers.
/// </summary>
public sealed class HandlerList<T>
{
    sealed class Node(Action<T> handler)
    {
        public readonly Action<T> Handler = handler;

        /// <summary>A removed node keeps its next one, so that a running call can continue from there.</summary>
        public Node Next;
        public Node Previous;
        public bool IsRemoved;
    }

    Node _first;
    Node _last;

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

            do node = node.Next;
            while (node is { IsRemoved: true });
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
