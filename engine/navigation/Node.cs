namespace Korvo.Engine;

/// <summary>A state of the navigation, such as a screen. A plain node only waits for an event.</summary>
public class Node
{
    public string Name { get; internal set; }
    public NavGraph Graph { get; internal set; }
    public List<Connection> Connections { get; } = [];
    public bool IsActive => Graph != null && Graph.Current == this;

    /// <summary>The event to send if the player goes back from here and there is no previous node.</summary>
    [Authored("leaves"), RefersTo(RefersToAttribute.Message)]
    public string BackEvent { get; set; }

    /// <summary>If true, entering the node clears the history, so that the player cannot go back.</summary>
    [Authored("home")]
    public bool IsHome { get; set; }

    /// <summary>
    /// Whether the node shows one of many objects, such as a house. If the player opens another house from a later
    /// screen, he can go back to the first one.
    /// </summary>
    [Authored("many")]
    public bool ShowsOneOfMany { get; set; }

    /// <summary>
    /// What the node shows, such as a house. Set by its window, and restored when the player goes back.
    /// </summary>
    public object Subject { get; set; }

    /// <summary>Whether the player can go back to this node.</summary>
    protected internal virtual bool IsKeptInHistory => false;

    /// <summary>Whether the node appears over the one from which it was opened.</summary>
    protected internal virtual bool IsPopup => false;

    /// <summary>
    /// If true, events wait after entering until the node calls <see cref="NavGraph.CompleteTransition"/>. It must do so
    /// even if its views never appear.
    /// </summary>
    protected internal virtual bool CompletesLater => false;

    public virtual void OnEnter(Node previousActiveNode, Connection connection) { }

    public virtual void OnExit(Node nextActiveNode, Connection connection) { }

    /// <summary>Called for all nodes when the graph starts.</summary>
    public virtual void Activate(NavGraph portalGraph) { }

    /// <summary>Called for all nodes when the graph stops for good.</summary>
    public virtual void Deactivate() { }

    /// <summary>Copies the settings of another node, but not its routes.</summary>
    public virtual void CopyNode(Node from) { }
}
