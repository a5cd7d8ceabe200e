namespace Korvo.Engine;

using Raylib_cs;

/// <summary>A mesh in the memory of the graphics card.</summary>
sealed unsafe class GpuMesh
{
    const int Float = 0x1406;
    const int SignedByte = 0x1400;
    const int UnsignedByte = 0x1401;
    const int HalfFloat = 0x140B;

    readonly uint _array;
    readonly uint _vertices;
    readonly uint _indices;
    int _version;

    public GpuMesh(Mesh mesh)
    {
        _version = mesh.Version;
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        fixed (Vertex* v = mesh.Vertices)
            _vertices = Rlgl.LoadVertexBuffer(v, mesh.Vertices.Length * Vertex.Size, dynamic: false);

        // The fields of Vertex, at the locations that the shaders name.
        SetAttribute(0, 3, Float, isNormalized: false, offset: 0); // Position
        SetAttribute(1, 3, SignedByte, isNormalized: true, offset: 12); // Normal
        SetAttribute(2, 3, SignedByte, isNormalized: true, offset: 16); // Extra
        SetAttribute(3, 4, UnsignedByte, isNormalized: true, offset: 20); // R, G, B, Matte
        SetAttribute(4, 4, UnsignedByte, isNormalized: false, offset: 24); // Bone, Tint, Sway, Wave
        SetAttribute(5, 3, UnsignedByte, isNormalized: false, offset: 28); // Halo, Pattern, Transparency
        SetAttribute(6, 2, HalfFloat, isNormalized: false, offset: 32); // Uv

        fixed (ushort* i = mesh.Indices)
            _indices = Rlgl.LoadVertexBufferElement(i, mesh.Indices.Length * sizeof(ushort), dynamic: false);
        Rlgl.DisableVertexArray();
    }

    static void SetAttribute(uint location, int componentCount, int type, bool isNormalized, int offset)
    {
        Rlgl.SetVertexAttribute(location, componentCount, type, isNormalized, Vertex.Size, offset);
        Rlgl.EnableVertexAttribute(location);
    }

    public void Draw(Mesh mesh, MeshPart part)
    {
        if (_version != mesh.Version)
            fixed (Vertex* v = mesh.Vertices)
                Rlgl.UpdateVertexBuffer(_vertices, v, mesh.Vertices.Length * Vertex.Size, 0);
        _version = mesh.Version;
        Rlgl.EnableVertexArray(_array);
        Rlgl.EnableVertexBufferElement(part.Buffer ?? _indices);
        Rlgl.DrawVertexArrayElements(part.First, part.Count, null);
    }

    public void Free()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
    }
}

/// <summary>A range of triangles. Their indices are in the mesh's own index buffer or in another one.</summary>
readonly record struct MeshPart(int First, int Count, uint? Buffer = null);
