namespace Korvo.Logging;

/// <summary>The base of all log destinations. Each one must check <see cref="IsMute"/> itself.</summary>
public abstract class LogLogicBase : ILogLogic
{
    public virtual bool IsMute { get; protected set; }

    void ILogLogic.Log(LogCategory category, string message, LogParameters logParameters) =>
        InternalLogImpl(category, message, logParameters);

    void ILogLogic.Log(LogCategory category, LogParameters logParameters, string[] data) =>
        InternalLogImpl(category, logParameters, data);

    public void ChangeMute(bool mute) => IsMute = mute;

    protected abstract void InternalLogImpl(LogCategory category, string message, LogParameters logParameters);
    protected abstract void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data);

    public virtual void Dispose() { }

    protected static string Join(string[] data) => string.Concat(data.Select(text => text + ";"));

    /// <summary>
    /// Whether a list in which keys and values alternate is complete. If the last value is missing, prints an error.
    /// </summary>
    protected static bool CheckPairs(string command, string[] data)
    {
        bool isComplete = data.Length % 2 == 0;
        if (!isComplete)
            EngineConsole.WriteError("Incorrect datas in message " + command);
        return isComplete;
    }
}
