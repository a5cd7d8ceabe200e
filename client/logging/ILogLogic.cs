namespace Korvo.Logging;

/// <summary>A destination for log records. Each one decides itself which records it needs.</summary>
public interface ILogLogic : IDisposable
{
    [Unused]
    bool IsMute { get; }
    void Log(LogCategory category, string message, LogParameters logParameters);
    void Log(LogCategory category, LogParameters logParameters, string[] data);
    void ChangeMute(bool mute);
}
