namespace Korvo.Engine;

/// <summary>
/// Draws all meshes below its object together, so that a model with twenty parts takes one draw call instead of twenty.
/// The parts can still be replaced, hidden, morphed and coloured at any time.
/// </summary>
public sealed class FigureBatch : Component
{
    /// <summary>The state of a part when the meshes were joined.</summary>
    readonly record struct Part(MeshRenderer Renderer, Mesh Mesh, int Version, Transform[] Bones);

    internal static readonly List<FigureBatch> Live = [];

    readonly List<Part> _parts = [];

    internal List<DrawGroup> Groups { get; } = [];

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled()
    {
        Live.Remove(this);
        Forget();
    }

    void Forget()
    {
        foreach (var part in _parts)
            if (part.Renderer.Batch == this)
                part.Renderer.Batch = null;
        _parts.Clear();
        Groups.Clear();
    }

    /// <summary>
    /// Joins the meshes again if a part was added, removed or reshaped, or if its material no longer matches the parts
    /// that it is drawn with.
    /// </summary>
    internal void Refresh()
    {
        var found = ListPool<MeshRenderer>.Rent();
        Object.GetDown(found, false);
        found.RemoveAll(static r => !r.Enabled || r.Mesh == null || r.Mesh.IsHalo || r.IsRestless);
        bool isSame = found.Count == _parts.Count;
        for (int i = 0; isSame && i < found.Count; i++)
            isSame = _parts[i] == PartOf(found[i]);
        if (!isSame || !Groups.TrueForAll(static group => group.AreAlike))
            Join(found);
        ListPool<MeshRenderer>.Return(found);
        foreach (var group in Groups)
            group.Update();
    }

    void Join(List<MeshRenderer> renderers)
    {
        Forget();
        foreach (var renderer in renderers)
        {
            _parts.Add(PartOf(renderer));
            renderer.Batch = this;
        }
        foreach (var alike in renderers.GroupBy(r => (r.Surface, r.Object.Layer, r.CastsShadows, r.Mesh.HasOutline)))
            Groups.AddRange(DrawGroup.Join([.. alike]));
    }

    static Part PartOf(MeshRenderer r) => new(r, r.Shape, r.Shape.Version, r.Bones);
}
