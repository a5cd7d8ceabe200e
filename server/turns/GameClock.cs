namespace Korvo.LocalServer;

/// <summary>
/// The time of the game: the machine's clock, except that it never goes back. If the clock was ahead and is corrected,
/// everything timed would stop until that time comes again. So the game's time stays ahead by whole days, because game
/// days start at midnight. While the game runs, <see cref="SteadyTime"/> also hides smaller corrections.
/// </summary>
sealed class GameClock : TimeProvider
{
    /// <summary>If the machine's clock is set back by less than this, the game's time waits for it.</summary>
    static readonly TimeSpan MaxDrift = TimeSpan.FromHours(1);

    /// <summary>A larger jump means that the machine's clock was behind before, and is right now.</summary>
    static readonly TimeSpan MaxLeap = TimeSpan.FromDays(30);
    static readonly TimeSpan SaveInterval = TimeSpan.FromMinutes(10);

    /// <summary>
    /// The protocol has 32 bits for seconds, which end in January 2038, and long timers must end before that. So a
    /// clock beyond 2036 is treated as one that has restarted from 1970, as with an empty battery.
    /// </summary>
    static readonly TimeSpan ClockRange = new DateTime(2037, 1, 1) - DateTime.UnixEpoch;

    readonly TimeProvider _systemTime;
    readonly Store _store;

    /// <summary>How far the game's time is ahead of the machine's clock, in whole days.</summary>
    TimeSpan _offset;

    /// <summary>The latest time that the game has reached.</summary>
    DateTimeOffset _latest;
    (TimeSpan Offset, DateTimeOffset Latest) _saved;

    public GameClock(TimeProvider systemTime, Store store)
    {
        _systemTime = new SteadyTime(systemTime);
        _store = store;
        (int daysAhead, long latestTime) = store
            .Query("SELECT days_ahead, latest FROM clock", row => (row.GetInt32(0), row.GetInt64(1)))
            .Single();
        _offset = TimeSpan.FromDays(daysAhead);
        _latest = DateTimeOffset.FromUnixTimeSeconds(latestTime);
        _saved = (_offset, _latest);
    }

    DateTimeOffset SystemNow =>
        DateTimeOffset.UnixEpoch.AddTicks(
            (_systemTime.GetUtcNow() - DateTimeOffset.UnixEpoch).Ticks % ClockRange.Ticks
        );

    public override DateTimeOffset GetUtcNow() => SystemNow + _offset;

    public override long GetTimestamp() => _systemTime.GetTimestamp();

    public override long TimestampFrequency => _systemTime.TimestampFrequency;

    /// <summary>Detects that the machine's clock was set back, or that it has caught up with the game.</summary>
    /// <returns>
    /// The whole days by which it was set back. They have passed in the game, but not in reality; see
    /// <see cref="ClockCorrected"/>.
    /// </returns>
    public TimeSpan Synchronize()
    {
        var offsetBefore = _offset;
        var systemNow = SystemNow;
        var gameNow = systemNow + _offset;

        bool hasCaughtUp = systemNow >= _latest;
        bool wasSetBack = gameNow < _latest - MaxDrift;
        bool hasLeapt = gameNow > _latest + MaxLeap; // the machine's clock was far behind, and was set right
        if (hasCaughtUp)
            _offset = default;
        else if (wasSetBack || hasLeapt)
        {
            // Whole days, because game days start at midnight. Rounded up, because the game's time never goes back.
            _offset = TimeSpan.FromDays(Math.Ceiling((_latest - systemNow).TotalDays));
        }

        gameNow = systemNow + _offset;
        if (gameNow > _latest)
            _latest = gameNow;

        var lostTime = _offset - offsetBefore;
        return lostTime > TimeSpan.Zero ? lostTime : TimeSpan.Zero;
    }

    /// <summary>Stores the clock for the next start: a new offset at once, the time only every few minutes.</summary>
    public void Save()
    {
        bool isRecent = _latest - _saved.Latest < SaveInterval;
        if (_offset == _saved.Offset && isRecent)
            return;

        _store.Execute("UPDATE clock SET days_ahead = ?1, latest = ?2", _offset.Days, _latest.ToUnixTimeSeconds());
        _saved = (_offset, _latest);
    }
}

/// <summary>
/// The machine's clock was ahead and was corrected. Temporary purchases are extended by the lost time.
/// </summary>
/// <param name="Lost">The time that has passed in the game, but not in reality.</param>
public sealed record ClockCorrected(TimeSpan Lost) : DomainEvent
{
    /// <summary>
    /// How many seconds of a purchased period were lost. The period is moved by this time. It never gets longer than it
    /// was at first.
    /// </summary>
    public long GetLostSeconds(Turn turn, long start, long end)
    {
        // The game's time stays ahead after the correction. Without the lost time, it would be this time now.
        long nowWithoutLoss = turn.UnixNow - (long)Lost.TotalSeconds;
        bool hadEndedAnyway = end <= nowWithoutLoss;
        if (hadEndedAnyway)
            return 0;

        // A period that was bought while the clock was ahead starts again.
        return turn.UnixNow - Math.Max(start, nowWithoutLoss);
    }
}
