namespace Korvo.LocalServer;

/// <summary>
/// The time of the game: that of the machine, only that it never goes back. All that was timed while the machine's clock
/// was wrong would stand still until that time comes again. So the game stays ahead then, by whole days, since its days
/// begin at midnight; while it runs, some hours do not matter to it.
/// </summary>
sealed class GameClock : TimeProvider
{
    /// <summary>Clocks are set right by so much all the time, and nobody waits long for it.</summary>
    static readonly TimeSpan MaxDrift = TimeSpan.FromHours(1);

    /// <summary>If the game would leap further, the machine's clock was behind when the game went ahead of it.</summary>
    static readonly TimeSpan MaxLeap = TimeSpan.FromDays(30);
    static readonly TimeSpan SaveInterval = TimeSpan.FromMinutes(10);

    /// <summary>
    /// The wire's seconds have 32 bits and end in January 2038. What lasts for weeks has to end before. So a clock beyond
    /// 2036 is taken for one that has begun anew, as if its battery were empty.
    /// </summary>
    static readonly TimeSpan ClockRange = new DateTime(2037, 1, 1) - DateTime.UnixEpoch;

    readonly TimeProvider _machine;
    readonly Store _store;
    TimeSpan _ahead;
    DateTimeOffset _latest;
    (TimeSpan Ahead, DateTimeOffset Latest) _saved;

    public GameClock(TimeProvider machine, Store store)
    {
        _machine = new SteadyTime(machine);
        _store = store;
        (int days, long latest) = store
            .Query("SELECT days_ahead, latest FROM clock", row => (row.GetInt32(0), row.GetInt64(1)))
            .Single();
        _ahead = TimeSpan.FromDays(days);
        _latest = DateTimeOffset.FromUnixTimeSeconds(latest);
        _saved = (_ahead, _latest);
    }

    DateTimeOffset Machine =>
        DateTimeOffset.UnixEpoch.AddTicks((_machine.GetUtcNow() - DateTimeOffset.UnixEpoch).Ticks % ClockRange.Ticks);

    public override DateTimeOffset GetUtcNow() => Machine + _ahead;

    public override long GetTimestamp() => _machine.GetTimestamp();

    public override long TimestampFrequency => _machine.TimestampFrequency;

    /// <summary>Notices when the machine's clock is set back, and when it has come as far as the game.</summary>
    /// <returns>By how much it was set back, in whole days: so much of the game's time has never been.</returns>
    public TimeSpan Synchronize()
    {
        var before = _ahead;
        var machine = Machine;
        if (machine >= _latest)
            _ahead = default;
        else if (machine + _ahead < _latest - MaxDrift || machine + _ahead > _latest + MaxLeap)
            _ahead = TimeSpan.FromDays(Math.Ceiling((_latest - machine).TotalDays));
        var now = machine + _ahead;
        if (now > _latest)
            _latest = now;
        return _ahead > before ? _ahead - before : default;
    }

    /// <summary>Keeps now and then how late it is, for the next start.</summary>
    public void Save()
    {
        if (_ahead == _saved.Ahead && _latest - _saved.Latest < SaveInterval)
            return;
        _store.Execute("UPDATE clock SET days_ahead = ?1, latest = ?2", _ahead.Days, _latest.ToUnixTimeSeconds());
        _saved = (_ahead, _latest);
    }
}

/// <summary>
/// The machine's clock was wrong and is right again. What a player has bought for a time gets back what it has lost.
/// </summary>
/// <param name="Lost">So much time has passed in the game, and nowhere else.</param>
public sealed record ClockCorrected(TimeSpan Lost) : DomainEvent
{
    /// <summary>
    /// By how many seconds something ends later that was to last from one time to another. Nothing lasts longer than
    /// before.
    /// </summary>
    public long GetExtension(Turn turn, long start, long end)
    {
        long wouldBe = turn.UnixNow - (long)Lost.TotalSeconds;
        return end <= wouldBe ? 0 : turn.UnixNow - Math.Max(start, wouldBe);
    }
}
