namespace Korvo.Logging;

/// <summary>The external services that receive events. On the desktop, they are replacements that do nothing.</summary>
public static class OutsideServices
{
    public static IAttributionService Attribution { get; set; } = new QuietAttributionService();
    public static IAnalyticsService Analytics { get; set; } = new QuietAnalyticsService();
    public static ICrashReportService CrashReports { get; set; } = new QuietCrashReportService();
    public static ISocialNetworkService SocialNetwork { get; set; } = new QuietSocialNetworkService();
    public static IOnlineServices Online { get; set; } = new QuietOnlineServices();

    /// <summary>False if the player has declined statistics. No service receives events then.</summary>
    public static bool IsStatisticsAllowed { get; set; } = true;

    /// <summary>Whether an event may be sent. If so, also passes it to <see cref="EventRecorder"/>.</summary>
    internal static bool TryRecordEvent(string service, string eventName, object values = null)
    {
        if (IsStatisticsAllowed)
            EventRecorder.Write(service, eventName, values);
        return IsStatisticsAllowed;
    }
}
