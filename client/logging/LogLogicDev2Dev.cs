namespace Korvo.Logging;

/// <summary>Forwards flagged records to the analytics service, as custom events named by their command.</summary>
public sealed class LogLogicDev2Dev : LogLogicBase
{
    /// <summary>Takes an event and its parameters in order (none for an event without any). Quiet until the service sets it.</summary>
    public static Action<string, KeyValuePair<string, string>[]> SendEvent { get; set; } = (_, _) => { };

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendDev2Dev) return;
        if (string.IsNullOrEmpty(logParameters.LogCommand)) EngineConsole.WriteError("There is need log command in Dev2Dev message! " + message);
        else SendEvent(logParameters.LogCommand, []);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendDev2Dev) return;
        string command = logParameters.LogCommand;
        if (string.IsNullOrEmpty(command)) EngineConsole.WriteError("There is need log command in Dev2Dev message!");
        else if (TryPair(command, data, out var pairs))
        {
            SendEvent(command, pairs);
            VantorLog.Log(LogCategory.SYSTEM, "Send log " + command + " to Dev2Dev");
        }
    }
}
