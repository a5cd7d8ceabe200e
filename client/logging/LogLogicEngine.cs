/*
 * Builds one tagged line from a record's category, tag, command and message, then hands it to the
 * console method that fits its type. Data records are first joined into one text.
 */
namespace Korvo.Logging;

/// <summary>Prints records to the engine's console, with a colour for each category and red for errors.</summary>
public sealed class LogLogicEngine : LogLogicBase
{
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendEngineLog)
            return;
        ShowLog(GetMessage(category, message, logParameters), logParameters.LogType);
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        if (IsMute || !logParameters.IsSendEngineLog)
            return;
        ShowLog(GetMessage(category, Join(data), logParameters), logParameters.LogType);
    }

    /// <summary>
    /// An ERROR in UI with the tag "Shop", the command "Buy" and the message "failed" gives
    /// [&lt;color=#FF0000&gt;UI&lt;/color&gt;][Shop]&lt;b&gt; Buy:&lt;/b&gt; failed.
    /// </summary>
    static string GetMessage(LogCategory category, string message, LogParameters logParameters)
    {
        string colour = LogConst.TypeColor[logParameters.LogType];
        // The default colour means that the type has none of its own, so a GENERAL record in UI
        // gets 52CC29.
        if (colour == LogConst.DEFAULT_TYPE_COLOR)
            colour = LogConst.CategoryColor[category];
        string tag = string.IsNullOrEmpty(logParameters.LogTag) ? "" : $"[{logParameters.LogTag}]";
        string command = string.IsNullOrEmpty(logParameters.LogCommand) ? "" : $" {logParameters.LogCommand}:";
        // The console understands these tags, and hides secrets.
        return $"[<color=#{colour}>{category}</color>]{tag}<b>{command}</b> {message}";
    }

    static void ShowLog(string line, LogType type)
    {
        // The type must be kept here: the console sends errors to the error output, and QuibrelLog
        // forwards only lines of type ERROR. DEBUG is written like GENERAL.
        if (type == LogType.ERROR)
            EngineConsole.WriteError(line);
        else if (type == LogType.IMPORTANT)
            EngineConsole.WriteWarning(line);
        else
            EngineConsole.Write(line);
    }
}
