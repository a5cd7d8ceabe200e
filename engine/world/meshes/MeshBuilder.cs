namespace Korvo.Engine;

/// <summary>Joins triangles into as few meshes as possible. Equal vertices are shared.</summary>
public sealed class MeshBuilder
{
    readonly Dictionary<Vertex, ushort> _vertexIndices = [];
    readonly List<Vertex> _vertices = [];
    readonly List<ushort> _visibleIndices = [];
    readonly List<ushort> _hiddenIndices = [];
    readonly List<Mesh> _meshes = [];
    readonly string _name;

    public MeshBuilder(string name) => _name = name;

    public string[] Bones { get; init; } = [];
    public MeshTint[] Tints { get; init; } = [];
    public Material[] Materials { get; init; } = [];
    public bool HasOutline { get; init; }

    /// <param name="isVisible">False for a triangle that no camera can see. It only casts a shadow.</param>
    public void AddTriangle(in Vertex a, in Vertex b, in Vertex c, bool isVisible = true)
    {
        if (_vertices.Count + 3 > Mesh.MaxVertices)
            FinishMesh();
        var indices = isVisible ? _visibleIndices : _hiddenIndices;
        indices.Add(GetOrAddVertex(a));
        indices.Add(GetOrAddVertex(b));
        indices.Add(GetOrAddVertex(c));
    }

    ushort GetOrAddVertex(in Vertex v)
    {
        if (_vertexIndices.TryGetValue(v, out ushort index))
            return index;
        index = (ushort)_vertices.Count;
        _vertices.Add(v);
        return _vertexIndices[v] = index;
    }

    void FinishMesh()
    {
        if (_vertices.Count > 0)
            _meshes.Add(
                new Mesh(_name, [.. _vertices], [.. _visibleIndices, .. _hiddenIndices], _visibleIndices.Count)
                {
                    Bones = Bones,
                    Tints = Tints,
                    HasOutline = HasOutline,
                    Materials = Materials,
                }
            );

        _vertexIndices.Clear();
        _vertices.Clear();
        _visibleIndices.Clear();
        _hiddenIndices.Clear();
    }

    /// <summary>Usually one mesh; more if there are too many vertices for one.</summary>
    public List<Mesh> Build()
    {
        FinishMesh();
        return _meshes;
    }
}
