namespace Korvo.Logging;

/// <summary>What the sinks share: the mute switch, which each of them reads itself.</summary>
public abstract class LogLogicBase : ILogLogic
{
    public virtual bool IsMute { get; protected set; }

    void ILogLogic.Log(LogCategory category, string message, LogParameters logParameters) => InternalLogImpl(category, message, logParameters);
    void ILogLogic.Log(LogCategory category, LogParameters logParameters, string[] data) => InternalLogImpl(category, logParameters, data);
    public void ChangeMute(bool mute) => IsMute = mute;

    protected abstract void InternalLogImpl(LogCategory category, string message, LogParameters logParameters);
    protected abstract void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data);

    public virtual void Dispose() { }
}
