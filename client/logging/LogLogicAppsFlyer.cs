/*
 * Forwards a record as an event only if its parameters ask for it, which they do not by default,
 * and only if it has a command to serve as the event's name.
 */
namespace Korvo.Logging;

/// <summary>
/// Sends the marked log records to the attribution service. The command of the record is the name of the event.
/// </summary>
public sealed class LogLogicAppsFlyer : LogLogicBase
{
    /// <summary>
    /// The event carries no values; the message itself appears only in the error for a missing
    /// command.
    /// </summary>
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer)
            return;
        if (string.IsNullOrEmpty(logParameters.LogCommand))
            EngineConsole.WriteError("There is need log command in AppsFlyer message! " + message);
        else
            AppsFlyerController.SendEvent(logParameters.LogCommand, values: null);
    }

    /// <summary>
    /// The data alternates keys and values: "level", "5" becomes level = 5. CheckPairs must come
    /// first, because an odd count would leave the last chunk without pair[1]. A repeated key makes
    /// ToDictionary throw.
    /// </summary>
    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer)
            return;
        if (string.IsNullOrEmpty(logParameters.LogCommand))
            EngineConsole.WriteError("There is need log command in AppsFlyer message!");
        else if (CheckPairs(logParameters.LogCommand, data))
            AppsFlyerController.SendEvent(
                logParameters.LogCommand,
                data.Chunk(2).ToDictionary(pair => pair[0], pair => pair[1])
            );
    }
}
