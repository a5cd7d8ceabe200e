/*
 * Records the opening of a site twice, because the log and the attribution service know it by
 * different names.
 */
namespace Korvo.Logging;

// Events of leaving the game for a web page.
public static partial class LogExtension
{
    public static void SendSiteOpen(this PrecreatedLogs precreatedLogs)
    {
        VantorLog.Log(LogCategory.SYSTEM, "", LogParameters.AddLogCommandStatic("SiteOpen"));
        // Switching off the log collector here keeps it from counting the same opening again under
        // the second name.
        var attribution = LogParameters.AddLogCommandStatic("site_open").ChangeSendQuibrelLog(false);
        attribution.IsSendAppsFlyer = true;
        VantorLog.Log(LogCategory.SYSTEM, "", attribution);
    }
}
