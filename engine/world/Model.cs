namespace Korvo.Engine;

/// <summary>What a model file holds: a tree of named nodes, and the meshes that hang on some of them.</summary>
public sealed class Model(string name, ModelNode[] nodes, Mesh[] meshes)
{
    public string Name { get; } = name;
    public ModelNode[] Nodes { get; } = nodes;
    public Mesh[] Meshes { get; } = meshes;

    public override string ToString() => Name;
}
