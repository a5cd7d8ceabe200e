namespace Korvo.Engine;

using System.Numerics;

/// <summary>A half line through the world.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>Where a ray met a shape.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance, Vector3 Normal)
{
    public SceneObject Object => Collider.Object;
}

/// <summary>Ray casts against the shapes of the world.</summary>
public static class Physics
{
    static readonly Comparison<RayHit> NearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>
    /// Fills <paramref name="hits"/> with the nearest shapes, nearest first, and says how many. The ray's direction is
    /// one unit long.
    /// </summary>
    public static int Raycast(Ray ray, float furthest, Span<RayHit> hits, int layers = ~0)
    {
        var all = ListPool<RayHit>.Rent();
        foreach (var collider in Collider.Live)
            if (
                (layers >> collider.Object.Layer & 1) != 0
                && collider.Cast(ray, out var hit)
                && hit.Distance <= furthest
            )
                all.Add(hit);
        all.Sort(NearestFirst);
        int count = Math.Min(all.Count, hits.Length);
        for (int i = 0; i < count; i++)
            hits[i] = all[i];
        ListPool<RayHit>.Return(all);
        return count;
    }

    public static bool Raycast(Ray ray, float furthest, out RayHit hit, int layers = ~0)
    {
        hit = default;
        return Raycast(ray, furthest, new Span<RayHit>(ref hit), layers) > 0;
    }

    internal static void Reset() => Collider.Live.Clear();
}
