namespace Korvo.Tests;

/// <summary>The clock of a device that runs ahead of the server's.</summary>
public sealed class FastClock(TimeProvider right, TimeSpan ahead) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => right.GetUtcNow() + ahead;

    public override long GetTimestamp() => right.GetTimestamp();

    public override long TimestampFrequency => right.TimestampFrequency;
}
