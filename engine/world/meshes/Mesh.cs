namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Coloured triangles for a renderer. Meshes can be shared, because a renderer only changes its own copy.
/// </summary>
public sealed class Mesh
{
    public const int MaxVertices = ushort.MaxValue;

    /// <param name="visibleIndexCount">See <see cref="VisibleIndexCount"/>; -1 if all triangles can be visible.</param>
    public Mesh(string name, Vertex[] vertices, ushort[] indices, int visibleIndexCount = -1)
    {
        Name = name;
        Vertices = vertices;
        Indices = indices;
        VisibleIndexCount = visibleIndexCount < 0 ? indices.Length : visibleIndexCount;
        OnVerticesChanged();
    }

    /// <summary>
    /// A square of 1 metre around the origin, facing a camera that looks along z. A texture covers it once.
    /// </summary>
    public static Mesh Quad { get; } =
        new("quad", [Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)], [0, 1, 2, 0, 2, 3]);

    static Vertex Corner(float u, float v) =>
        Vertex.White with
        {
            Position = new(0.5f - u, v - 0.5f, 0), // For this camera, x points to the left.
            Normal = new(0, 0, -127),
            Uv = new(u, v),
        };

    public string Name { get; }
    public Vertex[] Vertices { get; }
    public ushort[] Indices { get; }

    /// <summary>
    /// The number of indices for triangles that can be visible. The triangles after them face away from every camera
    /// and only cast shadows.
    /// </summary>
    public int VisibleIndexCount { get; }

    /// <summary>The corners of the bounding box, with each vertex in the space of its bone.</summary>
    public Vector3 Min { get; private set; }
    public Vector3 Max { get; private set; }

    /// <summary>The largest possible distance of a vertex from its bone, or from the origin.</summary>
    internal float BoundingRadius => Vector3.Max(Vector3.Abs(Min), Vector3.Abs(Max)).Length();

    /// <summary>Increases when the vertices change.</summary>
    internal int Version { get; private set; }

    /// <summary>Names of the transforms that move the vertices; empty for a mesh that moves as a whole.</summary>
    public string[] Bones { get; init; } = [];
    public MeshTint[] Tints { get; init; } = [];

    /// <summary>The initial materials of a renderer with this mesh; empty for the default material.</summary>
    public Material[] Materials { get; init; } = [];
    public Morph[] Morphs { get; init; } = [];

    /// <summary>True for units and what they hold. These get a dark outline if the scene's lighting has one.</summary>
    public bool HasOutline { get; init; }

    /// <summary>Whether this is the glow around lamps instead of a solid mesh.</summary>
    public bool IsHalo => Vertices.Length > 0 && Vertices[0].Halo > 0;

    /// <summary>-1 if there is no morph of that name.</summary>
    public int FindMorphIndex(string name) => Array.FindIndex(Morphs, morph => morph.Name == name);

    /// <summary>
    /// Returns a copy with one more morph, which moves each vertex to a new position in the space of its bone.
    /// </summary>
    public Mesh WithMorph(string name, Func<Vertex, Vector3> getNewPosition) =>
        WithMorph(name, Array.ConvertAll(Vertices, v => Morph.DeformVertex(v, getNewPosition, HasOutline)));

    /// <summary>
    /// Returns a copy with one more morph. The shape must have the same triangles in the same order.
    /// </summary>
    public Mesh WithMorph(string name, Mesh shape)
    {
        if (shape.Indices.Length != Indices.Length)
            throw new ArgumentException($"The morph \"{name}\" has different triangles from \"{Name}\".");
        Vertex[] moved = [.. Vertices];
        for (int i = 0; i < Indices.Length; i++)
            moved[Indices[i]] = shape.Vertices[shape.Indices[i]];
        return WithMorph(name, moved);
    }

    Mesh WithMorph(string name, Vertex[] movedVertices) =>
        WithVertices(Vertices, [.. Morphs, Morph.FromVertices(name, Vertices, movedVertices)]);

    internal Mesh WithVertices(Vertex[] vertices, Morph[] morphs) =>
        new(Name, vertices, Indices, VisibleIndexCount)
        {
            Bones = Bones,
            Tints = Tints,
            Materials = Materials,
            Morphs = morphs,
            HasOutline = HasOutline,
        };

    /// <summary>Must be called after the vertices were changed.</summary>
    internal void OnVerticesChanged()
    {
        Version++;
        if (Vertices.Length == 0)
            return;

        Vector3 min = Vertices[0].Position;
        Vector3 max = min;
        foreach (ref readonly var v in Vertices.AsSpan())
        {
            min = Vector3.Min(min, v.Position);
            max = Vector3.Max(max, v.Position);
        }
        Min = min;
        Max = max;
    }

    public override string ToString() => Name;
}
