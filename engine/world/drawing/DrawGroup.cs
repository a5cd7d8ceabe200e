namespace Korvo.Engine;

using System.Numerics;

/// <summary>One draw: a mesh with its own look, whose bones are transforms of one or of many renderers.</summary>
sealed class DrawGroup
{
    public const int MaxBones = 60, MaxTints = 32;
    /// <summary>Vertices that the material colours are this dark by themselves, so that they can be shaded up as well as down.</summary>
    const float TintBase = 160 / 255f;

    readonly Transform[] _bones;
    readonly (MeshRenderer Renderer, MeshTint Tint)[] _tints;
    readonly Vector4[] _tintColors;
    readonly (Material[] Materials, int Changes)[] _tintSources;

    public Mesh Mesh { get; }
    public Surface Surface { get; }
    public int Layer { get; }
    public bool CastsShadows { get; }
    /// <summary>Three rows of a matrix for each bone, ready for the shader.</summary>
    public Vector4[] Rows { get; }
    public ReadOnlySpan<Vector4> Tints => _tintColors;
    public Vector3 Position => PositionOf(0);

    /// <summary>A ball around everything; for particles it is not known.</summary>
    public (Vector3 Centre, float Radius) Ball
    {
        get
        {
            if (_bones[0] == null) return (default, float.PositiveInfinity);
            Vector3 centre = default;
            for (int i = 0; i < _bones.Length; i++) centre += PositionOf(i);
            centre /= _bones.Length;
            float furthest = 0, scale = 0;
            for (int i = 0; i < _bones.Length; i++)
            {
                furthest = Math.Max(furthest, Vector3.DistanceSquared(centre, PositionOf(i)));
                scale = Math.Max(scale, Rows[i * 3 + 1].AsVector3().LengthSquared());
            }
            return (centre, MathF.Sqrt(furthest) + Mesh.Reach * MathF.Sqrt(scale));
        }
    }

    Vector3 PositionOf(int bone) => new(Rows[bone * 3].W, Rows[bone * 3 + 1].W, Rows[bone * 3 + 2].W);

    public DrawGroup(Mesh mesh, Transform[] bones, (MeshRenderer, MeshTint)[] tints, Renderer like)
    {
        (Mesh, _bones, _tints) = (mesh, bones, tints);
        (Surface, Layer, CastsShadows) = (like.Surface, like.Object.Layer, like.CastsShadows);
        Rows = new Vector4[bones.Length * 3];
        _tintColors = new Vector4[tints.Length + 1];
        _tintColors[0] = Vector4.One;
        _tintSources = new (Material[], int)[tints.Length];
    }

    public bool IsLike(Renderer r) => Layer == r.Object.Layer && CastsShadows == r.CastsShadows && Surface == r.Surface;

    /// <summary>Brings bones and colours up to date.</summary>
    public void Update()
    {
        for (int i = 0; i < _bones.Length; i++)
            if (_bones[i]) SetRows(Rows.AsSpan(i * 3), _bones[i].LocalToWorld);
        for (int i = 0; i < _tints.Length; i++)
        {
            var (renderer, tint) = _tints[i];
            if (!renderer) continue;
            int changes = 0;
            foreach (var material in renderer.SharedMaterials) changes += material?.Changes ?? 0;
            if (_tintSources[i] == (renderer.SharedMaterials, changes)) continue;
            _tintSources[i] = (renderer.SharedMaterials, changes);
            _tintColors[i + 1] = new(tint.In(renderer.SharedMaterials) / TintBase, 1);
        }
    }

    public static void SetRows(Span<Vector4> rows, in Matrix4x4 m)
    {
        rows[0] = new(m.M11, m.M21, m.M31, m.M41);
        rows[1] = new(m.M12, m.M22, m.M32, m.M42);
        rows[2] = new(m.M13, m.M23, m.M33, m.M43);
    }

    /// <summary>A renderer by itself, its mesh as it is.</summary>
    public static DrawGroup Of(MeshRenderer renderer) =>
        new(renderer.Mesh, BonesOf(renderer), Array.ConvertAll(renderer.Mesh.Tints, t => (renderer, t)), renderer);

    static Transform[] BonesOf(MeshRenderer renderer) =>
        renderer.Mesh.Bones.Length == 0 || renderer.Bones.Length < renderer.Mesh.Bones.Length
            ? [.. Enumerable.Repeat(renderer.Transform, Math.Max(1, renderer.Mesh.Bones.Length))]
            : renderer.Bones;

    /// <summary>Renderers of equal looks, joined into as few meshes as the limits allow.</summary>
    public static IEnumerable<DrawGroup> Join(IReadOnlyList<MeshRenderer> renderers)
    {
        var vertices = new List<Vertex>();
        var indices = new List<ushort>();
        var bones = new List<Transform>();
        var tints = new List<(MeshRenderer, MeshTint)>();
        foreach (var renderer in renderers)
        {
            var mesh = renderer.Mesh;
            var own = BonesOf(renderer);
            if (vertices.Count + mesh.Vertices.Length > Mesh.MaxVertices || bones.Count
                + own.Length > MaxBones || tints.Count + mesh.Tints.Length > MaxTints - 1)
                if (vertices.Count > 0) yield return Finish();
            int first = vertices.Count, firstTint = tints.Count;
            var places = new byte[own.Length];
            for (int i = 0; i < own.Length; i++)
            {
                int at = bones.IndexOf(own[i]);
                if (at < 0)
                {
                    at = bones.Count;
                    bones.Add(own[i]);
                }
                places[i] = (byte)at;
            }
            foreach (var tint in mesh.Tints) tints.Add((renderer, tint));
            foreach (var vertex in mesh.Vertices)
                vertices.Add(vertex with { Bone = places[vertex.Bone], Tint = (byte)(vertex.Tint == 0 ? 0 : vertex.Tint + firstTint) });
            foreach (ushort index in mesh.Indices.AsSpan(0, mesh.SeenIndices)) indices.Add((ushort)(index + first));
        }
        if (vertices.Count > 0) yield return Finish();

        DrawGroup Finish()
        {
            var like = renderers[0];
            var mesh = new Mesh(like.Object.Name, [.. vertices], [.. indices]) { HasOutline = like.Mesh.HasOutline };
            var group = new DrawGroup(mesh, [.. bones], [.. tints], like);
            vertices.Clear();
            indices.Clear();
            bones.Clear();
            tints.Clear();
            return group;
        }
    }
}
