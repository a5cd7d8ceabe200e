namespace Korvo.Engine;

using System.Numerics;

/// <summary>The contents of a model file: a tree of named nodes, some of which have a mesh.</summary>
public sealed class Model(string name, ModelNode[] nodes, Mesh[] meshes)
{
    public const string Extension = ".model";

    public string Name { get; } = name;
    public ModelNode[] Nodes { get; } = nodes;
    public Mesh[] Meshes { get; } = meshes;

    /// <summary>Creates an object with the model's name and, below it, an object for each node.</summary>
    public SceneObject Build(Transform parent = null) => Build(parent, new SceneObject[Nodes.Length]);

    /// <param name="objects">Receives the object of each node.</param>
    internal SceneObject Build(Transform parent, Span<SceneObject> objects)
    {
        var root = new SceneObject(Name, parent: parent);
        for (int i = 0; i < Nodes.Length; i++)
        {
            var node = Nodes[i];
            objects[i] = new(node.Name, parent: node.Parent < 0 ? root.Transform : objects[node.Parent].Transform);
            var transform = objects[i].Transform;
            transform.LocalPosition = node.Position;
            transform.LocalRotation = node.Rotation;
            transform.LocalScale = new Vector3(node.Scale);
        }
        for (int i = 0; i < Nodes.Length; i++)
        {
            if (Nodes[i].Mesh < 0)
                continue;

            var renderer = objects[i].AddComponent<MeshRenderer>();
            renderer.Mesh = Meshes[Nodes[i].Mesh];
            if (renderer.Mesh.Materials.Length > 0)
                renderer.SharedMaterials = renderer.Mesh.Materials;
            // Fails for parts such as armour, which have no bones. They are bound later, to the body that wears them.
            if (renderer.Mesh.Bones.Length > 0)
                renderer.TryBindBones(root);
        }
        return root;
    }

    public override string ToString() => Name;
}
