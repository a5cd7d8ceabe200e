namespace Korvo.Engine;

/// <summary>A script that was read for one run: its nodes, connected with each other.</summary>
public sealed class ScriptGraph : IDisposable
{
    readonly List<ScriptNode> _nodes = [];

    /// <summary>All steps, and all that gives them values.</summary>
    public IReadOnlyList<ScriptNode> Nodes => _nodes;

    /// <summary>Where it begins.</summary>
    internal ControlInput Start { get; set; }

    internal void Add(ScriptNode node)
    {
        node.Define();
        _nodes.Add(node);
    }

    public void Dispose()
    {
        foreach (var node in _nodes)
            Faults.Guard(node.Dispose, $"Disposing {node.GetType().Name}");
    }
}
