namespace Korvo.Engine;

using System.Numerics;

/// <summary>A shape that rays can hit. There are no forces.</summary>
public abstract class Collider : Component
{
    internal static readonly List<Collider> Live = [];

    public Vector3 Center { get; set; }

    protected override void OnEnabled() => Live.Add(this);
    protected override void OnDisabled() => Live.Remove(this);

    /// <summary>How far along the ray it is hit, both in this object's space; false if it is missed.</summary>
    private protected abstract bool Hit(Vector3 origin, Vector3 direction, out float at, out Vector3 normal);

    internal bool Cast(Ray ray, out RayHit hit)
    {
        hit = default;
        var world = Transform.LocalToWorld;
        if (!Matrix4x4.Invert(world, out var inverse)) return false;
        var origin = Vector3.Transform(ray.Origin, inverse) - Center;
        // Not normalised: so the same number counts along both rays.
        var direction = Vector3.TransformNormal(ray.Direction, inverse);
        if (!Hit(origin, direction, out float at, out var normal)) return false;
        hit = new RayHit(this, ray.At(at), at, Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(inverse))));
        return true;
    }

    private protected static bool HitSphere(Vector3 origin, Vector3 direction, float radius, out float at)
    {
        at = 0;
        float a = direction.LengthSquared(), b = Vector3.Dot(origin, direction), c = origin.LengthSquared() - radius * radius;
        float root = b * b - a * c;
        if (root < 0 || c < 0 || a == 0) return false;
        at = (-b - MathF.Sqrt(root)) / a;
        return at >= 0;
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    private protected override bool Hit(Vector3 origin, Vector3 direction, out float at, out Vector3 normal)
    {
        at = 0;
        normal = default;
        float near = float.NegativeInfinity, far = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float half = Size[axis] / 2;
            if (direction[axis] == 0)
            {
                if (MathF.Abs(origin[axis]) > half) return false;
                continue;
            }
            float enter = (-half - origin[axis]) / direction[axis], leave = (half - origin[axis]) / direction[axis];
            if (enter > leave) (enter, leave) = (leave, enter);
            if (enter > near)
            {
                near = enter;
                normal = default;
                normal[axis] = -MathF.Sign(direction[axis]);
            }
            far = Math.Min(far, leave);
        }
        at = near;
        return near >= 0 && near <= far;
    }
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    private protected override bool Hit(Vector3 origin, Vector3 direction, out float at, out Vector3 normal)
    {
        bool hit = HitSphere(origin, direction, Radius, out at);
        normal = origin + direction * at;
        return hit;
    }
}

/// <summary>An upright cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;
    /// <summary>With both ends.</summary>
    public float Height { get; set; } = 2;

    private protected override bool Hit(Vector3 origin, Vector3 direction, out float at, out Vector3 normal)
    {
        float half = Math.Max(0, Height / 2 - Radius);
        normal = default;
        at = float.MaxValue;

        Vector3 flatOrigin = origin with { Y = 0 }, flatDirection = direction with { Y = 0 };
        if (HitSphere(flatOrigin, flatDirection, Radius, out float side) && MathF.Abs(origin.Y + direction.Y * side) <= half)
        {
            at = side;
            normal = flatOrigin + flatDirection * side;
        }
        for (int end = -1; end <= 1; end += 2)
        {
            var from = origin - new Vector3(0, half * end, 0);
            if (!HitSphere(from, direction, Radius, out float t) || t >= at) continue;
            at = t;
            normal = from + direction * t;
        }
        return at < float.MaxValue;
    }
}
