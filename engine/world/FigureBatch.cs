namespace Korvo.Engine;

/// <summary>
/// Draws all meshes below its object together: a figure dressed in twenty parts costs one draw instead of twenty.
/// The parts stay what they are: they can be exchanged, hidden and coloured at any time.
/// </summary>
public sealed class FigureBatch : Component
{
    /// <summary>What a part looked like when the meshes were joined.</summary>
    readonly record struct Part(MeshRenderer Renderer, Mesh Mesh, Transform[] Bones, Surface Surface, int Layer, bool CastsShadows);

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
            if (part.Renderer.Batch == this) part.Renderer.Batch = null;
        _parts.Clear();
        Groups.Clear();
    }

    /// <summary>Joins the meshes anew if a part came, went or changed.</summary>
    internal void Refresh()
    {
        var found = ListPool<MeshRenderer>.Rent();
        Object.GetDown(found, false);
        found.RemoveAll(static r => !r.Enabled || r.Mesh == null || r.Mesh.IsHalo);
        bool isSame = found.Count == _parts.Count;
        for (int i = 0; isSame && i < found.Count; i++) isSame = _parts[i] == PartOf(found[i]);
        if (!isSame)
        {
            Forget();
            foreach (var renderer in found)
            {
                _parts.Add(PartOf(renderer));
                renderer.Batch = this;
            }
            foreach (var equal in found.GroupBy(r => (r.Surface, r.Object.Layer, r.CastsShadows, r.Mesh.HasOutline)))
                Groups.AddRange(DrawGroup.Join([.. equal]));
        }
        ListPool<MeshRenderer>.Return(found);
        foreach (var group in Groups) group.Update();
    }

    static Part PartOf(MeshRenderer r) => new(r, r.Mesh, r.Bones, r.Surface, r.Object.Layer, r.CastsShadows);
}
