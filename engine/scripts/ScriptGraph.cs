namespace Korvo.Engine;

/// <summary>The connected nodes of a script. Each run has its own graph, because nodes have a state.</summary>
public sealed class ScriptGraph : IDisposable
{
    readonly List<ScriptNode> _nodes = [];

    /// <summary>All steps, and the nodes that provide values for them.</summary>
    public IReadOnlyList<ScriptNode> Nodes => _nodes;

    /// <summary>The first step.</summary>
    internal StepEntry Start { get; set; }

    internal void AddNode(ScriptNode node)
    {
        node.DefinePorts();
        _nodes.Add(node);
    }

    public void Dispose()
    {
        foreach (var node in _nodes)
            Faults.RunSafely(node.Dispose, $"Disposing {node.GetType().Name} failed");
    }
}
