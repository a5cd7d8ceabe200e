namespace Korvo.Logging;

/// <summary>
/// The destinations, type and names of a log record. The static methods always return the same object, to avoid
/// garbage. Do not store it, because the next call resets it. Only for the main thread, like <see cref="VantorLog"/>.
/// </summary>
public sealed class LogParameters
{
    static readonly LogParameters Shared = new();

    public bool IsSendEngineLog = true;
    public bool IsSendQuibrelLog = true;
    public bool IsSendAppsFlyer;
    public bool IsSendDev2Dev;

    /// <summary>The object that the record is about; may be null.</summary>
    public object EngineContext;
    public string LogCommand = "";
    public LogType LogType = LogType.GENERAL;
    public string LogTag = "";

    /// <summary>Resets the shared object and returns it. It is only valid until the next call.</summary>
    public static LogParameters GetCleanParameters()
    {
        Shared.IsSendEngineLog = true;
        Shared.IsSendQuibrelLog = true;
        Shared.IsSendAppsFlyer = false;
        Shared.IsSendDev2Dev = false;
        Shared.EngineContext = null;
        Shared.LogCommand = "";
        Shared.LogType = LogType.GENERAL;
        Shared.LogTag = "";
        return Shared;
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
