namespace Korvo.UI;

/// <summary>
/// Grids with a number of columns scroll vertically, grids with a number of rows horizontally. The number is constant,
/// or as many as fit.
/// </summary>
public enum GridType
{
    ColumnsByConstant = 0,
    ColumnsBySize = 1,
    RowsByConstant = 2,
    RowsBySize = 3,
}
