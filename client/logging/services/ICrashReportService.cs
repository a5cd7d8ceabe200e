namespace Korvo.Logging;

/// <summary>Collects crashes, and named events beside them.</summary>
public interface ICrashReportService
{
    /// <summary>The parameters, in order, are texts and numbers.</summary>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Stands in where nobody collects crashes.</summary>
public sealed class QuietCrashReportService : ICrashReportService
{
    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }
}
