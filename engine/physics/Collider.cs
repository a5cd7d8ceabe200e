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
    /// Moves a point that is too close to the shape away from it, to the given distance. In world space.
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

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    private protected override Vector3 PushOutLocal(Vector3 point, float distance)
    {
        // Pushes the point out through the nearest side, which is on the axis with the smallest depth.
        var depth = Size / 2 + new Vector3(distance) - Vector3.Abs(point);
        int axis = depth.Y < depth.Z ? 1 : 2;
        if (depth.X < depth[axis])
            axis = 0;
        if (depth[axis] > 0)
            point[axis] += float.CopySign(depth[axis], point[axis]);
        return point;
    }

    private protected override bool IntersectRay(
        Vector3 origin,
        Vector3 direction,
        out float distance,
        out Vector3 normal
    )
    {
        distance = 0;
        normal = default;

        // The ray is inside the box where it is between both sides on each axis.
        float near = float.NegativeInfinity;
        float far = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float half = Size[axis] / 2;
            bool isParallelToSides = direction[axis] == 0;
            if (isParallelToSides)
            {
                if (MathF.Abs(origin[axis]) > half)
                    return false;
                continue;
            }

            float enter = (-half - origin[axis]) / direction[axis];
            float exit = (half - origin[axis]) / direction[axis];
            if (enter > exit)
                (enter, exit) = (exit, enter);

            if (enter > near)
            {
                near = enter;
                normal = default;
                normal[axis] = -MathF.Sign(direction[axis]);
            }
            far = Math.Min(far, exit);
        }
        distance = near;
        return near >= 0 && near <= far;
    }
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    private protected override Vector3 PushOutLocal(Vector3 point, float distance) =>
        PushOutOfSphere(point, default, Radius + distance);

    private protected override bool IntersectRay(
        Vector3 origin,
        Vector3 direction,
        out float distance,
        out Vector3 normal
    )
    {
        bool hit = IntersectSphere(origin, direction, Radius, out distance);
        normal = origin + direction * distance; // From the centre to the hit. Any length is allowed.
        return hit;
    }
}

/// <summary>A cylinder with a half sphere at each end.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>The total height, with the half spheres.</summary>
    public float Height { get; set; } = 2;

    /// <summary>The axis of the cylinder: 0 is x, 1 is y, 2 is z.</summary>
    public int Direction { get; set; } = 1;

    float HalfAxis => Math.Max(0, Height / 2 - Radius);

    Vector3 GetAxisPoint(float length) => default(Vector3).WithElement(Direction, length);

    private protected override Vector3 PushOutLocal(Vector3 point, float distance)
    {
        var nearestAxisPoint = GetAxisPoint(Math.Clamp(point[Direction], -HalfAxis, HalfAxis));
        return PushOutOfSphere(point, nearestAxisPoint, Radius + distance);
    }

    private protected override bool IntersectRay(
        Vector3 origin,
        Vector3 direction,
        out float distance,
        out Vector3 normal
    )
    {
        int axis = Direction;
        float half = HalfAxis;
        normal = default;
        distance = float.MaxValue;

        // Otherwise, the ray could hit the inner half of a sphere.
        bool startsInside = PushOutLocal(origin, distance: 0) != origin;
        if (startsInside)
            return false;

        // The cylinder. Seen along its axis, it is a circle, like a sphere.
        Vector3 flatOrigin = origin.WithElement(axis, 0);
        Vector3 flatDirection = direction.WithElement(axis, 0);
        if (IntersectSphere(flatOrigin, flatDirection, Radius, out float sideDistance))
        {
            float height = origin[axis] + direction[axis] * sideDistance;
            if (MathF.Abs(height) <= half)
            {
                distance = sideDistance;
                normal = flatOrigin + flatDirection * sideDistance;
            }
        }

        // The spheres at both ends.
        for (int end = -1; end <= 1; end += 2)
        {
            var originFromEnd = origin - GetAxisPoint(half * end);
            if (IntersectSphere(originFromEnd, direction, Radius, out float endDistance) && endDistance < distance)
            {
                distance = endDistance;
                normal = originFromEnd + direction * endDistance;
            }
        }
        return distance < float.MaxValue;
    }
}
