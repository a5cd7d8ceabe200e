namespace Korvo.Logging;

/// <summary>
/// The services of others that learn how the game is played. The desktop has none of them: quiet ones stand in, which
/// take everything and answer as the real ones would.
/// </summary>
public static class OutsideServices
{
    public static IAttributionService Attribution { get; set; } = new QuietAttributionService();
    public static IAnalyticsService Analytics { get; set; } = new QuietAnalyticsService();
    public static ICrashReportService CrashReports { get; set; } = new QuietCrashReportService();
    public static ISocialNetworkService SocialNetwork { get; set; } = new QuietSocialNetworkService();
    public static IOnlineServices Online { get; set; } = new QuietOnlineServices();

    /// <summary>False once the player has declined statistics: from then on none of them hears of any event.</summary>
    public static bool IsStatisticsAllowed { get; set; } = true;

    /// <summary>Whether the event may go out; if so, it is also shown to the developer who records events.</summary>
    internal static bool Allow(string service, string eventName, object values = null)
    {
        if (IsStatisticsAllowed)
            EventRecorder.Write(service, eventName, values);
        return IsStatisticsAllowed;
    }
}
