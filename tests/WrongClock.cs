namespace Korvo.Tests;

/// <summary>The clock of a device. It differs from the server's by a constant offset.</summary>
public sealed class WrongClock(TimeProvider innerTime, TimeSpan offset) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => innerTime.GetUtcNow() + offset;

    public override long GetTimestamp() => innerTime.GetTimestamp();

    public override long TimestampFrequency => innerTime.TimestampFrequency;
}
