namespace Korvo.Logging;

/// <summary>Sends events to the service that also collects crash reports.</summary>
public static class FirebaseController
{
    /// <param name="parameters">Names and values, which alternate. A last name without a value is ignored.</param>
    public static void SendCustom(string parameterName, params string[] parameters) =>
        Send(parameterName, LogExtension.ReadParameters(parameters));

    /// <summary>Adds the id of the log session to crash reports, so that developers can find the log.</summary>
    public static void SetSession(string session)
    {
        try
        {
            if (OutsideServices.IsStatisticsAllowed && OutsideServices.CrashReports.IsCollecting)
                OutsideServices.CrashReports.SetCustomKey("SID", session);
        }
        catch (Exception)
        {
            // The reports then only lack the id.
        }
    }

    internal static void Send(string eventName, IReadOnlyDictionary<string, object> parameters)
    {
        if (!OutsideServices.RecordEventIfAllowed("crash reports", eventName, parameters))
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
