namespace Korvo.Logging;

/// <summary>The destinations, type and names of a log record.</summary>
/// <remarks>
/// The static methods reset and return a single shared object, so that logging needs no memory. It is only valid until
/// the next record, and only on the main thread, like <see cref="VantorLog"/>. In the names of the methods, "Add" and
/// "Change" both mean that a value is set.
/// </remarks>
public sealed class LogParameters
{
    static readonly LogParameters Shared = new();

    public bool IsSendEngineLog;
    public bool IsSendQuibrelLog;
    public bool IsSendAppsFlyer;
    public bool IsSendDev2Dev;

    /// <summary>The object that the record is about; may be null.</summary>
    public object EngineContext;
    public string LogCommand;
    public LogType LogType;
    public string LogTag;

    public LogParameters() => Reset();

    public static LogParameters GetCleanParameters()
    {
        Shared.Reset();
        return Shared;
    }

    void Reset()
    {
        IsSendEngineLog = true;
        IsSendQuibrelLog = true;
        IsSendAppsFlyer = false;
        IsSendDev2Dev = false;
        EngineContext = null;
        LogCommand = "";
        LogType = LogType.GENERAL;
        LogTag = "";
    }

    public LogParameters ChangeSendEngineLog(bool isSend)
    {
        IsSendEngineLog = isSend;
        return this;
    }

    public LogParameters ChangeSendQuibrelLog(bool isSend)
    {
        IsSendQuibrelLog = isSend;
        return this;
    }

    public LogParameters ChangeSendAppsFlyer(bool isSend)
    {
        IsSendAppsFlyer = isSend;
        return this;
    }

    [Unused]
    public LogParameters ChangeSendDev2Dev(bool isSend)
    {
        IsSendDev2Dev = isSend;
        return this;
    }

    [Unused]
    public LogParameters AddEngineContext(object engineContext)
    {
        EngineContext = engineContext;
        return this;
    }

    public LogParameters AddLogCommand(string command)
    {
        LogCommand = command;
        return this;
    }

    public LogParameters AddLogType(LogType logType)
    {
        LogType = logType;
        return this;
    }

    public LogParameters AddLogTag(string logTag)
    {
        LogTag = logTag;
        return this;
    }

    [Unused]
    public static LogParameters ChangeSendEngineLogStatic(bool isSend) =>
        GetCleanParameters().ChangeSendEngineLog(isSend);

    [Unused]
    public static LogParameters ChangeSendQuibrelLogStatic(bool isSend) =>
        GetCleanParameters().ChangeSendQuibrelLog(isSend);

    [Unused]
    public static LogParameters ChangeSendAppsFlyerStatic(bool isSend) =>
        GetCleanParameters().ChangeSendAppsFlyer(isSend);

    [Unused]
    public static LogParameters ChangeSendDev2DevStatic(bool isSend) => GetCleanParameters().ChangeSendDev2Dev(isSend);

    [Unused]
    public static LogParameters AddEngineContextStatic(object engineContext) =>
        GetCleanParameters().AddEngineContext(engineContext);

    public static LogParameters AddLogCommandStatic(string command) => GetCleanParameters().AddLogCommand(command);

    [Unused]
    public static LogParameters AddLogTypeStatic(LogType logType) => GetCleanParameters().AddLogType(logType);

    public static LogParameters AddLogTagStatic(string logTag) => GetCleanParameters().AddLogTag(logTag);
}
