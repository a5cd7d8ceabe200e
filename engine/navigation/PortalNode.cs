namespace Korvo.Engine;

/// <summary>A way that is open from every node. Nobody stays here: whoever enters goes on at once.</summary>
public sealed class PortalNode : Node
{
    /// <summary>The node that it was last entered from.</summary>
    public Node Source { get; private set; }
    public Node Target => Links[0].Target;

    public override void OnEnter(Node previousActiveNode, Connection connection) => Source = previousActiveNode;
}
