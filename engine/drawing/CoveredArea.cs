namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// The areas of an image that are not empty, as rectangles that do not overlap. They are built from the cells of a
/// grid, because bounding boxes that are merged when they touch would soon cover everything.
/// </summary>
internal sealed class CoveredArea
{
    const int CellSize = 32; // pixels

    readonly List<SKRectI> _rectangles = [];
    bool[,] _cells = new bool[0, 0];

    public IReadOnlyList<SKRectI> Rectangles => _rectangles;

    public void Clear(int width, int height)
    {
        int rows = GetCellCount(height);
        int columns = GetCellCount(width);
        if (_cells.GetLength(0) != rows || _cells.GetLength(1) != columns)
            _cells = new bool[rows, columns];
        else
            Array.Clear(_cells);
        _rectangles.Clear();
    }

    /// <summary>Marks all cells that the area touches as covered.</summary>
    public void Add(SKRectI area)
    {
        int endRow = GetCellCount(area.Bottom);
        int endColumn = GetCellCount(area.Right);
        for (int y = area.Top / CellSize; y < endRow; y++)
        for (int x = area.Left / CellSize; x < endColumn; x++)
            _cells[y, x] = true;
    }

    /// <summary>
    /// Joins the covered cells into rectangles. Each is extended to the right as far as possible, then downwards. Its
    /// cells are cleared, so that no other rectangle contains them.
    /// </summary>
    public void BuildRectangles()
    {
        int rows = _cells.GetLength(0);
        int columns = _cells.GetLength(1);
        for (int top = 0; top < rows; top++)
        for (int left = 0; left < columns; left++)
        {
            int right = left;
            while (right < columns && _cells[top, right])
                right++;
            if (right == left)
                continue;

            int bottom = top;
            while (bottom < rows && IsRowCovered(bottom, left, right))
            {
                for (int x = left; x < right; x++)
                    _cells[bottom, x] = false;
                bottom++;
            }
            _rectangles.Add(new(left * CellSize, top * CellSize, right * CellSize, bottom * CellSize));
        }
    }

    bool IsRowCovered(int row, int left, int right)
    {
        for (int x = left; x < right; x++)
            if (!_cells[row, x])
                return false;
        return true;
    }

    /// <summary>The number of cells that are needed for this many pixels.</summary>
    static int GetCellCount(int pixels) => (pixels + CellSize - 1) / CellSize;
}
