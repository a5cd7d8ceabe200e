namespace Korvo.Workshop;

using Korvo.Logging;

/// <summary>
/// A sink that keeps what it hears, one text a record: "CATEGORY TYPE command|message". Data texts end with ";" each.
/// </summary>
public sealed class LogRecorder : LogLogicBase
{
    public readonly List<string> Records = [];

    /// <summary>Forgets every other sink first.</summary>
    public static LogRecorder Start()
    {
        VantorLog.Reset();
        var recorder = new LogRecorder();
        VantorLog.AddLogLogic(recorder);
        return recorder;
    }

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters) =>
        Records.Add($"{category} {logParameters.LogType} {logParameters.LogCommand}|{message}");

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data) =>
        Records.Add(
            $"{category} {logParameters.LogType} {logParameters.LogCommand}|{string.Concat(data.Select(text => text + ";"))}"
        );
}
