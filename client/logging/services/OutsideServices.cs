namespace Korvo.Logging;

/// <summary>The external services that receive events. On the desktop, the implementations do nothing.</summary>
public static class OutsideServices
{
    public static IAttributionService Attribution { get; set; } = new QuietAttributionService();
    public static IAnalyticsService Analytics { get; set; } = new QuietAnalyticsService();
    public static ICrashReportService CrashReports { get; set; } = new QuietCrashReportService();
    public static ISocialNetworkService SocialNetwork { get; set; } = new QuietSocialNetworkService();
    public static IOnlineServices Online { get; set; } = new QuietOnlineServices();

    /// <summary>Whether the player allows statistics. If false, no service receives events.</summary>
    public static bool IsStatisticsAllowed { get; set; } = true;

    /// <summary>
    /// Returns whether an event may be sent. If it may, also passes it to <see cref="EventRecorder"/>.
    /// </summary>
    internal static bool RecordEventIfAllowed(string service, string eventName, object values = null)
    {
        if (IsStatisticsAllowed)
            EventRecorder.Write(service, eventName, values);
        return IsStatisticsAllowed;
    }
}
