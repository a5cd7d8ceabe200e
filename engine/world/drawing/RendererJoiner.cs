namespace Korvo.Engine;

/// <summary>Joins the meshes of several renderers, so that they take as few draw calls as the limits allow.</summary>
sealed class RendererJoiner
{
    readonly List<MeshRenderer> _renderers = [];
    readonly List<Vertex> _vertices;
    readonly List<ushort> _indices;
    readonly List<Transform> _bones = [];
    readonly List<(MeshRenderer, MeshTint)> _tints = [];

    RendererJoiner(IReadOnlyList<MeshRenderer> renderers)
    {
        _vertices = new(renderers.Sum(r => r.Mesh.Vertices.Length));
        _indices = new(renderers.Sum(r => r.Mesh.VisibleIndexCount));
    }

    /// <param name="renderers">
    /// Their surfaces, layers and shadows must be equal, and either all of their meshes have an outline or none.
    /// </param>
    public static List<DrawGroup> Join(IReadOnlyList<MeshRenderer> renderers)
    {
        var groups = new List<DrawGroup>();
        var joiner = new RendererJoiner(renderers);
        foreach (var renderer in renderers)
        {
            if (joiner._vertices.Count > 0 && !joiner.HasRoomFor(renderer))
                groups.Add(joiner.CreateGroup());
            joiner.Add(renderer);
        }
        if (joiner._vertices.Count > 0)
            groups.Add(joiner.CreateGroup());
        return groups;
    }

    bool HasRoomFor(MeshRenderer renderer) =>
        _vertices.Count + renderer.Mesh.Vertices.Length <= Mesh.MaxVertices
        && _bones.Union(DrawGroup.GetBones(renderer)).Count() <= DrawGroup.MaxBones
        && 1 + _tints.Count + renderer.Mesh.Tints.Length <= TintColors.MaxCount; // The first one means "no tint".

    void Add(MeshRenderer renderer)
    {
        var mesh = renderer.MorphedMesh;
        int firstVertex = _vertices.Count;
        int firstTint = _tints.Count;
        byte[] bones = Array.ConvertAll(DrawGroup.GetBones(renderer), GetOrAddBone);

        _renderers.Add(renderer);
        foreach (var tint in mesh.Tints)
            _tints.Add((renderer, tint));
        foreach (var v in mesh.Vertices)
            _vertices.Add(v with { Bone = bones[v.Bone], Tint = MoveTint(v.Tint), Pattern = MoveTint(v.Pattern) });
        for (int i = 0; i < mesh.VisibleIndexCount; i++)
            _indices.Add((ushort)(mesh.Indices[i] + firstVertex));

        byte MoveTint(byte tint) => (byte)(tint == 0 ? 0 : tint + firstTint);
    }

    byte GetOrAddBone(Transform bone)
    {
        int index = _bones.IndexOf(bone);
        if (index < 0)
        {
            index = _bones.Count;
            _bones.Add(bone);
        }
        return (byte)index;
    }

    /// <summary>Creates the draw call for the renderers so far, and starts with an empty one.</summary>
    DrawGroup CreateGroup()
    {
        var first = _renderers[0];
        var mesh = new Mesh(first.Object.Name, [.. _vertices], [.. _indices]) { HasOutline = first.Mesh.HasOutline };
        var group = new DrawGroup(mesh, [.. _bones], [.. _tints], [.. _renderers]);
        _renderers.Clear();
        _vertices.Clear();
        _indices.Clear();
        _bones.Clear();
        _tints.Clear();
        return group;
    }
}
