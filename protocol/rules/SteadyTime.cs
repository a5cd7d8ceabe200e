namespace Korvo.Protocol;

/// <summary>
/// The system's time. If the clock is set back by less than a day, this time just continues. Otherwise all timers would
/// wait until the clock has caught up. Larger corrections are accepted.
/// </summary>
public sealed class SteadyTime(TimeProvider systemTime) : TimeProvider
{
    static readonly TimeSpan MaxClockJump = TimeSpan.FromDays(1);

    readonly Lock _gate = new();
    DateTimeOffset _now = systemTime.GetUtcNow();
    long _lastTimestamp = systemTime.GetTimestamp();

    public override TimeZoneInfo LocalTimeZone => systemTime.LocalTimeZone;

    public override long TimestampFrequency => systemTime.TimestampFrequency;

    public override long GetTimestamp() => systemTime.GetTimestamp();

    public override DateTimeOffset GetUtcNow()
    {
        lock (_gate)
        {
            var now = systemTime.GetUtcNow();
            long timestamp = systemTime.GetTimestamp();
            var expected = _now + systemTime.GetElapsedTime(_lastTimestamp, timestamp);
            bool isSmallSetback = now < expected && expected - now < MaxClockJump;
            _now = isSmallSetback ? expected : now;
            _lastTimestamp = timestamp;
            return _now;
        }
    }
}
