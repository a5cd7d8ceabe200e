namespace Korvo.Engine;

using System.Numerics;

public enum GridCorner
{
    UpperLeft,
    UpperRight,
    LowerLeft,
    LowerRight,
}

/// <summary>The numbers are those of the <c>axis</c> in all layouts.</summary>
public enum GridAxis
{
    Horizontal = 0,
    Vertical = 1,
}

public enum GridConstraint
{
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}

/// <summary>Arranges its children in cells of equal size.</summary>
public class Grid : LayoutGroup
{
    Vector2 _cellSize = new(100);
    GridCorner _startCorner;
    GridAxis _startAxis;
    GridConstraint _constraint;
    int _constraintCount = 2;
    bool _wraps;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => SetField(ref _cellSize, value);
    }
    public GridCorner StartCorner
    {
        get => _startCorner;
        set => SetField(ref _startCorner, value);
    }

    /// <summary>Whether rows or columns are filled first.</summary>
    public GridAxis StartAxis
    {
        get => _startAxis;
        set => SetField(ref _startAxis, value);
    }
    public GridConstraint Constraint
    {
        get => _constraint;
        set => SetField(ref _constraint, value);
    }
    public int ConstraintCount
    {
        get => _constraintCount;
        set => SetField(ref _constraintCount, Math.Max(1, value));
    }

    /// <summary>If true, a fixed number of columns is reduced if the parent is too narrow for them.</summary>
    public bool Wraps
    {
        get => _wraps;
        set => SetField(ref _wraps, value);
    }

    /// <summary>
    /// The number of columns or rows, if it is fixed. The parent's width decides whether columns wrap, because the
    /// grid's own width can depend on the number of columns.
    /// </summary>
    protected int FixedCount =>
        _wraps && _constraint == GridConstraint.FixedColumnCount && Rect.Parent is RectTransform parent
            ? Math.Clamp(GetCellCount(parent.Width, axis: 0), 1, _constraintCount)
            : _constraintCount;

    /// <summary>Returns how many cells fit into this length.</summary>
    int GetCellCount(float length, int axis)
    {
        const float tolerance = 0.001f; // For rounding errors.
        float step = _cellSize[axis] + Spacing[axis];

        // The spacing is added once, because the last cell needs none after it.
        float availableLength = length - Padding.Size[axis] + Spacing[axis] + tolerance;
        return step > 0 ? (int)(availableLength / step) : int.MaxValue;
    }

    /// <summary>Returns the number of columns and rows that the children need.</summary>
    protected (int Columns, int Rows) GetColumnsAndRows()
    {
        int count = Elements.Count;
        int maxCellsPerLine = Math.Max(1, count);
        if (_constraint != GridConstraint.Flexible)
        {
            int fixedCount = Math.Min(FixedCount, maxCellsPerLine);
            int neededCount = (count + fixedCount - 1) / fixedCount;
            return _constraint == GridConstraint.FixedColumnCount
                ? (fixedCount, neededCount)
                : (neededCount, fixedCount);
        }

        // Each line is as long as the grid allows.
        int axis = (int)_startAxis;
        float lineLength = Rect.Size[axis];
        int cellsPerLine = Math.Clamp(GetCellCount(lineLength, axis), 1, maxCellsPerLine);
        int lineCount = (count + cellsPerLine - 1) / cellsPerLine;
        return axis == 0 ? (cellsPerLine, lineCount) : (lineCount, cellsPerLine);
    }

    protected override LayoutSize MeasureAxis(int axis)
    {
        var (columns, rows) = GetColumnsAndRows();
        int cellCount = axis == 0 ? columns : rows;
        return new(GetNeededLength(axis, cellCount) + Padding.Size[axis]);
    }

    protected float GetNeededLength(int axis, int cellCount) =>
        cellCount <= 0 ? 0 : cellCount * (_cellSize[axis] + Spacing[axis]) - Spacing[axis];

    public override void SetLayoutHorizontal() => PlaceCells(0);

    public override void SetLayoutVertical() => PlaceCells(1);

    protected virtual void PlaceCells(int axis)
    {
        var (columns, rows) = GetColumnsAndRows();
        int cellCount = axis == 0 ? columns : rows;
        float start = GetStartOffset(axis, GetNeededLength(axis, cellCount));
        float cellLength = _cellSize[axis];
        float step = cellLength + Spacing[axis];
        for (int i = 0; i < Elements.Count; i++)
        {
            int cell = GetCellIndex(i, axis, columns, rows);
            PlaceElement(Elements[i], axis, start + cell * step, cellLength);
        }
    }

    /// <summary>Returns the column (axis 0) or row (axis 1) of an element, counted from the upper left.</summary>
    protected int GetCellIndex(int index, int axis, int columns, int rows)
    {
        int column = _startAxis == GridAxis.Horizontal ? index % columns : index / rows;
        int row = _startAxis == GridAxis.Horizontal ? index / columns : index % rows;
        if (axis == 0)
            return _startCorner is GridCorner.UpperRight or GridCorner.LowerRight ? columns - 1 - column : column;
        return _startCorner is GridCorner.LowerLeft or GridCorner.LowerRight ? rows - 1 - row : row;
    }
}
