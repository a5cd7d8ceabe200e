namespace Korvo.Protocol;

/// <summary>
/// The machine's time, only that nothing waits for it to come again when its clock is set back by some hours: what runs
/// goes on. A clock that was wrong by days is followed.
/// </summary>
public sealed class SteadyTime(TimeProvider machine) : TimeProvider
{
    static readonly TimeSpan Much = TimeSpan.FromDays(1);

    readonly Lock _gate = new();
    DateTimeOffset _now = machine.GetUtcNow();
    long _looked = machine.GetTimestamp();

    public override TimeZoneInfo LocalTimeZone => machine.LocalTimeZone;

    public override long TimestampFrequency => machine.TimestampFrequency;

    public override long GetTimestamp() => machine.GetTimestamp();

    public override DateTimeOffset GetUtcNow()
    {
        lock (_gate)
        {
            var now = machine.GetUtcNow();
            long looked = machine.GetTimestamp();
            var steady = _now + machine.GetElapsedTime(_looked, looked);
            _now = now < steady && steady - now < Much ? steady : now;
            _looked = looked;
            return _now;
        }
    }
}
