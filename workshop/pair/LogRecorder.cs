namespace Korvo.Workshop;

using Korvo.Logging;

/// <summary>
/// Stores each log record as a text: "CATEGORY TYPE command|message". For data, the message is a list of texts that
/// each end with ";".
/// </summary>
public sealed class LogRecorder : LogLogicBase
{
    public readonly List<string> Records = [];

    /// <summary>Starts to record, and removes all other log sinks.</summary>
    public static LogRecorder StartRecording()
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
