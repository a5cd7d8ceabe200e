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
    static readonly Comparison<DrawGroup> BackToFront = (a, b) =>
        (a.Surface.IsTransparent, a.Order, -a.Distance).CompareTo((b.Surface.IsTransparent, b.Order, -b.Distance));

    /// <summary>Objects that never move, except in the wind and with the waves. The nearest ones come first.</summary>
    public List<DrawGroup> Scenery { get; } = [];

    /// <summary>
    /// Changes whenever an object is added to <see cref="Scenery"/> or removed from it, as when a building is selected.
    /// </summary>
    public int SceneryVersion { get; private set; }

    /// <summary>The nearest ones come first, so that hidden pixels are not shaded.</summary>
    public List<DrawGroup> Opaque { get; } = [];

    /// <summary>Sorted by their sorting order, then from the furthest to the nearest.</summary>
    public List<DrawGroup> Transparent { get; } = [];

    /// <summary>The objects of <see cref="Camera.FrontMask"/>, which are drawn over all others.</summary>
    public List<DrawGroup> FrontObjects { get; } = [];

    /// <summary>Objects whose shadows never move, including those outside the view.</summary>
    public List<DrawGroup> StillObjects { get; } = [];

    /// <summary>Changes whenever an object is added to <see cref="StillObjects"/>, removed from it or moved.</summary>
    public int StillObjectsVersion { get; private set; }

    public void Collect(Camera camera)
    {
        Scenery.Clear();
        Opaque.Clear();
        Transparent.Clear();
        FrontObjects.Clear();
        StillObjects.Clear();
        // The versions are sums, to which each object adds its own number.
        StillObjectsVersion = 0;
        SceneryVersion = 0;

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

        Scenery.Sort(NearestFirst);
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
            StillObjects.Add(group);
            StillObjectsVersion += HashCode.Combine(
                group.Mesh,
                group.BoneMatrixRows[0],
                group.BoneMatrixRows[1],
                group.BoneMatrixRows[2]
            );
        }
        var (centre, radius) = group.BoundingSphere;
        if (!camera.CanSee(centre, radius + MaxShadowLength))
            return;

        bool isTransparent = group.Surface.IsTransparent;
        // Opaque objects are sorted by their far end, so that the ground is drawn after the objects on it.
        group.Distance =
            Vector3.Distance(centre, camera.Transform.Position)
            + (isTransparent || float.IsInfinity(radius) ? 0 : radius);
        bool isInFront = (camera.FrontMask >> group.Layer & 1) != 0;
        if (isInFront)
            FrontObjects.Add(group);
        else if (isTransparent)
            Transparent.Add(group);
        else if (group.IsStill)
        {
            Scenery.Add(group);
            SceneryVersion += group.GetHashCode();
        }
        else
            Opaque.Add(group);
    }

    /// <summary>A hash of everything that affects the appearance of the visible objects.</summary>
    public int ComputeHash()
    {
        var hash = new HashCode();
        ReadOnlySpan<List<DrawGroup>> lists = [Scenery, Opaque, Transparent, FrontObjects];
        foreach (var groups in lists)
        foreach (var group in groups)
            group.AddToHash(ref hash);
        return hash.ToHashCode();
    }
}
