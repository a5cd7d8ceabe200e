namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>A service that collects crash reports and events.</summary>
public interface ICrashReportService
{
    bool IsCollecting { get; }

    /// <summary>Checks the libraries that the service needs, and repairs them if possible.</summary>
    /// <param name="onEnd">Receives null, or a description of what is missing.</param>
    void CheckDependencies(Action<string> onEnd);
    void Start();

    /// <summary>Adds a value to all later reports.</summary>
    void SetCustomKey(string key, string value);

    /// <param name="parameters">Texts and numbers. Their order is kept.</param>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>The implementation for platforms without a service for crash reports.</summary>
public sealed class QuietCrashReportService : ICrashReportService
{
    public bool IsCollecting => false;

    public void CheckDependencies(Action<string> onEnd) => Clock.NextFrame(() => onEnd(null));

    public void Start() { }

    public void SetCustomKey(string key, string value) { }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }
}
