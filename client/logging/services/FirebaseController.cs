namespace Korvo.Logging;

/// <summary>Sends named events to the service that also collects crashes.</summary>
public static class FirebaseController
{
    /// <summary>The parameters are names and values by turns; a last name without a value is ignored.</summary>
    public static void SendCustom(string parameterName, params string[] parameters) =>
        Send(parameterName, LogExtension.ReadParameters(parameters));

    /// <summary>Lets a developer find the log that belongs to a crash.</summary>
    public static void SetSession(string session)
    {
        try
        {
            if (OutsideServices.IsStatisticsAllowed && OutsideServices.CrashReports.IsCollecting)
                OutsideServices.CrashReports.SetCustomKey("SID", session);
        }
        catch (Exception) { }
    }

    internal static void Send(string eventName, IReadOnlyDictionary<string, object> parameters)
    {
        if (!OutsideServices.Allow("crash reports", eventName, parameters))
            return;
        try
        {
            OutsideServices.CrashReports.SendEvent(eventName, parameters);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.HARDWARE, "Firebase has a problem: " + e.Message);
        }
    }
}
