namespace Korvo.Engine;

using System.Numerics;

/// <summary>A ray in world space.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 GetPoint(float distance) => Origin + Direction * distance;
}

/// <summary>A point where a ray hits a collider.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance, Vector3 Normal)
{
    public SceneObject Object => Collider.Object;
}

/// <summary>Ray casts against all enabled colliders.</summary>
public static class Physics
{
    static readonly Comparison<RayHit> NearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>
    /// Fills <paramref name="hits"/> with the hits, nearest first, and returns their number. The ray's direction must
    /// be normalised. <paramref name="layers"/> is a bit mask.
    /// </summary>
    public static int Raycast(Ray ray, float maxDistance, Span<RayHit> hits, int layers = ~0)
    {
        var all = ListPool<RayHit>.Rent();
        foreach (var collider in Collider.AllEnabled)
        {
            bool isInLayers = (layers >> collider.Object.Layer & 1) != 0;
            if (isInLayers && collider.Raycast(ray, out var hit) && hit.Distance <= maxDistance)
                all.Add(hit);
        }
        all.Sort(NearestFirst);

        int count = Math.Min(all.Count, hits.Length);
        for (int i = 0; i < count; i++)
            hits[i] = all[i];
        ListPool<RayHit>.Return(all);
        return count;
    }

    public static bool Raycast(Ray ray, float maxDistance, out RayHit hit, int layers = ~0)
    {
        hit = default;
        return Raycast(ray, maxDistance, new Span<RayHit>(ref hit), layers) > 0;
    }

    internal static void Reset() => Collider.AllEnabled.Clear();
}
