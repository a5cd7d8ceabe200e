namespace Korvo.Tools;

using System.Numerics;
using Korvo.Protocol;

/// <summary>Calculates distances and directions on a grid.</summary>
[Unused]
public static class GridUtils
{
    public static int CellDistance(GridPosition position1, GridPosition position2)
    {
        float dx = position1.X - position2.X;
        float dy = position1.Y - position2.Y;
        return (int)MathF.Round(MathF.Sqrt(dx * dx + dy * dy));
    }

    /// <summary>The direction from the centre to the target, in degrees from 0 to 360. 0 is +Z, and 90 is +X.</summary>
    public static float GetAngle(Vector3 centerCellPosition, Vector3 targetCellPosition)
    {
        var way = targetCellPosition - centerCellPosition;
        float angle = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        // Without the remainder, rounding could cause a result of 360 for very small negative angles.
        return angle < 0 ? (angle + 360) % 360 : angle;
    }

    /// <summary>
    /// The index of the sector that contains the angle. Sector 0 is centred around 0 degrees. It also contains the
    /// small gaps between the others, which exist because all widths are whole numbers.
    /// </summary>
    public static int GetSide(float angle, int sideCount)
    {
        int width = sideCount == 0 ? 0 : 360 / sideCount;
        int halfWidth = width / 2;
        for (int side = 1; side < sideCount; side++)
        {
            int centre = side * width;
            if (angle >= centre - halfWidth && angle < centre + halfWidth)
                return side;
        }
        return 0;
    }
}
