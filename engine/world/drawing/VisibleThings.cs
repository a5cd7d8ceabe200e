/*
 * Refills the same four lists on each call of Collect, so a result lasts only until the next call.
 * Static batches are chosen whole, by layer alone, while figure groups and renderers without a
 * batch go through Add, which tests each one and puts it into at most one list.
 */
namespace Korvo.Engine;

using System.Numerics;

/// <summary>What one camera sees, sorted by the way it is drawn. Needs no window.</summary>
sealed class VisibleThings
{
    /// <summary>Whoever stands beside the picture may still throw a shadow into it.</summary>
    const float LongestShadow = 3;

    readonly Comparison<DrawGroup> _furthestFirst;
    Vector3 _eye;

    /// <summary>
    /// Squared distances sort like real ones, without a square root. The lambda reads _eye during
    /// the sort, so Collect must set it first.
    /// </summary>
    public VisibleThings() =>
        _furthestFirst = (a, b) => Vector3.DistanceSquared(b.Position, _eye).CompareTo(Vector3.DistanceSquared(a.Position, _eye));

    public List<StaticBatch> Scenery { get; } = [];
    public List<DrawGroup> Solid { get; } = [];
    /// <summary>The furthest first.</summary>
    public List<DrawGroup> SeeThrough { get; } = [];
    /// <summary>Drawn over everything else.</summary>
    public List<DrawGroup> Front { get; } = [];

    public void Collect(Camera camera)
    {
        _eye = camera.Transform.Position;
        Scenery.Clear();
        Solid.Clear();
        SeeThrough.Clear();
        Front.Clear();
        foreach (var batch in StaticBatch.Live)
        {
            batch.Refresh(-camera.Transform.Forward);
            if (camera.Sees(batch.Object.Layer)) Scenery.Add(batch);
        }
        foreach (var batch in FigureBatch.Live)
        {
            batch.Refresh();
            foreach (var group in batch.Groups) Add(group, camera);
        }
        foreach (var renderer in Renderer.Live)
            if (renderer.Batch == null && camera.Sees(renderer.Object.Layer) && renderer.Group is { } group) Add(group, camera);
        // Solid and Front stay in the order of collection.
        SeeThrough.Sort(_furthestFirst);
    }

    void Add(DrawGroup group, Camera camera)
    {
        if (!camera.Sees(group.Layer) || group.Surface.Color.W <= 0) return;
        var (centre, radius) = group.Ball;
        // A ball of radius 1 is tested with radius 4.
        if (!camera.Sees(centre, radius + LongestShadow)) return;
        // The mask decides before transparency, so Front can hold both kinds. For layer 3, a mask
        // of 8 gives 8 >> 3 & 1 = 1.
        var list = (camera.FrontMask >> group.Layer & 1) != 0 ? Front : group.Surface.IsTransparent ? SeeThrough : Solid;
        list.Add(group);
    }
}
