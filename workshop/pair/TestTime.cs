namespace Korvo.Workshop;

/// <summary>A clock that stands still until the test moves it.</summary>
public sealed class TestTime : TimeProvider
{
    TimeSpan _passed;

    /// <summary>Setting it is setting the machine's clock: no time passes by that.</summary>
    public DateTimeOffset Now { get; set; } = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Where the test's device is; in Greenwich, unless somebody asks for more.</summary>
    public TimeZoneInfo Zone { get; init; } = TimeZoneInfo.Utc;

    public void Advance(TimeSpan time)
    {
        Now += time;
        _passed += time;
    }

    public override DateTimeOffset GetUtcNow() => Now;

    public override long GetTimestamp() => _passed.Ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone => Zone;
}
