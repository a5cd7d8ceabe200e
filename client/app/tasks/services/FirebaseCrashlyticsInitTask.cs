namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;

/// <summary>Starts the service for crash reports if its libraries are available.</summary>
public sealed class FirebaseCrashlyticsInitTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        try
        {
            OutsideServices.CrashReports.CheckDependencies(OnDependenciesChecked);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.INIT, "Crash reporting could not start: " + e.Message);
        }
        TaskComplete(); // The start does not wait for the check.
    }

    static void OnDependenciesChecked(string problem)
    {
        if (problem == null)
            OutsideServices.CrashReports.Start();
        else
            VantorLog.LogError(LogCategory.INIT, "Crash reporting is not available: " + problem);
    }
}
