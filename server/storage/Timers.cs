namespace Korvo.LocalServer;

/// <summary>
/// The timers of all players and of the realm. They are stored in the database, so they are undone with the turn that
/// has set them, and survive a restart.
/// </summary>
sealed class Timers(Store store)
{
    const string KeyCondition = "account = ?1 AND name = ?2 AND subject = ?3";

    StoredTimer? _first;

    /// <summary>The store's <see cref="Store.ChangeCount"/> when the first timer was read.</summary>
    long _changeCount = -1;

    /// <summary>
    /// Stores a timer. The time is rounded up to whole milliseconds: a timer that runs too early would find that
    /// nothing has ended yet.
    /// </summary>
    public void Set(StoredTimer timer) =>
        store.Execute(
            "INSERT OR REPLACE INTO timers VALUES (?1, ?2, ?3, ?4)",
            timer.Player,
            timer.Name,
            timer.Subject,
            timer.Due.AddTicks(TimeSpan.TicksPerMillisecond - 1).ToUnixTimeMilliseconds()
        );

    public void Remove(int playerId, string name, string subject) =>
        store.Execute($"DELETE FROM timers WHERE {KeyCondition}", playerId, name, subject);

    /// <summary>
    /// The earliest due timer, or null. Of two timers for the same time, the one that was set first. This is called in
    /// every frame, so the database is only read after a change.
    /// </summary>
    public StoredTimer? FindDue(DateTimeOffset now)
    {
        if (_changeCount != store.ChangeCount)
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
            _changeCount = store.ChangeCount;
        }
        return _first?.Due <= now ? _first : null;
    }
}

/// <param name="Player">0 for a timer of the realm.</param>
sealed record StoredTimer(int Player, string Name, string Subject, DateTimeOffset Due);
