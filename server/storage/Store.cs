namespace Korvo.LocalServer;

using Microsoft.Data.Sqlite;

/// <summary>
/// The server's file. The first change opens a transaction, which <see cref="Commit"/> or <see cref="Rollback"/> ends;
/// what was committed survives the end of the process at any moment.
/// </summary>
public sealed class Store : IDisposable
{
    public const string InMemory = ":memory:";

    readonly SqliteConnection _file;
    readonly Dictionary<string, SqliteCommand> _commands = [];

    /// <exception cref="IOException">The file cannot be used; the message is for a person.</exception>
    public Store(string file)
    {
        if (file != InMemory)
            RestrictAccess(file);
        _file = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = file,
                Pooling = false,
                DefaultTimeout = 1,
            }.ToString()
        );
        _file.Open();
        // The log file keeps every commit through a crash of the process; only a power failure can take back the last
        // ones. The exclusive lock keeps a second server off the same players.
        Run("PRAGMA locking_mode = EXCLUSIVE");
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        // In KiB: room for the largest document, as it was and as it is. With less, its pages go to the log one by one.
        Run("PRAGMA cache_size = -8192");
        try
        {
            StoreMigrations.Upgrade(this);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>
    /// Other users of the machine cannot read it, nor its log, which the database makes with the same rights.
    /// </summary>
    static void RestrictAccess(string file)
    {
        if (OperatingSystem.IsWindows())
            return;
        const UnixFileMode own = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var making = new FileStreamOptions
        {
            Mode = FileMode.Append,
            Access = FileAccess.Write,
            UnixCreateMode = own,
        };
        if (!File.Exists(file))
            File.Open(file, making).Dispose();
        foreach (string existing in new[] { file, file + "-wal" }.Where(File.Exists))
            File.SetUnixFileMode(existing, own);
    }

    /// <summary>Grows whenever the file may have come to hold something else.</summary>
    public long ChangeCount { get; private set; }

    /// <summary>Only the database knows: it ends a transaction by itself when the disk is full.</summary>
    bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(_file.Handle) == 0;

    /// <summary>The first value of the first row, or null.</summary>
    public object? QueryScalar(string sql, params ReadOnlySpan<object?> values)
    {
        var found = GetCommand(sql, values).ExecuteScalar();
        return found is DBNull ? null : found;
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        var found = new List<T>();
        using var reader = GetCommand(sql, values).ExecuteReader();
        while (reader.Read())
            found.Add(row(reader));
        return found;
    }

    public void Execute(string sql, params ReadOnlySpan<object?> values)
    {
        if (!IsInTransaction)
            Run("BEGIN IMMEDIATE");
        ChangeCount++;
        GetCommand(sql, values).ExecuteNonQuery();
    }

    public void Commit()
    {
        if (IsInTransaction)
            Run("COMMIT");
    }

    public void Rollback()
    {
        ChangeCount++;
        if (IsInTransaction)
            Run("ROLLBACK");
    }

    /// <summary>Puts all that was committed here in the place of what another store holds.</summary>
    public void CopyTo(Store other)
    {
        _file.BackupDatabase(other._file);
        other.ChangeCount++;
    }

    void Run(string sql) => GetCommand(sql, []).ExecuteNonQuery();

    SqliteCommand GetCommand(string sql, ReadOnlySpan<object?> values)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _file.CreateCommand();
            _commands[sql] = command;
            command.CommandText = sql;
            for (int i = 1; i <= values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{i}" });
        }
        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    /// <summary>What was not committed is lost.</summary>
    public void Dispose()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _file.Dispose();
    }
}
