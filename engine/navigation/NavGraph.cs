namespace Korvo.Engine;

/// <summary>
/// The screens of the game and the routes between them. When an event arrives, the graph follows the route for it from
/// the current node or, if there is none, from a portal.
/// </summary>
/// <remarks>
/// In a transition, the graph leaves a node and enters the next one, which calls <see cref="CompleteTransition"/> when
/// its views are visible. Events that have arrived in between are handled one frame later. If they have not led to
/// another node, the delay of this node starts (<see cref="UINode.StartDelay"/>).
/// </remarks>
public sealed class NavGraph
{
    readonly NavHistory _history = new();

    /// <summary>
    /// Events that arrived during a transition, with the node that was the current one then, and the window that they
    /// are to close, if any.
    /// </summary>
    readonly List<(GameEventMessage Event, Node SentAt, View Window)> _pendingEvents = [];
    bool _isRunning;

    /// <summary>Whether <see cref="FollowPendingEvents"/> will be called in the next frame.</summary>
    bool _isFollowUpScheduled;
    bool _isEntering;

    /// <summary>All nodes. The graph starts at the first one.</summary>
    public List<Node> Nodes { get; } = [];
    public List<PortalNode> Portals { get; } = [];

    public Node Current { get; private set; }

    /// <summary>True until the current node is complete and no events are waiting.</summary>
    public bool IsTransitioning { get; private set; }

    /// <summary>
    /// Raised if a node, when it is entered, sends an event that leads back to itself. The event is ignored, because it
    /// would cause an endless loop. The arguments are the node and the event.
    /// </summary>
    public event Action<Node, string> LoopAvoided;

    public Node Find(string name) => Nodes.Find(n => n.Name == name);

    public void Activate()
    {
        _isRunning = true;
        Channel.AddHandler<GameEventMessage>(HandleEvent);
        Channel.AddHandler<RouteQuery>(AnswerQuery);
        foreach (var node in Nodes)
            node.Activate(this);
        EnterNode(Nodes[0], from: null, connection: null);
    }

    /// <summary>Stops the graph for good. The next start of the game reads a new one from its file.</summary>
    public void Deactivate()
    {
        _isRunning = false;
        Channel.RemoveHandler<GameEventMessage>(HandleEvent);
        Channel.RemoveHandler<RouteQuery>(AnswerQuery);
        foreach (var node in Nodes)
            node.Deactivate();
    }

    // ---- events ----

    public void HandleEvent(GameEventMessage e)
    {
        // A portal to the node that is just being entered would be followed again and again.
        bool wouldLoop = _isEntering && Portals.Exists(p => p.Name == e.EventName && p.Target == Current);
        if (wouldLoop)
            LoopAvoided?.Invoke(Current, e.EventName);
        else if (!IsTransitioning)
            FollowEvent(e.EventName);
        else if (HasRoute(e.EventName))
            AddPendingEvent(e);
    }

    void AddPendingEvent(GameEventMessage e)
    {
        // Requests to close the same window count once. The second one would also close the previous screen if it shows
        // the same window.
        var window = FindWindowToClose(e);
        bool isRepeated = window is not null && _pendingEvents.Exists(p => p.Window == window);
        if (!isRepeated)
            _pendingEvents.Add((e, Current, window));
    }

    /// <summary>
    /// The window that wants to be closed, or whose button was clicked. Null for other events, and if the player goes
    /// back from whatever is in front, for example with Escape.
    /// </summary>
    static View FindWindowToClose(GameEventMessage e) =>
        e.EventName == GameEventMessage.Back ? e.Source.OrNull()?.GetComponentInParent<View>() : null;

    void AnswerQuery(RouteQuery query) => query.HasMatch |= HasRoute(query.EventName);

    // Checks the routes of all nodes. When a waiting event is handled, another node may be the current one.
    bool HasRoute(string eventName) =>
        eventName == GameEventMessage.Back
        || Portals.Exists(p => p.Name == eventName)
        || Nodes.Exists(n => n.Connections.Exists(c => c.EventName == eventName));

