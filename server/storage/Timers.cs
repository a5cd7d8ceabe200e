namespace Korvo.LocalServer;

/// <summary>
/// What is to happen later. It stands in the file, so it is undone with the turn that set it and outlasts the server.
/// </summary>
sealed class Timers(Store store)
{
    const string Key = "account = ?1 AND name = ?2 AND subject = ?3";

    StoredTimer? _first;
    long _asOf = -1;

    /// <summary>
    /// The file knows whole milliseconds. What was cut to them would fall due before its time, and find that nothing has
    /// ended yet.
    /// </summary>
    public void Set(StoredTimer timer) =>
        store.Execute(
            "INSERT OR REPLACE INTO timers VALUES (?1, ?2, ?3, ?4)",
            timer.Player,
            timer.Name,
            timer.Subject,
            timer.Due.AddTicks(TimeSpan.TicksPerMillisecond - 1).ToUnixTimeMilliseconds()
        );

    public void Remove(int player, string name, string subject) =>
        store.Execute($"DELETE FROM timers WHERE {Key}", player, name, subject);

    /// <summary>
    /// The earliest one whose time has come, or null. Of two for the same moment, the one that was set first. The file
    /// is asked only after a change, since this is wanted in every frame.
    /// </summary>
    public StoredTimer? FindDue(DateTimeOffset now)
    {
        if (_asOf != store.ChangeCount)
        {
            _first = store
                .Query(
                    "SELECT account, name, subject, due FROM timers ORDER BY due, rowid LIMIT 1",
                    row => new StoredTimer(
                        row.GetInt32(0),
                        row.GetString(1),
                        row.GetString(2),
                        DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(3))
                    )
                )
                .FirstOrDefault();
            _asOf = store.ChangeCount;
        }
        return _first?.Due <= now ? _first : null;
    }
}

/// <param name="Player">0 for one of the realm itself.</param>
sealed record StoredTimer(int Player, string Name, string Subject, DateTimeOffset Due);
