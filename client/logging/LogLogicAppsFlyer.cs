namespace Korvo.Logging;

/// <summary>Sends the records marked for it to the attribution service, as events named by their command.</summary>
public sealed class LogLogicAppsFlyer : LogLogicBase
{
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer)
            return;
        if (string.IsNullOrEmpty(logParameters.LogCommand))
            EngineConsole.WriteError("There is need log command in AppsFlyer message! " + message);
        else
            AppsFlyerController.SendEvent(logParameters.LogCommand, null);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendAppsFlyer)
            return;
        if (string.IsNullOrEmpty(logParameters.LogCommand))
            EngineConsole.WriteError("There is need log command in AppsFlyer message!");
        else if (TryReadPairs(logParameters.LogCommand, data, out var pairs))
            AppsFlyerController.SendEvent(logParameters.LogCommand, new Dictionary<string, string>(pairs));
    }
}
