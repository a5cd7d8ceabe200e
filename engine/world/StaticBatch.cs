namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Draws all scenery below its object as one: for things that stand still, such as a town. Whoever moves, is chosen or gets
/// a special material leaves the batch and is drawn alone until it looks like the others again.
/// </summary>
public sealed class StaticBatch : Component
{
    readonly record struct Part(MeshRenderer Renderer, Mesh Mesh, Matrix4x4 Place);
    readonly record struct Triangle(int A, int B, int C, bool IsSeen);

    internal static readonly List<StaticBatch> Live = [];

    readonly List<Part> _parts = [];
    readonly HashSet<MeshRenderer> _moving = [];
    Predicate<MeshRenderer> _isDrawnAlone;

    internal List<Mesh> Solids { get; } = [];
    internal List<Mesh> Halos { get; } = [];
    /// <summary>Grows when the meshes change, so that shadows are drawn anew.</summary>
    internal int Version { get; private set; }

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
        Solids.Clear();
        Halos.Clear();
        Version++;
    }

    /// <summary>Joins the meshes anew if something came, went or changed.</summary>
    /// <param name="towardsCamera">What is nearest in this direction is drawn first, so that hidden pixels are never shaded.</param>
    internal void Refresh(Vector3 towardsCamera)
    {
        // what moves twice stays out for good
        foreach (var part in _parts)
            if (part.Renderer && part.Renderer.Transform.LocalToWorld != part.Place) _moving.Add(part.Renderer);
        var found = ListPool<MeshRenderer>.Rent();
        Object.GetDown(found, false);
        found.RemoveAll(_isDrawnAlone ??= IsDrawnAlone);
        bool isSame = found.Count == _parts.Count;
        for (int i = 0; isSame && i < found.Count; i++) isSame = _parts[i].Renderer == found[i] && _parts[i].Mesh == found[i].Mesh;
        if (!isSame)
        {
            Forget();
            foreach (var renderer in found)
            {
                _parts.Add(new(renderer, renderer.Mesh, renderer.Transform.LocalToWorld));
                renderer.Batch = this;
            }
            Join(false, towardsCamera, Solids);
            Join(true, towardsCamera, Halos);
        }
        ListPool<MeshRenderer>.Return(found);
    }

    bool IsDrawnAlone(MeshRenderer r) => !r.Enabled || r.Mesh == null || r.IsSkinned || r.Mesh.HasOutline || r.Object.Layer != Object.Layer
        || r.Surface != Surface.Plain || _moving.Contains(r);

    void Join(bool halos, Vector3 towardsCamera, List<Mesh> into)
    {
        var vertices = new List<Vertex>();
        var triangles = new List<Triangle>();
        foreach (var (_, mesh, place) in _parts)
        {
            if (mesh.IsHalo != halos) continue;
            int first = vertices.Count;
            foreach (var vertex in mesh.Vertices)
                vertices.Add(vertex with
                {
                    Position = Vector3.Transform(vertex.Position, place),
                    Normal = halos ? vertex.Normal : Vertex.Direction.From(Vector3.Normalize(Vector3.TransformNormal(vertex.Normal.ToVector(), place))),
                });
            for (int i = 0; i < mesh.Indices.Length; i += 3)
                triangles.Add(new(first + mesh.Indices[i], first + mesh.Indices[i + 1], first + mesh.Indices[i + 2], i < mesh.SeenIndices));
        }
        var order = CollectionsMarshal.AsSpan(triangles);
        var distances = new float[order.Length];
        for (int i = 0; i < order.Length; i++) distances[i] = -Vector3.Dot(vertices[order[i].A].Position, towardsCamera);
        distances.AsSpan().Sort(order);
        Cut(vertices, order, into);
    }

    /// <summary>Into meshes of as many vertices as one can have.</summary>
    void Cut(List<Vertex> vertices, ReadOnlySpan<Triangle> triangles, List<Mesh> into)
    {
        var numbers = new int[vertices.Count];
        var kept = new List<Vertex>();
        List<ushort> seen = [], unseen = [];
        foreach (var t in triangles)
        {
            if (kept.Count + 3 > Mesh.MaxVertices) Finish();
            var indices = t.IsSeen ? seen : unseen;
            foreach (int corner in (ReadOnlySpan<int>)[t.A, t.B, t.C])
            {
                if (numbers[corner] == 0)
                {
                    kept.Add(vertices[corner]);
                    numbers[corner] = kept.Count;
                }
                indices.Add((ushort)(numbers[corner] - 1));
            }
        }
        Finish();

        void Finish()
        {
            if (kept.Count > 0) into.Add(new Mesh(Object.Name, [.. kept], [.. seen, .. unseen], seen.Count));
            Array.Clear(numbers);
            kept.Clear();
            seen.Clear();
            unseen.Clear();
        }
    }
}
