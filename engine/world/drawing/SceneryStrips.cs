namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Raylib_cs;

/// <summary>
/// Sorts the triangles of the scenery by the horizontal strip of the image in which they are visible, so that each
/// strip can be drawn alone. With software OpenGL, a triangle costs as much as twenty pixels. The strips are horizontal
/// because rivers are: a border across a river would be visible as a seam in its waves.
/// </summary>
sealed unsafe class SceneryStrips : IDisposable
{
    public const int Count = 4; // As many edges as a vector compares at once.

    /// <summary>How far the wind can move a vertex, in metres.</summary>
    const float MaxWindOffset = 0.2f;

    // Flags for a vertex. The first two have a bit for each strip. The vertex may be above the strip's lower edge,
    // below its upper edge, right of the image's left edge, or left of its right edge.
    const int Above = 1;
    const int Below = 1 << Count;
    const int Right = Below << Count;
    const int Left = Right << 1;

    readonly List<(int Strip, DrawGroup Group, int First, int Count)> _parts = [];
    readonly List<ushort> _indices = [];
    readonly ushort[] _visibilityFlags = new ushort[Mesh.MaxVertices];
    uint _buffer;

    /// <summary>The lowest row of pixels in a strip. For the strip after the last one, the image's height.</summary>
    public static int GetBottomPixelRow(int strip, int imageHeight) => strip * imageHeight / Count;

    /// <summary>Must be called again when the camera or the scenery has moved.</summary>
    public void SortTriangles(List<DrawGroup> scenery, in Matrix4x4 view, int height)
    {
        Dispose();
        _parts.Clear();
        _indices.Clear();

        var lowerEdges = Vector128.Create(EdgeOf(0), EdgeOf(1), EdgeOf(2), EdgeOf(3));
        var upperEdges = Vector128.Create(EdgeOf(1), EdgeOf(2), EdgeOf(3), EdgeOf(4));
        float slack = MaxWindOffset * (LengthOf(view, 0) + LengthOf(view, 1) + LengthOf(view, 3));

        foreach (var group in scenery)
        {
            var toPicture = group.Matrices[0] * view;
            var vertices = group.Mesh.Vertices;
            for (int i = 0; i < vertices.Length; i++)
            {
                var at = Vector4.Transform(vertices[i].Position, toPicture);
                var above = Vector128.GreaterThan(Vector128.Create(at.Y + slack), lowerEdges * at.W);
                var below = Vector128.LessThan(Vector128.Create(at.Y - slack), upperEdges * at.W);
                _visibilityFlags[i] = (ushort)(
                    above.ExtractMostSignificantBits() * Above
                    | below.ExtractMostSignificantBits() * Below
                    | (at.X + slack > -at.W ? Right : 0u)
                    | (at.X - slack < at.W ? Left : 0u)
                );
            }

            for (int strip = 0; strip < Count; strip++)
                AddTriangles(group, strip);
        }

        fixed (ushort* indices = CollectionsMarshal.AsSpan(_indices))
            _buffer = Rlgl.LoadVertexBufferElement(indices, _indices.Count * sizeof(ushort), dynamic: false);

        // The image is 2 units high in clip space.
        float EdgeOf(int strip) => 2f * GetBottomPixelRow(strip, height) / height - 1;

        // The length of a metre in clip space, at most.
        static float LengthOf(in Matrix4x4 view, int column) =>
            new Vector3(view[0, column], view[1, column], view[2, column]).Length();
    }

    /// <summary>
    /// Adds the triangles that may be visible in a strip: those whose corners are not all beyond the same edge.
    /// </summary>
    void AddTriangles(DrawGroup group, int strip)
    {
        int inside = (Above | Below) << strip | Right | Left;
        int first = _indices.Count;
        var indices = group.Mesh.Indices.AsSpan(0, group.Mesh.VisibleIndexCount);
        for (int i = 0; i < indices.Length; i += 3)
        {
            int flags =
                _visibilityFlags[indices[i]] | _visibilityFlags[indices[i + 1]] | _visibilityFlags[indices[i + 2]];
            if ((flags & inside) == inside)
                _indices.AddRange(indices.Slice(i, 3));
        }
        if (_indices.Count > first)
            _parts.Add((strip, group, first, _indices.Count - first));
    }

    /// <summary>
    /// Lists the objects in a strip, and limits them to their triangles there. The caller must reset their
    /// <see cref="DrawGroup.Part"/> afterwards.
    /// </summary>
    public void CollectGroupsInStrip(int strip, List<DrawGroup> groups)
    {
        foreach (var part in _parts)
        {
            if (part.Strip != strip)
                continue;
            part.Group.Part = new(part.First, part.Count, _buffer);
            groups.Add(part.Group);
        }
    }

    public void Dispose()
    {
        if (_buffer != 0)
            Rlgl.UnloadVertexBuffer(_buffer);
        _buffer = 0;
    }
}
