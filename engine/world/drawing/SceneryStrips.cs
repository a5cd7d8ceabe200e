namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Raylib_cs;

/// <summary>
/// The triangles of scenery by the strip of the picture in which they are seen: without a graphics card a triangle costs
/// as much as twenty of its points, so no strip may pay for the others. The strips lie flat like rivers, whose waves
/// would show a seam between upright ones.
/// </summary>
sealed unsafe class SceneryStrips : IDisposable
{
    public const int Count = 4; // so many edges are compared at once

    /// <summary>Metres that it may bend a thing.</summary>
    const float Wind = 0.2f;

    // Noted for a vertex, a bit for each strip in the first two: it may be above the strip's lower edge, below its upper
    // one, right of the picture's left edge, left of its right one.
    const int Above = 1;
    const int Below = 1 << Count;
    const int Right = Below << Count;
    const int Left = Right << 1;

    readonly List<(int Strip, DrawGroup Group, int First, int Count)> _parts = [];
    readonly List<ushort> _indices = [];
    readonly ushort[] _sides = new ushort[Mesh.MaxVertices];
    uint _buffer;

    /// <summary>The lowest row of a strip's points; that of the strip after the last is the height.</summary>
    public static int Bottom(int strip, int height) => strip * height / Count;

    /// <summary>Holds until the camera or the scenery moves.</summary>
    public void Sort(List<DrawGroup> scenery, in Matrix4x4 view, int height)
    {
        Dispose();
        _parts.Clear();
        _indices.Clear();
        var lowerEdges = Vector128.Create(EdgeOf(0), EdgeOf(1), EdgeOf(2), EdgeOf(3));
        var upperEdges = Vector128.Create(EdgeOf(1), EdgeOf(2), EdgeOf(3), EdgeOf(4));
        float slack = Wind * (LengthOf(view, 0) + LengthOf(view, 1) + LengthOf(view, 3));
        foreach (var group in scenery)
        {
            var toPicture = group.Place * view;
            var vertices = group.Mesh.Vertices;
            for (int i = 0; i < vertices.Length; i++)
            {
                var at = Vector4.Transform(vertices[i].Position, toPicture);
                var above = Vector128.GreaterThan(Vector128.Create(at.Y + slack), lowerEdges * at.W);
                var below = Vector128.LessThan(Vector128.Create(at.Y - slack), upperEdges * at.W);
                _sides[i] = (ushort)(
                    above.ExtractMostSignificantBits() * Above
                    | below.ExtractMostSignificantBits() * Below
                    | (at.X + slack > -at.W ? Right : 0u)
                    | (at.X - slack < at.W ? Left : 0u)
                );
            }
            for (int strip = 0; strip < Count; strip++)
                Add(group, strip);
        }
        fixed (ushort* indices = CollectionsMarshal.AsSpan(_indices))
            _buffer = Rlgl.LoadVertexBufferElement(indices, _indices.Count * sizeof(ushort), false);

        float EdgeOf(int strip) => 2f * Bottom(strip, height) / height - 1; // the picture is 2 high

        // how much a metre counts there at most
        static float LengthOf(in Matrix4x4 view, int column) =>
            new Vector3(view[0, column], view[1, column], view[2, column]).Length();
    }

    /// <summary>Leaves out triangles that have all their corners beyond the same edge.</summary>
    void Add(DrawGroup group, int strip)
    {
        int inside = (Above | Below) << strip | Right | Left;
        int first = _indices.Count;
        var indices = group.Mesh.Indices.AsSpan(0, group.Mesh.SeenIndices);
        for (int i = 0; i < indices.Length; i += 3)
            if (((_sides[indices[i]] | _sides[indices[i + 1]] | _sides[indices[i + 2]]) & inside) == inside)
                _indices.AddRange(indices.Slice(i, 3));
        if (_indices.Count > first)
            _parts.Add((strip, group, first, _indices.Count - first));
    }

    /// <summary>Lists what is in a strip. Of that, only the part inside is drawn until it is reset.</summary>
    public void Take(int strip, List<DrawGroup> groups)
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
