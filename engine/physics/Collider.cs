namespace Korvo.Engine;

using System.Numerics;

/// <summary>A shape for ray casts and for soft bones. There is no simulation of forces.</summary>
public abstract class Collider : Component
{
    internal static readonly List<Collider> AllEnabled = [];

    public Vector3 Center { get; set; }

    /// <summary>If false, ray casts ignore the shape, and it only pushes soft bones away.</summary>
    public bool StopsRays { get; set; } = true;

    /// <summary>With a scale of 0, the matrix has no inverse, and <see cref="Transform.WorldToLocal"/> is 0.</summary>
    bool IsScaledToZero => Transform.WorldToLocal.M44 == 0;

    /// <summary>
    /// Moves a point that is too close to the shape away from it, to the given distance. Returns any other point exactly
    /// as it is. In world space.
    /// </summary>
    public Vector3 PushOut(Vector3 point, float distance)
    {
        if (IsScaledToZero)
            return point;

        var world = Transform.LocalToWorld;
        float scale = world.Y.Length(); // Assumes the same scale on all axes.
        var localPoint = Transform.ToLocal(point) - Center;
        var pushedPoint = PushOutLocal(localPoint, distance / scale);
        return pushedPoint == localPoint ? point : Vector3.Transform(pushedPoint + Center, world);
    }

    /// <summary>Like <see cref="PushOut"/>, but in the object's own space, relative to the shape's centre.</summary>
    private protected abstract Vector3 PushOutLocal(Vector3 point, float distance);

    private protected static Vector3 PushOutOfSphere(Vector3 point, Vector3 centre, float radius)
    {
        float distance = Vector3.Distance(point, centre);
        if (distance >= radius)
            return point;

        // A point in the exact centre can be moved in any direction.
        var outwards = distance > 0 ? (point - centre) / distance : Vector3.UnitZ;
        return centre + outwards * radius;
    }

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled() => AllEnabled.Remove(this);

    /// <summary>
    /// Finds where a ray hits the shape, in the object's own space, relative to the shape's centre. False if it misses.
    /// The normal can have any length.
    /// </summary>
    private protected abstract bool IntersectRay(
        Vector3 origin,
        Vector3 direction,
        out float distance,
        out Vector3 normal
    );

    internal bool Raycast(Ray ray, out RayHit hit)
    {
        hit = default;
        if (!StopsRays || IsScaledToZero)
            return false;

        var inverse = Transform.WorldToLocal;
        var origin = Vector3.Transform(ray.Origin, inverse) - Center;
        // Not normalised, so that a distance along the local ray is the same along the ray in the world.
        var direction = Vector3.TransformNormal(ray.Direction, inverse);
        if (!IntersectRay(origin, direction, out float distance, out var normal))
            return false;

        var worldNormal = Vector3.TransformNormal(normal, Matrix4x4.Transpose(inverse));
        hit = new RayHit(this, ray.GetPoint(distance), distance, Vector3.Normalize(worldNormal));
        return true;
    }

    /// <summary>
    /// Finds where a ray enters a sphere around the origin. Returns false if it misses the sphere or starts inside it.
    /// </summary>
    private protected static bool IntersectSphere(Vector3 origin, Vector3 direction, float radius, out float distance)
    {
        distance = 0;
        // The distance is the lower solution of a * x² + 2b * x + c = 0.
        float a = direction.LengthSquared();
        float b = Vector3.Dot(origin, direction);
        float c = origin.LengthSquared() - radius * radius;
        float discriminant = b * b - a * c;
        bool startsInside = c < 0;
        if (discriminant < 0 || startsInside || a == 0)
            return false;

        distance = (-b - MathF.Sqrt(discriminant)) / a;
        return distance >= 0;
    }
}
