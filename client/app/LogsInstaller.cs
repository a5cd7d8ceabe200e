namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>
/// Adds the destinations of the log, and starts a session at the log collector. A restart does not remove the
/// destinations, so each is added only once.
/// </summary>
public sealed class LogsInstaller : IInstaller
{
    public void Install(Container container)
    {
        container.Bind<Dev2DevAnalyticsHelper>().WithInterfaces();
        container.RunAfterCreation(Start);
    }

    static void Start()
    {
        if (!VantorLog.IsHaveLogic(typeof(LogLogicEngine)))
        {
            var engineLog = new LogLogicEngine();
            engineLog.ChangeMute(true); // Developers can unmute it to see the log in the terminal.
            VantorLog.AddLogLogic(engineLog);
        }
        AddOnce<LogLogicQuibrelLog>();
        AddOnce<LogLogicAppsFlyer>();
        AddOnce<LogLogicDev2Dev>();
        AddOnce<ConsoleLogLogic>(); // The testers' console in the game.

        if (GetCurrentLogSettings() is { } settings)
            QuibrelLog.Init(settings.ProjectId, OtherParam: "", settings.Ip);
        else
            EngineConsole.WriteError("Couldn't to find config setting");
    }

    static void AddOnce<T>()
        where T : ILogLogic, new()
    {
        if (!VantorLog.IsHaveLogic(typeof(T)))
            VantorLog.AddLogLogic(new T());
    }

    static LogConfig.LogSettings GetCurrentLogSettings()
    {
        var config = ContentSystem.LoadBuiltIn<LogConfig>(ResourceConst.LOG_CONFIG_NAME);
        if (config == null)
            EngineConsole.WriteError("LogConfig not found");
        else if (string.IsNullOrEmpty(config.CurrentLog))
            EngineConsole.WriteError("Current log is empty");
        else
            return Array.Find(config.LogsSettings, settings => settings.Id == config.CurrentLog);
        return null;
    }
}
