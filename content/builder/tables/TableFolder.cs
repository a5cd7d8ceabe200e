namespace Korvo.ContentBuilder.Tables;

using Korvo.Engine;

/// <summary>
/// All tables, and the content to which they can refer. Collects all errors in them, so that one build reports
/// everything.
/// </summary>
public sealed class TableFolder
{
    readonly Dictionary<string, Table> _tables = [];
    readonly List<string> _problems = [];

    /// <param name="texts">The keys of all existing texts.</param>
    /// <param name="others">Other files to which tables can refer.</param>
    public TableFolder(IEnumerable<SourceFile> files, HashSet<string> texts, IReadOnlyList<SourceFile> others = null)
    {
        Texts = texts;
        Surroundings = new(others ?? []);
        foreach (var file in files)
            if (!_tables.TryAdd(file.Name, new Table(file, this)))
                Complain(file, 1, "Another table has the same name.");
    }

    public Ids Ids { get; } = new();
    public HashSet<string> Texts { get; }
    public Surroundings Surroundings { get; }

    /// <summary>The rows of one table, or of several that have the same columns.</summary>
    public List<Row> this[params string[] names] =>
        [
            .. names.SelectMany(name =>
                _tables.TryGetValue(name, out var table)
                    ? table.Rows
                    : throw new ContentException($"content/tables has no {name}.txt.")
            ),
        ];

    /// <summary>Returns the rows of a table by id, and reports ids that occur twice.</summary>
    public Dictionary<string, Row> ById(string name)
    {
        var rows = new Dictionary<string, Row>();
        foreach (var row in this[name])
            if (!rows.TryAdd(row.Id, row))
                row.Complain($"\"{row.Id}\" stands in the table twice.");
        return rows;
    }

    /// <summary>Returns a row that must exist.</summary>
    public Row Row(string table, string id) =>
        this[table].Find(x => x.Id == id) ?? throw new ContentException($"{table}.txt has no row \"{id}\".");

    internal void Complain(SourceFile file, int line, string message) =>
        _problems.Add($"content/{file.Path}:{line}: {message}");

    /// <summary>Reports columns that no code has read. Call this after everything has been read.</summary>
    public void FindUnusedColumns()
    {
        foreach (var table in _tables.Values)
            table.FindUnusedColumns();
    }

    public void ThrowIfWrong()
    {
        if (_problems.Count > 0)
            throw new ContentException(string.Join('\n', _problems.Distinct()));
    }
}
