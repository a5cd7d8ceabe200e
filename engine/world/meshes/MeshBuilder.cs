namespace Korvo.Engine;

/// <summary>Joins triangles into as few meshes as possible. Equal vertices are shared.</summary>
public sealed class MeshBuilder
{
    readonly Dictionary<Vertex, ushort> _known = [];
    readonly List<Vertex> _vertices = [];
    readonly List<ushort> _seen = [];
    readonly List<ushort> _unseen = [];
    readonly List<Mesh> _done = [];
    readonly string _name;

    public MeshBuilder(string name) => _name = name;

    public string[] Bones { get; init; } = [];
    public MeshTint[] Tints { get; init; } = [];
    public Material[] Materials { get; init; } = [];
    public bool HasOutline { get; init; }

    /// <param name="isSeen">False for a triangle that no camera can see. It only casts a shadow.</param>
    public void AddTriangle(in Vertex a, in Vertex b, in Vertex c, bool isSeen = true)
    {
        if (_vertices.Count + 3 > Mesh.MaxVertices)
            FinishMesh();
        var indices = isSeen ? _seen : _unseen;
        indices.Add(GetOrAddVertex(a));
        indices.Add(GetOrAddVertex(b));
        indices.Add(GetOrAddVertex(c));
    }

    ushort GetOrAddVertex(in Vertex v)
    {
        if (_known.TryGetValue(v, out ushort index))
            return index;
        index = (ushort)_vertices.Count;
        _vertices.Add(v);
        return _known[v] = index;
    }

    void FinishMesh()
    {
        if (_vertices.Count > 0)
            _done.Add(
                new Mesh(_name, [.. _vertices], [.. _seen, .. _unseen], _seen.Count)
                {
                    Bones = Bones,
                    Tints = Tints,
                    HasOutline = HasOutline,
                    Materials = Materials,
                }
            );
        _known.Clear();
        _vertices.Clear();
        _seen.Clear();
        _unseen.Clear();
    }

    /// <summary>Usually one mesh; more if there are too many vertices for one.</summary>
    public List<Mesh> Build()
    {
        FinishMesh();
        return _done;
    }
}
