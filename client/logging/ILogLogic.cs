namespace Korvo.Logging;

/// <summary>A destination for log records. It receives all records, and selects those that it needs.</summary>
public interface ILogLogic : IDisposable
{
    [Unused]
    bool IsMute { get; }
    void Log(LogCategory category, string message, LogParameters logParameters);
    void Log(LogCategory category, LogParameters logParameters, string[] data);
    void ChangeMute(bool mute);
}
