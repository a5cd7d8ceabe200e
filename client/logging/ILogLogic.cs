namespace Korvo.Logging;

/// <summary>A place that log records go to. Each sink decides for itself which records concern it.</summary>
public interface ILogLogic : IDisposable
{
    [Unused]
    bool IsMute { get; }
    void Log(LogCategory category, string message, LogParameters logParameters);
    void Log(LogCategory category, LogParameters logParameters, string[] data);
    void ChangeMute(bool mute);
}
