namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>Collects crashes, and named events beside them.</summary>
public interface ICrashReportService
{
    bool IsCollecting { get; }

    /// <summary>
    /// Looks for all that it needs, and mends what it can. Calls back with null if nothing is missing, otherwise with
    /// what is.
    /// </summary>
    void CheckDependencies(Action<string> onEnd);
    void Start();

    /// <summary>Goes with every report from now on.</summary>
    void SetCustomKey(string key, string value);

    /// <summary>The parameters, in order, are texts and numbers.</summary>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Stands in where nobody collects crashes.</summary>
public sealed class QuietCrashReportService : ICrashReportService
{
    public bool IsCollecting => false;

    public void CheckDependencies(Action<string> onEnd) => Clock.Next(() => onEnd(null));

    public void Start() { }

    public void SetCustomKey(string key, string value) { }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }
}
