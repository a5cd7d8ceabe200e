namespace Korvo.Protocol;

/// <summary>
/// The system's time, except that it just continues when the clock is set back by less than a day. Otherwise all timers
/// would wait until the clock has caught up. Larger corrections are accepted.
/// </summary>
public sealed class SteadyTime(TimeProvider machine) : TimeProvider
{
    static readonly TimeSpan MaxClockJump = TimeSpan.FromDays(1);

    readonly Lock _gate = new();
    DateTimeOffset _now = machine.GetUtcNow();
    long _lastTimestamp = machine.GetTimestamp();

    public override TimeZoneInfo LocalTimeZone => machine.LocalTimeZone;

    public override long TimestampFrequency => machine.TimestampFrequency;

    public override long GetTimestamp() => machine.GetTimestamp();

    public override DateTimeOffset GetUtcNow()
    {
        lock (_gate)
        {
            var now = machine.GetUtcNow();
            long looked = machine.GetTimestamp();
            var steady = _now + machine.GetElapsedTime(_lastTimestamp, looked);
            _now = now < steady && steady - now < MaxClockJump ? steady : now;
            _lastTimestamp = looked;
            return _now;
        }
    }
}
