namespace Korvo.Logging;

using System.Collections;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Writes all events for the external services to a file, for developers. This includes events that are not sent,
/// because their service is muted, not started or not available.
/// </summary>
public sealed class EventRecorder : LogLogicBase
{
    static StreamWriter _writer;

    /// <summary>The path of the file. Setting it starts to record, and overwrites the file. Null stops it.</summary>
    public static string File
    {
        get;
        set
        {
            _writer?.Dispose();
            _writer = null; // Stays null if the new file cannot be opened.
            if (value != null)
                _writer = new StreamWriter(value) { AutoFlush = true };
            field = value;
            if (value != null && !VantorLog.IsHaveLogic(typeof(EventRecorder)))
                VantorLog.AddLogLogic(new EventRecorder());
        }
    }

    internal static void Write(string service, string eventName, object values)
    {
        if (_writer == null)
            return;
        try
        {
            string text = values is null or ICollection { Count: 0 } ? "" : Json.Write(values);
            string line = $"{Clock.WallClock.GetLocalNow():HH:mm:ss.fff} {service}: {eventName} {text}";
            _writer.WriteLine(Secrets.Hide(line.TrimEnd()));
        }
        catch (IOException e)
        {
            _writer = null; // not disposed, because that would write to the file again
            EngineConsole.WriteError("Events can no longer be recorded: " + e.Message);
        }
    }

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        // RecordEventIfAllowed calls Write. The attribution service does not record its events itself, because its log
        // destination may be muted.
        if (logParameters.IsSendAppsFlyer)
            OutsideServices.RecordEventIfAllowed("attribution", logParameters.LogCommand);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (logParameters.IsSendAppsFlyer)
            OutsideServices.RecordEventIfAllowed(
                "attribution",
                logParameters.LogCommand,
                LogExtension.ReadParameters(data)
            );
    }
}
