namespace Korvo.Engine;

/// <summary>
/// The screens of the game and the routes between them. When an event arrives, the graph follows the route for it from
/// the current node or, if there is none, from a portal. Events that arrive during a transition are handled after it.
/// </summary>
public sealed class NavGraph
{
    /// <summary>
    /// A node to which the player can go back. Place is what it showed, such as a house, and From is what the node
    /// before it showed. A node that is opened again from the same place returns to its old entry.
    /// </summary>
    sealed class Stop(Node node, object from)
    {
        public Node Node => node;
        public object From => from;
        public object Place;
    }

    readonly List<Stop> _history = [];
    readonly List<(GameEventMessage Event, Node SentAt)> _waiting = [];
    bool _isRunning;
    bool _isNextDue;
    bool _isEntering;

    /// <summary>All nodes. The graph starts at the first one.</summary>
    public List<Node> Nodes { get; } = [];
    public List<PortalNode> Portals { get; } = [];

    public Node Current { get; private set; }

    /// <summary>True until the current node is complete and no events are waiting.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>
    /// Raised if a node sends an event on entering that leads to the same node. The event is ignored, because it would
    /// cause an endless loop. The arguments are the node and the event.
    /// </summary>
    public event Action<Node, string> LoopAvoided;

    public Node Find(string name) => Nodes.Find(n => n.Name == name);

    public void Activate()
    {
        _isRunning = true;
        Channel.Add<GameEventMessage>(Handle);
        Channel.Add<WayQuestion>(Answer);
        foreach (var node in Nodes)
            node.Activate(this);
        Enter(Nodes[0], null, null);
    }

    public void Deactivate()
    {
        _isRunning = false;
        Channel.Remove<GameEventMessage>(Handle);
        Channel.Remove<WayQuestion>(Answer);
        foreach (var node in Nodes)
            node.Deactivate();
    }

    // ---- events ----

    public void Handle(GameEventMessage e)
    {
        if (_isEntering && Portals.Exists(p => p.Name == e.EventName && p.Target == Current))
            LoopAvoided?.Invoke(Current, e.EventName);
        else if (!IsChanging)
            Follow(e.EventName);
        else if (IsKnown(e.EventName))
            _waiting.Add((e, Current));
    }

    void Answer(WayQuestion question) => question.IsKnown |= IsKnown(question.EventName);

    // Checks the routes of all nodes. When a waiting event is handled, another node may be the current one.
    bool IsKnown(string eventName) =>
        eventName == GameEventMessage.Back
        || Portals.Exists(p => p.Name == eventName)
        || Nodes.Exists(n => n.Links.Exists(l => l.EventName == eventName));

    /// <summary>
    /// Called when the current node is complete. Waiting events are handled in the next frame, so that the messages
    /// about this transition are sent before the next one starts. Returns whether there are any.
    /// </summary>
    public bool RunBuffered()
    {
        IsChanging = _waiting.Count > 0;
        if (IsChanging && !_isNextDue)
            Clock.Next(FollowWaiting);
        _isNextDue = IsChanging;
        return IsChanging;
    }

    void FollowWaiting()
    {
        if (!_isRunning)
            return;
        _isNextDue = false;
        IsChanging = false;
        while (_waiting.Count > 0 && !IsChanging)
        {
            var (next, sentAt) = _waiting[0];
            _waiting.RemoveAt(0);
            // A window has asked to be closed, but meanwhile another was opened over it. The new one stays open, and
            // the first is only removed from the history.
            if (next is { EventName: GameEventMessage.Back, Source: not null } && Below(Current) == sentAt)
                Forget(sentAt);
            else
                Follow(next.EventName);
        }
        if (!IsChanging)
            (Current as UINode)?.ResumeTimeDelay();
    }

    void Follow(string eventName)
    {
        if (Current.Links.Find(l => l.EventName == eventName) is { } link)
            Follow(link);
        else if (Portals.Find(p => p.Name == eventName) is { } portal)
            Go(portal.Target, portal.Links[0], portal);
        else if (eventName == GameEventMessage.Back && !Back() && Current.Leaves is { } leave)
            GameEventMessage.SendEvent(leave);
    }

    internal void Follow(Connection link) => Go(link.Target, link, null);

    /// <summary>
    /// Closes a popup, or returns to the previous screen. Returns false if there is nothing to go back to.
    /// </summary>
    public bool Back()
    {
        if (Below(Current) is not { } below)
            return false;
        Go(below, null, null);
        return true;
    }

    // ---- moving ----

    void Go(Node target, Connection link, PortalNode portal)
    {
        var from = Current;
        IsChanging = true;
        Faults.Guard(() => from.OnExit(portal ?? target, link), $"Leaving {from.Name}");
        portal?.OnEnter(from, null);
        Enter(target, portal ?? from, link);
    }

    void Enter(Node target, Node from, Connection link)
    {
        IsChanging = true;
        Current = target;
        if (target.IsRemembered)
            Remember(target, isWayBack: link == null);
        _isEntering = true;
        Faults.Guard(() => target.OnEnter(from, link), $"Entering {target.Name}");
        _isEntering = false;
        if (!target.TakesTime)
            RunBuffered();
    }

    void Remember(Node node, bool isWayBack)
    {
        if (node.IsHome)
            _history.Clear();
        int known = LastOf(node);
        if (isWayBack && known >= 0)
            node.Place = _history[known].Place;
        else if (_history is [.., var last])
            last.Place = last.Node.Place;
        if (!node.IsPopup)
        {
            // A screen replaces the popups from which it was opened.
            _history.RemoveAll(stop => stop.Node.IsPopup);
            if (!isWayBack && _history is [.., { Place: { } place }])
                known = _history.FindLastIndex(stop => stop.Node == node && stop.From == place);
            if (known >= 0 && (isWayBack || !node.ShowsMany))
                _history.RemoveRange(known, _history.Count - known);
        }
        else if (known >= 0 && known == _history.Count - 2)
            _history.RemoveAt(known + 1);
        if (node.IsPopup)
            _history.RemoveAll(stop => stop.Node == node);
        else if (_history is [.., var top] && top.Node == node)
            _history.Remove(top);
        _history.Add(new(node, _history is [.., var before] ? before.Place : null));
    }

    int LastOf(Node node) => _history.FindLastIndex(stop => stop.Node == node);

    /// <summary>Makes the player skip this node when he goes back. Does not apply to the current node.</summary>
    public void Forget(Node node)
    {
        if (node != Current && !node.IsHome)
            _history.RemoveAll(stop => stop.Node == node);
    }

    /// <summary>Returns the node to which the player would go back from this one, or null.</summary>
    public Node Below(Node node) => LastOf(node) is > 0 and var index ? _history[index - 1].Node : null;
}
