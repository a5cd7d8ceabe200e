/*
 * Gives Collider the geometry of a box. Collider passes points and rays in the object's own space,
 * relative to the centre, so the box is aligned with the axes and reaches half of Size to either
 * side.
 */
namespace Korvo.Engine;

using System.Numerics;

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
        // Otherwise the point must stay exactly as it is, because PushOut compares it with its
        // input.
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
        // With a half of 0.5, an origin of -2 and a direction of 1 on one axis, enter is 1.5 and
        // exit 2.5. A near below 0 rejects rays that start inside or beyond the box.
        return near >= 0 && near <= far;
    }
}
