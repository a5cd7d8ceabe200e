namespace Korvo.Workshop;

/// <summary>A clock that stands still until the test moves it.</summary>
public sealed class TestTime : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>How far the test's place is ahead of Greenwich.</summary>
    public TimeSpan Offset { get; init; }

    public void Advance(TimeSpan time) => Now += time;

    public override DateTimeOffset GetUtcNow() => Now;

    public override long GetTimestamp() => Now.UtcTicks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone =>
        field ??= TimeZoneInfo.CreateCustomTimeZone("test", Offset, "test", "test");
}
