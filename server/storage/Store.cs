namespace Korvo.LocalServer;

using Microsoft.Data.Sqlite;

/// <summary>
/// The database file of the server. The first change starts a transaction, which <see cref="Commit"/> or
/// <see cref="Rollback"/> ends. Committed data survives a crash of the process.
/// </summary>
public sealed class Store : IDisposable
{
    public const string InMemory = ":memory:";

    readonly SqliteConnection _connection;
    readonly Dictionary<string, SqliteCommand> _commands = [];

    /// <exception cref="IOException">The file cannot be used. The message can be shown to the user.</exception>
    /// <exception cref="SqliteException">For example, if another server uses the file.</exception>
    public Store(string file)
    {
        if (file != InMemory)
            RestrictAccess(file);
        _connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = file,
                Pooling = false,
                DefaultTimeout = 1,
            }.ToString()
        );
        try
        {
            _connection.Open();

            // With this log file, a crash of the process loses no commit, and a power failure only the last ones. The
            // exclusive lock prevents a second server from using the same file.
            Run("PRAGMA locking_mode = EXCLUSIVE");
            Run("PRAGMA journal_mode = WAL");
            Run("PRAGMA synchronous = NORMAL");
            // In KiB: enough for the old and the new version of the largest document. A smaller cache makes large
            // writes slow.
            Run("PRAGMA cache_size = -8192");
            StoreMigrations.Upgrade(this);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>
    /// Prevents other users of this machine from reading the file and its log. The database creates the log with the
    /// rights of the file.
    /// </summary>
    static void RestrictAccess(string file)
    {
        if (OperatingSystem.IsWindows())
            return;

        const UnixFileMode ownerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        if (!File.Exists(file))
        {
            var options = new FileStreamOptions
            {
                Mode = FileMode.OpenOrCreate,
                Access = FileAccess.Write,
                UnixCreateMode = ownerOnly,
            };
            File.Open(file, options).Dispose();
        }

        // An existing file may still have other rights.
        foreach (string existing in new[] { file, file + "-wal" }.Where(File.Exists))
            File.SetUnixFileMode(existing, ownerOnly);
    }

    /// <summary>
    /// Increases with every change of the file's content, also when a change is undone. Shows whether something that
    /// was read before is still up to date.
    /// </summary>
    public long ChangeCount { get; private set; }

    /// <summary>The database must be asked, because it ends a transaction itself when the disk is full.</summary>
    bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0;

    /// <summary>The first value of the first row, or null.</summary>
    public object? QueryScalar(string sql, params ReadOnlySpan<object?> values)
    {
        var found = GetCommand(sql, values).ExecuteScalar();
        return found is DBNull ? null : found;
    }

    /// <inheritdoc cref="QueryScalar"/>
    public int? QueryInt(string sql, params ReadOnlySpan<object?> values)
    {
        // The database returns each whole number as a long.
        long? found = (long?)QueryScalar(sql, values);
        return (int?)found;
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> readRow, params ReadOnlySpan<object?> values)
    {
        var found = new List<T>();
        using var reader = GetCommand(sql, values).ExecuteReader();
        while (reader.Read())
            found.Add(readRow(reader));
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
        // Also if the database has already undone the transaction itself.
        ChangeCount++;
        if (IsInTransaction)
            Run("ROLLBACK");
    }

    /// <summary>Replaces the content of another store by the committed content of this one.</summary>
    public void CopyTo(Store other)
    {
        _connection.BackupDatabase(other._connection);
        other.ChangeCount++;
    }

    void Run(string sql) => GetCommand(sql, []).ExecuteNonQuery();

    SqliteCommand GetCommand(string sql, ReadOnlySpan<object?> values)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _connection.CreateCommand();
            _commands[sql] = command;
            command.CommandText = sql;
            for (int i = 1; i <= values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{i}" });
        }

        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    /// <summary>Changes that were not committed are lost.</summary>
    public void Dispose()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _connection.Dispose();
    }
}
