namespace Korvo.Engine;

using System.Numerics;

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
