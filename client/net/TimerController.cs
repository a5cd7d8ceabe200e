namespace Korvo.Net;

/// <summary>Knows how far the device's clock is ahead of the server's.</summary>
public sealed class TimerController
{
    /// <summary>Device clock minus server clock, in seconds; 0 until it has been measured.</summary>
    public static double TimeOffsetInSeconds { get; internal set; }
}
