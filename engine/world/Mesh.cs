namespace Korvo.Engine;

using System.Numerics;

/// <summary>Triangles with colours: what a renderer draws. Never changed once made, so it can be shared freely.</summary>
public sealed class Mesh
{
    public const int MaxVertices = ushort.MaxValue;

    public Mesh(string name, Vertex[] vertices, ushort[] indices, int seenIndices = -1)
    {
        Name = name;
        Vertices = vertices;
        Indices = indices;
        SeenIndices = seenIndices < 0 ? indices.Length : seenIndices;
        if (vertices.Length == 0) return;
        Min = Max = vertices[0].Position;
        foreach (ref readonly var v in vertices.AsSpan())
        {
            Min = Vector3.Min(Min, v.Position);
            Max = Vector3.Max(Max, v.Position);
        }
    }

    public string Name { get; }
    public Vertex[] Vertices { get; }
    public ushort[] Indices { get; }
    /// <summary>So many of the first indices are worth drawing; the rest face away from every camera and only cast shadows.</summary>
    public int SeenIndices { get; }
    /// <summary>The corners of a box around all vertices, each in the space of its bone.</summary>
    public Vector3 Min { get; }
    public Vector3 Max { get; }
    /// <summary>How far the furthest vertex is from its bone, or from the origin.</summary>
    internal float Reach => Vector3.Max(Vector3.Abs(Min), Vector3.Abs(Max)).Length();

    /// <summary>Names of the transforms that move the vertices; empty for a mesh that moves as a whole.</summary>
    public string[] Bones { get; init; } = [];
    public MeshTint[] Tints { get; init; } = [];
    /// <summary>What its renderer starts with; empty for the engine's default.</summary>
    public Material[] Materials { get; init; } = [];
    public string[] Morphs { get; init; } = [];
    /// <summary>A figure or a thing to hold: drawn with a dark outline where the scene has one.</summary>
    public bool HasOutline { get; init; }
    /// <summary>Glow around lamps instead of a solid.</summary>
    public bool IsHalo => Vertices.Length > 0 && Vertices[0].Halo > 0;

    public override string ToString() => Name;
}
