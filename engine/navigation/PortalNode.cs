namespace Korvo.Engine;

/// <summary>A route that can be taken from every node. The portal itself never becomes the current node.</summary>
public sealed class PortalNode : Node
{
    /// <summary>The node from which the portal was last entered.</summary>
    public Node Source { get; private set; }
    public Node Target => Connections[0].Target;

    public override void OnEnter(Node previousActiveNode, Connection connection) => Source = previousActiveNode;
}
