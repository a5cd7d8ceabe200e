namespace Korvo.Engine;

using System.Numerics;

/// <summary>The objects that one camera sees, grouped by how they are drawn. Does not need a window.</summary>
sealed class VisibleObjects
{
    /// <summary>
    /// In metres. Objects this close to the view are included, because they may cast a shadow into it.
    /// </summary>
    const float MaxShadowLength = 3;

    static readonly Comparison<DrawGroup> NearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>
    /// Opaque objects come before transparent ones. This matters for <see cref="FrontObjects"/>, which contains both.
    /// </summary>
    static readonly Comparison<DrawGroup> BackToFront = (a, b) =>
        (a.Surface.IsTransparent, a.Order, -a.Distance).CompareTo((b.Surface.IsTransparent, b.Order, -b.Distance));

    /// <summary>
    /// The visible scenery that never moves, except in the wind and with the waves. The nearest objects come first.
    /// </summary>
    public List<DrawGroup> StillScenery { get; } = [];

    /// <summary>
    /// Changes whenever an object is added to <see cref="StillScenery"/> or removed from it, as when a building is
    /// selected.
    /// </summary>
    public int StillSceneryHash { get; private set; }

    /// <summary>The nearest ones come first, so that hidden pixels are not shaded.</summary>
    public List<DrawGroup> Opaque { get; } = [];

    /// <summary>Sorted by their sorting order, then from the furthest to the nearest.</summary>
    public List<DrawGroup> Transparent { get; } = [];

    /// <summary>The objects of <see cref="Camera.FrontMask"/>, which are drawn over all others.</summary>
    public List<DrawGroup> FrontObjects { get; } = [];

    /// <summary>All still scenery, including objects outside the view and selected ones. For its shadows.</summary>
    public List<DrawGroup> AllStillScenery { get; } = [];

    /// <summary>
    /// Changes whenever an object is added to <see cref="AllStillScenery"/> or removed from it. Also changes with the
    /// position and the mesh of each object, because these change its shadow.
    /// </summary>
    public int AllStillSceneryHash { get; private set; }

    public void Collect(Camera camera)
    {
        StillScenery.Clear();
        Opaque.Clear();
        Transparent.Clear();
        FrontObjects.Clear();
        AllStillScenery.Clear();
        // These hashes are sums, to which each object adds its own, so the order of the objects does not matter.
        AllStillSceneryHash = 0;
        StillSceneryHash = 0;

        var world = camera.Transform.WorldRoot;
        foreach (var batch in FigureBatch.AllEnabled)
        {
            if (batch.Transform.WorldRoot != world)
                continue;
            batch.UpdateGroups();
            foreach (var group in batch.Groups)
                Add(group, camera);
        }
        // Add checks the layer, too. Checking it here saves updating the groups of invisible renderers.
        foreach (var renderer in Renderer.AllEnabled)
            if (
                renderer.Batch == null
                && camera.CanSee(renderer.Object.Layer)
                && renderer.Transform.WorldRoot == world
                && renderer.UpdateGroup() is { } group
            )
                Add(group, camera);

        StillScenery.Sort(NearestFirst);
        Opaque.Sort(NearestFirst);
        Transparent.Sort(BackToFront);
        FrontObjects.Sort(BackToFront);
    }

    void Add(DrawGroup group, Camera camera)
    {
        if (!camera.CanSee(group.Layer) || group.Surface.Color.W <= 0 || group.Mesh.IsHalo && !camera.DrawsHalos)
            return;
        if (group.IsStill)
        {
            AllStillScenery.Add(group);
            AllStillSceneryHash += HashCode.Combine(group.Mesh, group.Matrices[0]);
        }
        var (centre, radius) = group.BoundingSphere;
        if (!camera.CanSee(centre, radius + MaxShadowLength))
            return;

        bool isTransparent = group.Surface.IsTransparent;
        // Opaque objects are sorted by their far end, so that the ground is drawn after the objects on it.
        group.Distance = Vector3.Distance(centre, camera.Transform.Position) + (isTransparent ? 0 : radius);
        bool isInFront = (camera.FrontMask >> group.Layer & 1) != 0;
        if (isInFront)
            FrontObjects.Add(group);
        else if (isTransparent)
            Transparent.Add(group);
        else if (group.IsStill)
        {
            StillScenery.Add(group);
            StillSceneryHash += group.GetHashCode();
        }
        else
            Opaque.Add(group);
    }

    /// <summary>A hash of everything that affects the appearance of the visible objects.</summary>
    public int ComputeHash()
    {
        var hash = new HashCode();
        ReadOnlySpan<List<DrawGroup>> lists = [StillScenery, Opaque, Transparent, FrontObjects];
        foreach (var groups in lists)
        foreach (var group in groups)
            group.AddToHash(ref hash);
        return hash.ToHashCode();
    }
}
