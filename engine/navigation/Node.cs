namespace Korvo.Engine;

/// <summary>One state of the navigation. A plain node only waits for an event.</summary>
public class Node
{
    public string Name { get; internal set; }
    public NavGraph Graph { get; internal set; }
    public List<Connection> Links { get; } = [];
    public bool IsActive => Graph != null && Graph.Current == this;

    /// <summary>The event that is sent when the player wants back from here and nothing lies behind.</summary>
    [Names(NamesAttribute.Message)]
    public string Leaves { get; set; }

    /// <summary>No way leads back from here to what was before.</summary>
    [Authored("home")]
    public bool IsHome { get; set; }

    /// <summary>
    /// It shows one of many places, such as a house. Who opens another one goes on, and the way back leads to where he
    /// was.
    /// </summary>
    [Authored("many")]
    public bool ShowsMany { get; set; }

    /// <summary>Which of many it shows. Its window says so, and finds it here again when the way back has led there.</summary>
    public object Place { get; set; }

    /// <summary>The navigation can come back here.</summary>
    protected internal virtual bool IsRemembered => false;

    /// <summary>It lies over the node that it was opened from.</summary>
    protected internal virtual bool IsPopup => false;

    /// <summary>After entering it, events wait until it calls <see cref="NavGraph.RunBuffered"/>.</summary>
    protected internal virtual bool TakesTime => false;

    public virtual void OnEnter(Node previousActiveNode, Connection connection) { }

    public virtual void OnExit(Node nextActiveNode, Connection connection) { }

    /// <summary>The graph begins to work.</summary>
    public virtual void Activate(NavGraph portalGraph) { }

    /// <summary>The graph has ended.</summary>
    public virtual void Deactivate() { }

    /// <summary>Takes over the settings of another node, but not its ways.</summary>
    public virtual void CopyNode(Node from) { }
}
