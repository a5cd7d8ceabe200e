namespace Korvo.Tools;

using System.Numerics;
using Korvo.Protocol;

/// <summary>Distances and directions on a grid of cells.</summary>
[Unused]
public static class GridUtils
{
    public static int CellDistance(GridPosition position1, GridPosition position2)
    {
        float dx = position1.X - position2.X;
        float dy = position1.Y - position2.Y;
        return (int)MathF.Round(MathF.Sqrt(dx * dx + dy * dy));
    }

    /// <summary>Where the target lies, seen from the centre: degrees from +z towards +x, from 0 to below 360.</summary>
    public static float GetAngle(Vector3 centerCellPosition, Vector3 targetCellPosition)
    {
        var way = targetCellPosition - centerCellPosition;
        float angle = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        // A hair to the left of straight ahead would round up to 360.
        return angle < 0 ? (angle + 360) % 360 : angle;
    }

    /// <summary>
    /// Which of equal sectors an angle falls into; sector 0 lies around 0 degrees and takes what whole-number widths
    /// leave over.
    /// </summary>
    public static int GetSide(float angle, int sideCount)
    {
        int width = sideCount == 0 ? 0 : 360 / sideCount;
        int half = width / 2;
        for (int side = 1; side < sideCount; side++)
            if (angle >= side * width - half && angle < side * width + half)
                return side;
        return 0;
    }
}
