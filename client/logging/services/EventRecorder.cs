namespace Korvo.Logging;

using System.Collections;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Shows a developer what the outside services are told: a line for each event, with the service, the name and the
/// values. Events appear here also where a service is muted, not started or, as on the desktop, not there at all.
/// </summary>
public sealed class EventRecorder : LogLogicBase
{
    static StreamWriter _writer;

    /// <summary>The file to write, anew from here on; null, as a rule, for none.</summary>
    public static string File
    {
        get;
        set
        {
            _writer?.Dispose();
            _writer = value == null ? null : new StreamWriter(value) { AutoFlush = true };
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
            _writer.WriteLine(
                Secrets.Hide($"{Clock.Source.GetLocalNow():HH:mm:ss.fff} {service}: {eventName} {text}".TrimEnd())
            );
        }
        catch (IOException e)
        {
            _writer = null;
            EngineConsole.WriteError("Events are no longer recorded: " + e.Message);
        }
    }

    // The attribution service gets its events by way of the log, from a sink that may be muted.
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (logParameters.IsSendAppsFlyer)
            OutsideServices.Allow("attribution", logParameters.LogCommand);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (logParameters.IsSendAppsFlyer)
            OutsideServices.Allow("attribution", logParameters.LogCommand, LogExtension.ReadParameters(data));
    }
}
