namespace Korvo.Engine;

/// <summary>
/// Draws all meshes below its object together, so that a model with twenty parts takes one draw call instead of twenty.
/// The parts can still be replaced, hidden, morphed and coloured at any time.
/// </summary>
public sealed class FigureBatch : Component
{
    /// <summary>
    /// The state of a part when the meshes were joined. A renderer with other bones also has another array.
    /// </summary>
    readonly record struct Part(MeshRenderer Renderer, Mesh Mesh, int Version, Transform[] Bones);

    internal static readonly List<FigureBatch> AllEnabled = [];

    readonly List<Part> _parts = [];

    internal List<DrawGroup> Groups { get; } = [];

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled()
    {
        AllEnabled.Remove(this);
        ClearParts();
    }

    void ClearParts()
    {
        foreach (var part in _parts)
            if (part.Renderer.Batch == this)
                part.Renderer.Batch = null;
        _parts.Clear();
        Groups.Clear();
    }

    /// <summary>
    /// Updates the groups. The meshes are joined again if a part was added, removed or reshaped, or if its material,
    /// layer or shadow no longer matches the parts that it is drawn with.
    /// </summary>
    internal void UpdateGroups()
    {
        var found = ListPool<MeshRenderer>.Rent();
        Object.GetComponentsInChildren(found, includeInactive: false);
        found.RemoveAll(static r => !r.Enabled || !CanBeJoined(r));

        bool isSame = found.Count == _parts.Count;
        for (int i = 0; isSame && i < found.Count; i++)
            isSame = _parts[i] == CreatePart(found[i]);
        if (!isSame || !Groups.TrueForAll(static group => group.CanShareDraw))
            JoinMeshes(found);
        ListPool<MeshRenderer>.Return(found);

        foreach (var group in Groups)
            group.Update();
    }

    /// <summary>
    /// Halos are drawn by another shader, and animated morphs would make the meshes be joined in every frame.
    /// </summary>
    static bool CanBeJoined(MeshRenderer r) => r.Mesh != null && !r.Mesh.IsHalo && !r.HasAnimatedMorphs;

    void JoinMeshes(List<MeshRenderer> renderers)
    {
        ClearParts();
        foreach (var renderer in renderers)
        {
            _parts.Add(CreatePart(renderer));
            renderer.Batch = this;
        }
        foreach (var group in renderers.GroupBy(r => (r.Surface, r.Object.Layer, r.CastsShadows, r.Mesh.HasOutline)))
            Groups.AddRange(RendererJoiner.Join([.. group]));
    }

    static Part CreatePart(MeshRenderer renderer) =>
        new(renderer, renderer.MorphedMesh, renderer.MorphedMesh.Version, renderer.Bones);
}
