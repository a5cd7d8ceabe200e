namespace Korvo.Engine;

/// <summary>
/// The nodes to which the player can go back, and the current one at the end. Popups always follow the screen from which
/// they were opened.
/// <code>
/// Town Shop               + the popup Item     = Town Shop Item
/// Town Shop Item          + the popup Details  = Town Shop Item Details
/// Town Shop Item Details  + the screen Craft   = Town Shop Craft
/// Town Shop Craft         + the screen Shop    = Town Shop
/// </code>
/// </summary>
sealed class NavHistory
{
    /// <summary>A screen can have several entries, if it was opened from different subjects, such as houses.</summary>
    /// <param name="previousSubject">What the node before this one showed.</param>
    sealed class Entry(Node node, object previousSubject)
    {
        public Node Node => node;
        public object PreviousSubject => previousSubject;

        /// <summary>What the node showed. Stored when the next node is opened.</summary>
        public object Subject;
    }

    readonly List<Entry> _entries = [];

    /// <summary>Adds the node that is being entered. Removes what the player has left with this step.</summary>
    public void Add(Node node, bool isGoingBack)
    {
        if (node.IsHome)
            _entries.Clear();

        // What the last node shows is stored, and shown again when the player goes back.
        int index = FindIndex(node);
        if (isGoingBack && index >= 0)
            node.Subject = _entries[index].Subject;
        else if (_entries is [.., var last])
            last.Subject = last.Node.Subject;

        if (node.IsPopup)
            PrepareForPopup(node);
        else
            PrepareForScreen(node, isGoingBack);

        var previousSubject = _entries is [.., var previous] ? previous.Subject : null;
        _entries.Add(new(node, previousSubject));
    }

    void PrepareForPopup(Node popup)
    {
        bool isDirectlyBelowLast = _entries is [.., var secondToLast, _] && secondToLast.Node == popup;
        if (isDirectlyBelowLast)
            RemoveLast(); // The player returns from the last popup to this one.
        Remove(popup);
    }

    void PrepareForScreen(Node screen, bool isGoingBack)
    {
        // A screen replaces the popups from which it was opened.
        _entries.RemoveAll(entry => entry.Node.IsPopup);

        // A screen that is opened again returns to its old entry, but only if it was opened from the same subject.
        int index = FindIndex(screen);
        if (!isGoingBack && _entries is [.., { Subject: { } subject }])
            index = _entries.FindLastIndex(entry => entry.Node == screen && Equals(entry.PreviousSubject, subject));
        if (index >= 0 && (isGoingBack || !screen.ShowsOneOfMany))
            _entries.RemoveRange(index, _entries.Count - index);

        // A screen that opens itself, for example with another house, replaces its entry.
        if (_entries is [.., var last] && last.Node == screen)
            RemoveLast();
    }

    void RemoveLast() => _entries.RemoveAt(_entries.Count - 1);

    public bool Contains(Node node) => FindIndex(node) >= 0;

    public void Remove(Node node) => _entries.RemoveAll(entry => entry.Node == node);

    /// <summary>Returns the node to which the player would go back from this one, or null.</summary>
    public Node FindPrevious(Node node)
    {
        int index = FindIndex(node);
        return index > 0 ? _entries[index - 1].Node : null;
    }

    int FindIndex(Node node) => _entries.FindLastIndex(entry => entry.Node == node);
}