    /// <summary>
    /// Called when the current node is complete. Waiting events are handled in the next frame, so that the messages
    /// about this transition are sent before the next one starts.
    /// </summary>
    public void CompleteTransition()
    {
        IsTransitioning = _pendingEvents.Count > 0; // New events wait until the pending ones are handled.
        if (!IsTransitioning)
        {
            (Current as UINode)?.StartDelay();
        }
        else if (!_isFollowUpScheduled)
        {
            Clock.NextFrame(FollowPendingEvents);
            _isFollowUpScheduled = true;
        }
    }

    void FollowPendingEvents()
    {
        if (!_isRunning)
            return;

        _isFollowUpScheduled = false;
        IsTransitioning = false;
        while (_pendingEvents.Count > 0 && !IsTransitioning)
        {
            var (next, sentAt, window) = _pendingEvents[0];
            _pendingEvents.RemoveAt(0);
            if (window is null)
                FollowEvent(next.EventName);
            else
                CloseWindow(window, sentAt);
        }

        if (!IsTransitioning)
            CompleteTransition();
    }

    /// <summary>Handles a request to close a window, which may be covered or closed by now.</summary>
    void CloseWindow(View window, Node node)
    {
        bool isCovered = node != Current && _history.Contains(node);
        if (isCovered)
            RemoveFromHistory(node); // The window in front of it stays open.
        else if (window && window.IsOpen)
            FollowEvent(GameEventMessage.Back);
    }

    void FollowEvent(string eventName)
    {
        if (Current.Connections.Find(c => c.EventName == eventName) is { } connection)
            FollowConnection(connection);
        else if (Portals.Find(p => p.Name == eventName) is { } portal)
            GoToNode(portal.Target, portal.Connections[0], portal);
        else if (eventName == GameEventMessage.Back)
        {
            bool hasGoneBack = GoBack();
            if (!hasGoneBack && Current.BackEvent != null)
                GameEventMessage.SendEvent(Current.BackEvent);
        }
    }

    internal void FollowConnection(Connection connection) => GoToNode(connection.Target, connection, portal: null);

    /// <summary>
    /// Closes a popup, or returns to the previous screen. Returns false if there is nothing to go back to.
    /// </summary>
    bool GoBack()
    {
        var previous = FindPreviousNode(Current);
        if (previous == null)
            return false;

        GoToNode(previous, connection: null, portal: null);
        return true;
    }

    // ---- moving ----

    /// <param name="connection">The connection that leads to the node. Null if the player goes back.</param>
    /// <param name="portal">The portal to which the connection belongs, or null.</param>
    void GoToNode(Node target, Connection connection, PortalNode portal)
    {
        var from = Current;
        IsTransitioning = true;
        Faults.RunSafely(() => from.OnExit(portal ?? target, connection), $"Leaving {from.Name} failed");
        if (portal != null)
            Faults.RunSafely(() => portal.OnEnter(from, connection: null), $"Entering {portal.Name} failed");
        EnterNode(target, portal ?? from, connection);
    }

    void EnterNode(Node target, Node from, Connection connection)
    {
        IsTransitioning = true;
        Current = target;
        bool isGoingBack = connection == null; // Or starting, with an empty history.
        if (target.IsKeptInHistory)
            _history.Add(target, isGoingBack);

        _isEntering = true;
        Faults.RunSafely(() => target.OnEnter(from, connection), $"Entering {target.Name} failed");
        _isEntering = false;

        if (!target.CompletesLater)
            CompleteTransition();
    }

    /// <summary>Makes the player skip this node when he goes back. Does not apply to the current node.</summary>
    public void RemoveFromHistory(Node node)
    {
        if (node != Current && !node.IsHome)
            _history.Remove(node);
    }

    /// <summary>Returns the node to which the player would go back from this one, or null.</summary>
    public Node FindPreviousNode(Node node) => _history.FindPrevious(node);
}
