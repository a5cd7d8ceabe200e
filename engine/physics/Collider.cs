namespace Korvo.Engine;

using System.Numerics;

/// <summary>A shape for ray casts and for soft bones. There is no simulation of forces.</summary>
public abstract class Collider : Component
{
    internal static readonly List<Collider> AllEnabled = [];

    public Vector3 Center { get; set; }

    /// <summary>If false, ray casts ignore the shape, and it only pushes soft bones away.</summary>
    public bool StopsRays { get; set; } = true;

    /// <summary>
    /// Moves a point that is too close to the shape away from it, to the given distance. In world space.
    /// </summary>
    public Vector3 PushOut(Vector3 point, float distance)
    {
        var world = Transform.LocalToWorld;
        var inverse = Transform.WorldToLocal;
        if (inverse.M44 == 0)
            return point;
        var inside = Vector3.Transform(point, inverse) - Center;
        var outside = PushOutLocal(inside, distance / world.Y.Length());
        return outside == inside ? point : Vector3.Transform(outside + Center, world);
    }

    /// <summary>Like <see cref="PushOut"/>, but in the object's own space, relative to the shape's centre.</summary>
    private protected abstract Vector3 PushOutLocal(Vector3 point, float distance);

    private protected static Vector3 PushOutOfSphere(Vector3 point, Vector3 centre, float radius)
    {
        float distance = Vector3.Distance(point, centre);
        if (distance >= radius)
            return point;
        var outwards = distance > 0 ? (point - centre) / distance : Vector3.UnitZ;
        return centre + outwards * radius;
    }

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled() => AllEnabled.Remove(this);

    /// <summary>
    /// Finds where a ray hits the shape, in the object's own space, relative to the shape's centre. False if it misses.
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
        var inverse = Transform.WorldToLocal;
        if (!StopsRays || inverse.M44 == 0)
            return false;
        var origin = Vector3.Transform(ray.Origin, inverse) - Center;
        // Not normalised, so that a distance along the local ray is the same along the ray in the world.
        var direction = Vector3.TransformNormal(ray.Direction, inverse);
        if (!IntersectRay(origin, direction, out float distance, out var normal))
            return false;
        var worldNormal = Vector3.TransformNormal(normal, Matrix4x4.Transpose(inverse));
        hit = new RayHit(this, ray.GetPoint(distance), distance, Vector3.Normalize(worldNormal));
        return true;
    }

    private protected static bool IntersectSphere(Vector3 origin, Vector3 direction, float radius, out float distance)
    {
        distance = 0;
        float a = direction.LengthSquared();
        float b = Vector3.Dot(origin, direction);
        float c = origin.LengthSquared() - radius * radius;
        float root = b * b - a * c;
        if (root < 0 || c < 0 || a == 0)
            return false;
        distance = (-b - MathF.Sqrt(root)) / a;
        return distance >= 0;
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    private protected override Vector3 PushOutLocal(Vector3 point, float distance)
    {
        var depth = Size / 2 + new Vector3(distance) - Vector3.Abs(point);
        int axis = depth.Y < depth.Z ? 1 : 2;
        if (depth.X < depth.Y && depth.X < depth.Z)
            axis = 0;
        // Pushes the point out through the nearest side.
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
        float near = float.NegativeInfinity;
        float far = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float half = Size[axis] / 2;
            if (direction[axis] == 0)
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
        normal = origin + direction * distance;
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

    private protected override Vector3 PushOutLocal(Vector3 point, float distance) =>
        PushOutOfSphere(point, GetAxisPoint(Math.Clamp(point[Direction], -HalfAxis, HalfAxis)), Radius + distance);

    private protected override bool IntersectRay(
        Vector3 origin,
        Vector3 direction,
        out float distance,
        out Vector3 normal
    )
    {
        float half = HalfAxis;
        normal = default;
        distance = float.MaxValue;

        Vector3 flatOrigin = origin.WithElement(Direction, 0);
        Vector3 flatDirection = direction.WithElement(Direction, 0);
        if (
            IntersectSphere(flatOrigin, flatDirection, Radius, out float side)
            && MathF.Abs(origin[Direction] + direction[Direction] * side) <= half
        )
        {
            distance = side;
            normal = flatOrigin + flatDirection * side;
        }
        for (int end = -1; end <= 1; end += 2)
        {
            var from = origin - GetAxisPoint(half * end);
            if (!IntersectSphere(from, direction, Radius, out float t) || t >= distance)
                continue;
            distance = t;
            normal = from + direction * t;
        }
        return distance < float.MaxValue;
    }
}
