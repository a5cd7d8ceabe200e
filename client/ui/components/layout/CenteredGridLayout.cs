namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A grid that aligns its last line separately, so that an incomplete last line can be centred.</summary>
public sealed class CenteredGridLayout : Grid
{
    // Both layout passes set both coordinates, because the row or column of a cell can depend on the height of the
    // grid.
    protected override void PlaceCells(int axis)
    {
        int count = Elements.Count;
        if (count == 0)
            return;

        int along = StartAxis == GridAxis.Horizontal ? 0 : 1;
        int across = 1 - along;
        int perLine = GetMaxCount(along, count);
        int countInLastLine = (count - 1) % perLine + 1;

        // The numbers of columns and rows.
        var gridSize = Vector2.Zero;
        gridSize[along] = Math.Min(perLine, count);
        gridSize[across] = Math.Min(GetMaxCount(across, count), (count + perLine - 1) / perLine);

        for (int i = 0; i < count; i++)
        {
            // The column and the row of the cell.
            Vector2 cell = default;
            cell[along] = i % perLine;
            cell[across] = i / perLine;
            if (StartCorner is GridCorner.UpperRight or GridCorner.LowerRight)
                cell.X = gridSize.X - 1 - cell.X;
            if (StartCorner is GridCorner.LowerLeft or GridCorner.LowerRight)
                cell.Y = gridSize.Y - 1 - cell.Y;

            var alignedSize = gridSize;
            if (i >= count - countInLastLine)
                alignedSize[along] = countInLastLine;
            // The first cell ignores the horizontal alignment, because the grid should be exactly as wide as its lines.
            var start = new Vector2(
                i == 0 ? Padding.Size[0] : GetStartOffset(0, GetNeededLength(0, (int)alignedSize.X)),
                GetStartOffset(1, GetNeededLength(1, (int)alignedSize.Y))
            );
            var position = start + cell * (CellSize + Spacing);
            PlaceElement(Elements[i], axis: 0, position.X, CellSize.X);
            PlaceElement(Elements[i], axis: 1, position.Y, CellSize.Y);
        }
    }

    /// <summary>The maximum number of columns (axis 0) or rows (axis 1).</summary>
    int GetMaxCount(int axis, int count)
    {
        var constraintOfAxis = axis == 0 ? GridConstraint.FixedColumnCount : GridConstraint.FixedRowCount;
        if (Constraint == constraintOfAxis)
            return FixedCount;
        if (Constraint != GridConstraint.Flexible)
            return (count + FixedCount - 1) / FixedCount;

        float step = CellSize[axis] + Spacing[axis];
        if (step <= 0)
            return count;
        const float tolerance = 0.001f; // For rounding errors.
        float length = Rect.Size[axis] - Padding.Size[axis] + Spacing[axis];
        return Math.Max(1, (int)((length + tolerance) / step));
    }
}
