namespace Korvo.Logging;

/// <summary>
/// The main entry point for logging. Passes each record to all destinations, in the order of their registration. The
/// destinations hide secrets. Use it only on the main thread, because the parameters of a record are a shared object.
/// </summary>
public static class VantorLog
{
    /// <summary>The categories that are logged. For developers. Also filters errors, like the two lists below.</summary>
    public static LogCategory DebugCategories = (LogCategory)LogConst.ALL_LOG_CATEGORIES;
    public static LogType DebugTypes = (LogType)LogConst.ALL_LOG_TYPES;
    public static readonly List<string> DisabledLogTags = [];

    /// <summary>The statistics, with one method for each event.</summary>
    public static readonly PrecreatedLogs PrecreatedLogs = new();

    static readonly List<ILogLogic> _logs = [];

    public static void AddLogLogic(ILogLogic logLogic) => _logs.Add(logLogic);

    /// <summary>Whether a destination of this class is registered. Ignores derived classes.</summary>
    public static bool IsHaveLogic(Type logicType) => GetLogic(logicType) != null;

    public static ILogLogic GetLogic(Type logicType) => _logs.Find(log => log.GetType() == logicType);

    public static void Log(LogCategory category, string message, LogParameters logParameters = null)
    {
        logParameters ??= LogParameters.GetCleanParameters();
        if (!IsEnabled(category, logParameters))
            return;
        foreach (var log in _logs)
            log.Log(category, message, logParameters);
    }

    public static void Log(LogCategory category, string logTag, string message, LogParameters logParameters = null) =>
        Log(category, message, WithTag(logTag, logParameters));

    /// <summary>Logs a record that consists of separate values, such as an event for analytics.</summary>
    public static void Log(LogCategory category, LogParameters logParameters, params string[] data)
    {
        logParameters ??= LogParameters.GetCleanParameters();
        if (!IsEnabled(category, logParameters))
            return;
        foreach (var log in _logs)
            log.Log(category, logParameters, data);
    }

    public static void LogError(LogCategory category, string message, LogParameters logParameters = null) =>
        Log(category, message, WithType(LogType.ERROR, logParameters));

    [Unused]
    public static void LogError(
        LogCategory category,
        string logTag,
        string message,
        LogParameters logParameters = null
    ) => Log(category, logTag, message, WithType(LogType.ERROR, logParameters));

    public static void LogError(LogCategory category, LogParameters logParameters, params string[] data) =>
        Log(category, WithType(LogType.ERROR, logParameters), data);

    public static void LogDebug(LogCategory category, string message, LogParameters logParameters = null) =>
        Log(category, message, WithType(LogType.DEBUG, logParameters));

    [Unused]
    public static void LogDebug(
        LogCategory category,
        string logTag,
        string message,
        LogParameters logParameters = null
    ) => Log(category, logTag, message, WithType(LogType.DEBUG, logParameters));

    [Unused]
    public static void LogDebug(LogCategory category, LogParameters logParameters, params string[] data) =>
        Log(category, WithType(LogType.DEBUG, logParameters), data);

    public static void LogImportant(LogCategory category, string message, LogParameters logParameters = null) =>
        Log(category, message, WithType(LogType.IMPORTANT, logParameters));

    [Unused]
    public static void LogImportant(
        LogCategory category,
        string logTag,
        string message,
        LogParameters logParameters = null
    ) => Log(category, logTag, message, WithType(LogType.IMPORTANT, logParameters));

    [Unused]
    public static void LogImportant(LogCategory category, LogParameters logParameters, params string[] data) =>
        Log(category, WithType(LogType.IMPORTANT, logParameters), data);

    /// <summary>Sets the type in the given parameters. Without any, resets and uses the shared ones.</summary>
    static LogParameters WithType(LogType type, LogParameters logParameters) =>
        (logParameters ?? LogParameters.GetCleanParameters()).AddLogType(type);

    static LogParameters WithTag(string logTag, LogParameters logParameters) =>
        (logParameters ?? LogParameters.GetCleanParameters()).AddLogTag(logTag);

    static bool IsEnabled(LogCategory category, LogParameters logParameters) =>
        (category & DebugCategories) == category
        && (logParameters.LogType & DebugTypes) == logParameters.LogType
        && (string.IsNullOrEmpty(logParameters.LogTag) || !DisabledLogTags.Contains(logParameters.LogTag));

    /// <summary>Removes all destinations and filters, so that tests do not affect each other.</summary>
    internal static void Reset()
    {
        foreach (var log in _logs)
            log.Dispose();
        _logs.Clear();
        DisabledLogTags.Clear();
        DebugCategories = (LogCategory)LogConst.ALL_LOG_CATEGORIES;
        DebugTypes = (LogType)LogConst.ALL_LOG_TYPES;
    }
}
