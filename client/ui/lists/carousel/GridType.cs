namespace Korvo.UI;

/// <summary>Columns scroll up and down, rows sideways; their number is given, or as many as fit.</summary>
public enum GridType
{
    ColumnsByConstant = 0,
    ColumnsBySize = 1,
    RowsByConstant = 2,
    RowsBySize = 3,
}
