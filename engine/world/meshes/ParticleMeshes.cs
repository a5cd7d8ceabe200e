namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.CompilerServices;

/// <summary>The meshes with which a <see cref="ParticleSystem"/> draws all of its particles at once.</summary>
static class ParticleMeshes
{
    /// <summary>By shape and number of copies. An unloaded shape is not kept in memory.</summary>
    static readonly ConditionalWeakTable<Mesh, Dictionary<int, Mesh>> RepeatedMeshes = [];

    /// <summary>The shape of particles that have no other.</summary>
    public static Mesh Lump { get; } = CreateLump();

    /// <summary>
    /// A mesh that contains a shape several times, but not more often than fits into a mesh. Each copy is moved by its
    /// own bone.
    /// </summary>
    /// <param name="count">At most <see cref="ParticleSystem.MaxParticles"/>.</param>
    public static Mesh GetRepeatedMesh(Mesh shape, int count)
    {
        count = Math.Min(count, Mesh.MaxVertices / Math.Max(1, shape.Vertices.Length));
        var meshes = RepeatedMeshes.GetOrCreateValue(shape);
        if (meshes.TryGetValue(count, out var cached))
            return cached;

        var vertices = new Vertex[shape.Vertices.Length * count];
        var indices = new ushort[shape.Indices.Length * count];
        for (int copy = 0; copy < count; copy++)
        {
            int first = copy * shape.Vertices.Length;
            // Particles are drawn without the tints of the shape.
            for (int i = 0; i < shape.Vertices.Length; i++)
                vertices[first + i] = shape.Vertices[i] with { Bone = (byte)copy, Tint = 0 };
            for (int i = 0; i < shape.Indices.Length; i++)
                indices[copy * shape.Indices.Length + i] = (ushort)(first + shape.Indices[i]);
        }
        var mesh = new Mesh(shape.Name, vertices, indices)
        {
            Bones = [.. Enumerable.Range(0, count).Select(i => $"{i}")],
        };
        meshes[count] = mesh;
        return mesh;
    }

    /// <summary>An icosahedron with a width of 1 metre, slightly flattened.</summary>
    static Mesh CreateLump()
    {
        // The corners of an icosahedron are those of three golden rectangles at right angles to each other.
        float goldenRatio = (1 + MathF.Sqrt(5)) / 2;
        float near = 1 / MathF.Sqrt(1 + MathF.Pow(goldenRatio, 2));
        float far = MathF.Sqrt(1 - near * near);
        var corners = new List<Vector3>();
        foreach (float a in new[] { -near, near })
        foreach (float b in new[] { -far, far })
            corners.AddRange([new(0, a, b), new(a, b, 0), new(b, 0, a)]);

        var builder = new MeshBuilder("lump");
        // Smooth shading, because flat triangles make smoke look like crumpled paper.
        static Vertex Corner(Vector3 at) =>
            new()
            {
                Position = at / 2 * new Vector3(1, 0.9f, 1),
                Normal = Vertex.Direction.FromVector(at),
                R = 243,
                G = 231,
                B = 204,
                Matte = 166,
            };
        bool AreNeighbours(int i, int j) => Vector3.Distance(corners[i], corners[j]) < near * 2.1f;

        for (int i = 0; i < corners.Count; i++)
        for (int j = i + 1; j < corners.Count; j++)
        for (int k = j + 1; k < corners.Count; k++)
        {
            if (!AreNeighbours(i, j) || !AreNeighbours(j, k) || !AreNeighbours(i, k))
                continue;
            var a = corners[i];
            var b = corners[j];
            var c = corners[k];
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), a) < 0)
                (b, c) = (c, b);
            builder.AddTriangle(Corner(a), Corner(b), Corner(c));
        }
        return builder.Build().Single();
    }
}
