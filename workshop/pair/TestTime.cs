namespace Korvo.Workshop;

/// <summary>A clock that stands still until the test advances it.</summary>
public sealed class TestTime : TimeProvider
{
    TimeSpan _elapsed;

    /// <summary>Setting this changes only the clock. For timers, no time passes.</summary>
    public DateTimeOffset Now { get; set; } = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>The time zone of the test's device.</summary>
    public TimeZoneInfo Zone { get; init; } = TimeZoneInfo.Utc;

    public void Advance(TimeSpan time)
    {
        Now += time;
        _elapsed += time;
    }

    public override DateTimeOffset GetUtcNow() => Now;

    public override long GetTimestamp() => _elapsed.Ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone => Zone;
}
