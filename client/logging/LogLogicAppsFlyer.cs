namespace Korvo.Logging;

/// <summary>Forwards flagged records to the attribution service, as events named by their command.</summary>
public sealed class LogLogicAppsFlyer : LogLogicBase
{
    /// <summary>Takes an event and its values (null for an event without any). Quiet until the service sets it.</summary>
    public static Action<string, Dictionary<string, string>> SendEvent { get; set; } = (_, _) => { };

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer) return;
        if (string.IsNullOrEmpty(logParameters.LogCommand)) EngineConsole.WriteError("There is need log command in AppsFlyer message! " + message);
        else SendEvent(logParameters.LogCommand, null);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer) return;
        if (string.IsNullOrEmpty(logParameters.LogCommand)) EngineConsole.WriteError("There is need log command in AppsFlyer message!");
        else if (TryPair(logParameters.LogCommand, data, out var pairs)) SendEvent(logParameters.LogCommand, new(pairs));
    }
}
