namespace Korvo.Tests;

/// <summary>The clock of a device that runs ahead of the server's.</summary>
public sealed class FastClock(TimeProvider innerTime, TimeSpan offset) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => innerTime.GetUtcNow() + offset;

    public override long GetTimestamp() => innerTime.GetTimestamp();

    public override long TimestampFrequency => innerTime.TimestampFrequency;
}
