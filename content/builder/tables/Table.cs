namespace Korvo.ContentBuilder.Tables;

/// <summary>
/// A table in a text file. The first line has the names of the columns, and each further line is a row with bars
/// between its cells. "#" begins a comment, and "== forge" a group of rows. An empty cell stands for the default value.
/// </summary>
public sealed class Table
{
    readonly string[] _columns;
    readonly HashSet<string> _readColumns = [];
    readonly SourceFile _file;
    readonly SourceTables _tables;

    public Table(SourceFile file, SourceTables tables)
    {
        _file = file;
        _tables = tables;
        var lines = file.ReadText().Split('\n');
        string group = null;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].Trim();
            if (line == "" || line[0] == '#')
                continue;
            var cells = SplitCells(line);
            if (line.StartsWith("==", StringComparison.Ordinal))
                group = line[2..].Trim();
            else if (_columns == null)
                _columns = cells;
            else if (cells.Length > _columns.Length)
                ReportError(i + 1, $"There are {cells.Length} cells, but only {_columns.Length} columns.");
            else
                Rows.Add(new SourceRow(this, i + 1, group, cells, tables));
        }
    }

    public string Name => _file.Name;
    public List<SourceRow> Rows { get; } = [];

    static string[] SplitCells(string line) => [.. line.Split('|').Select(cell => cell.Trim())];

    internal int FindColumn(string column)
    {
        // For ReportUnusedColumns. The lock is needed because the maps are rendered in parallel.
        lock (_readColumns)
            _readColumns.Add(column);
        return Array.IndexOf(_columns, column);
    }

    internal void ReportError(int line, string message) => _tables.ReportError(_file, line, message);

    /// <summary>Reports columns that no code has read. They are probably misspelt.</summary>
    public void ReportUnusedColumns()
    {
        foreach (var column in (_columns ?? []).Skip(1))
            if (Rows.Count > 0 && !_readColumns.Contains(column))
                ReportError(1, $"The column \"{column}\" is not used.");
    }
}
