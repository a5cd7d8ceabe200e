namespace Korvo.Engine;

/// <summary>A node that shows and hides views. It can also open another node after a delay.</summary>
public class UINode : Node
{
    IDisposable _delay;

    [Authored("show")]
    public List<ViewRef> ShowOnEnter { get; set; } = [];

    [Authored("hide")]
    public List<ViewRef> HideOnEnter { get; set; } = [];

    [Authored("show-after")]
    public List<ViewRef> ShowOnExit { get; set; } = [];

    [Authored("hide-after")]
    public List<ViewRef> HideOnExit { get; set; } = [];

    public override void OnEnter(Node previousActiveNode, Connection connection) =>
        ApplyViews(ShowOnEnter, HideOnEnter);

    public override void OnExit(Node nextActiveNode, Connection connection)
    {
        _delay?.Dispose();
        _delay = null;
        ApplyViews(ShowOnExit, HideOnExit);
    }

    static void ApplyViews(List<ViewRef> show, List<ViewRef> hide)
    {
        foreach (var view in show)
            View.RequestShow(view.Name);
        foreach (var view in hide)
            View.RequestHide(view.Name);
    }

    /// <summary>
    /// Starts the delay after which the graph follows the connection without an event, if there is one. Called when the
    /// node is complete: twice if a waiting event has led to it and it is complete at once.
    /// </summary>
    internal void StartDelay()
    {
        var connection = Connections.Find(c => c.EventName == null);
        if (_delay == null && connection != null)
            _delay = Clock.After(connection.Seconds, () => Graph.FollowConnection(connection), unscaled: true);
    }

    public override void Deactivate() => _delay?.Dispose();

    public override void CopyNode(Node from)
    {
        base.CopyNode(from);
        if (from is not UINode other)
            return;
        ShowOnEnter = [.. other.ShowOnEnter];
        HideOnEnter = [.. other.HideOnEnter];
        ShowOnExit = [.. other.ShowOnExit];
        HideOnExit = [.. other.HideOnExit];
    }
}
