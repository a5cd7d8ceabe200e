/*
 * Leaves both queries to the sphere helpers of Collider, which passes points and rays relative to
 * the shape's centre, so the sphere lies around the origin.
 */
namespace Korvo.Engine;

using System.Numerics;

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
        // After a miss, Raycast returns before it reads the normal.
        bool hit = IntersectSphere(origin, direction, Radius, out distance);
        normal = origin + direction * distance; // From the centre to the hit. Any length is allowed.
        return hit;
    }
}
