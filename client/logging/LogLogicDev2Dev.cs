/*
 * Turns records that are explicitly marked for this service into custom events, and reports a
 * missing command or an incomplete list of pairs on the console instead of sending.
 */
namespace Korvo.Logging;

/// <summary>
/// Sends the marked log records to the analytics service. The command of the record is the name of the event.
/// </summary>
public sealed class LogLogicDev2Dev : LogLogicBase
{
    /// <summary>
    /// Sends an event with an empty parameter list, so the message is not part of it.
    /// </summary>
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendDev2Dev)
            return;
        if (string.IsNullOrEmpty(logParameters.LogCommand))
            EngineConsole.WriteError("There is need log command in Dev2Dev message! " + message);
        else
            Dev2DevController.SendCustomEvent(logParameters.LogCommand, new OrderedDictionary<string, object>());
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendDev2Dev)
            return;
        // Kept in a local, because shared parameters are only valid until the next record, and the
        // confirmation below is itself a record.
        string command = logParameters.LogCommand;
        if (string.IsNullOrEmpty(command))
        {
            EngineConsole.WriteError("There is need log command in Dev2Dev message!");
        }
        else if (CheckPairs(command, data))
        {
            Dev2DevController.SendCustomEvent(command, LogExtension.ReadParameters(data));
            // Only events with data are confirmed in the log.
            VantorLog.Log(LogCategory.SYSTEM, "Send log " + command + " to Dev2Dev");
        }
    }
}
