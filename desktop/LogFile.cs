namespace Korvo.Desktop;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Writes the game's log to a file next to the player's data. Each start begins a new file.</summary>
sealed class LogFile : LogLogicBase
{
    readonly TextLog _file;

    public LogFile(string path)
    {
        _file = new(path);
        EngineConsole.IsPrinting = false; // The messages are written to this file instead.
        EngineConsole.ListenToEngine();
        EngineConsole.Logged += (message, stackTrace, type) => WriteLine($"CONSOLE {type} {message}\n{stackTrace}");
    }

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters) =>
        WriteLine($"{category} {logParameters.LogType} {logParameters.LogCommand} {message}");

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data) =>
        InternalLogImpl(category, string.Join("; ", data), logParameters);

    void WriteLine(string line) =>
        _file.WriteLine($"{Clock.WallClock.GetLocalNow():HH:mm:ss.fff} {Secrets.Hide(line).TrimEnd()}");
}
