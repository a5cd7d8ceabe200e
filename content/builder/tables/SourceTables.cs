namespace Korvo.ContentBuilder.Tables;

using Korvo.Engine;

/// <summary>
/// All tables, and the content to which they can refer. Collects all errors in them, so that one build reports
/// everything.
/// </summary>
public sealed class SourceTables
{
    readonly Dictionary<string, Table> _tables = [];
    readonly List<string> _problems = [];

    /// <param name="texts">The keys of all existing texts.</param>
    /// <param name="others">Other files to which tables can refer.</param>
    public SourceTables(IEnumerable<SourceFile> files, HashSet<string> texts, IReadOnlyList<SourceFile> others = null)
    {
        Texts = texts;
        Content = new(others ?? []);
        foreach (var file in files)
            if (!_tables.TryAdd(file.Name, new Table(file, this)))
                ReportError(file, 1, "Another table has the same name.");
    }

    public ItemNames ItemNames { get; } = new();
    public HashSet<string> Texts { get; }
    public ContentIndex Content { get; }

    /// <summary>The rows of one table, or of several that have the same columns.</summary>
    public List<SourceRow> this[params string[] names] =>
        [
            .. names.SelectMany(name =>
                _tables.TryGetValue(name, out var table)
                    ? table.Rows
                    : throw new ContentException($"content/tables has no {name}.txt.")
            ),
        ];

    /// <summary>Returns the rows of a table by id, and reports ids that occur twice.</summary>
    public Dictionary<string, SourceRow> GetRowsById(string name)
    {
        var rows = new Dictionary<string, SourceRow>();
        foreach (var row in this[name])
            if (!rows.TryAdd(row.Id, row))
                row.ReportError($"Duplicate id \"{row.Id}\".");
        return rows;
    }

    /// <summary>Returns a row that must exist.</summary>
    public SourceRow GetRow(string table, string id) =>
        this[table].Find(x => x.Id == id) ?? throw new ContentException($"{table}.txt has no row \"{id}\".");

    internal void ReportError(SourceFile file, int line, string message) =>
        _problems.Add($"content/{file.Path}:{line}: {message}");

    /// <summary>Reports columns that no code has read. Call this after everything has been read.</summary>
    public void ReportUnusedColumns()
    {
        foreach (var table in _tables.Values)
            table.ReportUnusedColumns();
    }

    public void ThrowIfErrors()
    {
        if (_problems.Count > 0)
            throw new ContentException(string.Join('\n', _problems.Distinct()));
    }
}
