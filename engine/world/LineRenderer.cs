namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// An unlit band through points in the world. It lies flat, facing the up direction of its object. The texture is
/// repeated along the band, once for each width.
/// </summary>
public sealed class LineRenderer : Renderer
{
    /// <param name="Position">The position along the line, from 0 (its start) to 1 (its end).</param>
    public readonly record struct AlphaKey(float Alpha, float Position);

    /// <summary>The maximum width at sharp corners, as a multiple of the line's width.</summary>
    const float MaxCornerWidth = 2;

    readonly List<Vector3> _points = [];
    readonly List<AlphaKey> _keys = [];
    Mesh _mesh;
    DrawGroup _group;

    /// <summary>The values for which the mesh was built. The default makes it be built again.</summary>
    (float Width, Vector3 Up) _builtFor;

    /// <summary>How many vertices of the mesh were written.</summary>
    int _vertexCount;

    /// <summary>In metres.</summary>
    public float Width { get; set; } = 0.1f;
    public Color Color { get; set; } = Color.White;
    public ReadOnlyList<Vector3> Points => new(_points);

    /// <summary>With fewer than two points, nothing is drawn.</summary>
    public void SetPoints(params ReadOnlySpan<Vector3> points)
    {
        _points.Clear();
        _points.AddRange(points);
        _builtFor = default;
    }

    /// <summary>The keys can be in any order. Without keys, the whole line is opaque.</summary>
    public void SetAlphaKeys(params ReadOnlySpan<AlphaKey> keys)
    {
        _keys.Clear();
        // Unlike List.Sort, this keeps the order of keys with the same position.
        foreach (var key in keys)
        {
            int index = _keys.Count;
            while (index > 0 && _keys[index - 1].Position > key.Position)
                index--;
            _keys.Insert(index, key);
        }
        _builtFor = default;
    }

    /// <param name="position">As in <see cref="AlphaKey"/>.</param>
    public float GetAlpha(float position)
    {
        if (_keys.Count == 0)
            return 1;

        int next = 0;
        while (next < _keys.Count && _keys[next].Position <= position)
            next++;
        if (next == 0)
            return _keys[0].Alpha;
        if (next == _keys.Count)
            return _keys[^1].Alpha;

        var a = _keys[next - 1];
        var b = _keys[next];
        return float.Lerp(a.Alpha, b.Alpha, (position - a.Position) / (b.Position - a.Position));
    }

    internal override Surface Surface => GetUnlitSurface(Color);

    internal override DrawGroup UpdateGroup()
    {
        float length = 0;
        for (int i = 1; i < _points.Count; i++)
            length += Vector3.Distance(_points[i - 1], _points[i]);
        if (length <= 0 || Width <= 0)
            return null;
        if (_builtFor != (Width, Transform.Up))
            BuildMesh(length);
        _group.Update();
        return _group;
    }

    /// <summary>Writes two vertices for each point, and for each alpha key between two points.</summary>
    void BuildMesh(float length)
    {
        _builtFor = (Width, Transform.Up);
        int maxVertexCount = 2 * (_points.Count + _keys.Count);
        if (_mesh == null || _mesh.Vertices.Length < maxVertexCount)
            CreateMesh(maxVertexCount);
        _vertexCount = 0;

        float distance = 0;
        int key = 0;
        WriteVertexPair(_points[0], GetCornerOffset(0), 0, GetAlpha(0));
        for (int i = 1; i < _points.Count; i++)
        {
            float step = Vector3.Distance(_points[i - 1], _points[i]);
            // Includes the keys at the next point. If the alpha jumps there, the part before it keeps the old one.
            float nextPoint = distance + step;
            for (; step > 0 && key < _keys.Count && _keys[key].Position * length <= nextPoint; key++)
            {
                float part = Math.Clamp((_keys[key].Position * length - distance) / step, 0, 1);
                var side = Vector3.Lerp(GetCornerOffset(i - 1), GetCornerOffset(i), part);
                var position = Vector3.Lerp(_points[i - 1], _points[i], part);
                WriteVertexPair(position, side, distance + step * part, _keys[key].Alpha);
            }
            distance += step;
            WriteVertexPair(_points[i], GetCornerOffset(i), distance, GetAlpha(distance / length));
        }

        // Unused triangles get an area of 0.
        _mesh.Vertices.AsSpan(_vertexCount).Fill(_mesh.Vertices[_vertexCount - 1]);
        _mesh.OnVerticesChanged();
    }

    /// <summary>The offset from a point to the edge of the band, in half widths.</summary>
    Vector3 GetCornerOffset(int point)
    {
        Vector3 before = GetSideDirection(point - 1);
        Vector3 after = GetSideDirection(point);
        Vector3 sum = before + after;
        if (before == default || after == default)
            return sum; // At an end of the band, only one of the two exists.
        if (sum.LengthSquared() < 1e-6f)
            return after; // The band turns back.

        // The sharper the corner, the shorter the sum, and the further its point lies from the centre.
        float cornerWidth = 2 / sum.Length();
        return Vector3.Normalize(sum) * Math.Min(cornerWidth, MaxCornerWidth);
    }

    /// <summary>The direction across the band between a point and the next one; 0 if there is no next one.</summary>
    Vector3 GetSideDirection(int point)
    {
        if (point < 0 || point + 1 >= _points.Count)
            return default;
        var side = Vector3.Cross(_points[point + 1] - _points[point], Transform.Up);
        return side.LengthSquared() < 1e-12f ? default : Vector3.Normalize(side);
    }

    void WriteVertexPair(Vector3 position, Vector3 side, float distance, float alpha)
    {
        var vertex = Vertex.White with { Transparency = (byte)MathF.Round(255 * (1 - Math.Clamp(alpha, 0, 1))) };
        _mesh.Vertices[_vertexCount++] = vertex with
        {
            Position = position + side * Width / 2,
            Uv = new(distance / Width, 0),
        };
        _mesh.Vertices[_vertexCount++] = vertex with
        {
            Position = position - side * Width / 2,
            Uv = new(distance / Width, 1),
        };
    }

    /// <summary>
    /// Creates a mesh with two triangles between each pair of vertices and the next, and its draw group.
    /// </summary>
    void CreateMesh(int vertexCount)
    {
        ushort[] indices =
        [
            .. Enumerable
                .Range(0, vertexCount / 2 - 1)
                .SelectMany(i => new[] { 0, 2, 1, 1, 2, 3 }.Select(corner => (ushort)(2 * i + corner))),
        ];
        _mesh = new("line", new Vertex[vertexCount], indices);
        _group = new(_mesh, bones: [null], tints: [], this);
        _group.Matrices[0] = Matrix4x4.Identity;
    }
}
