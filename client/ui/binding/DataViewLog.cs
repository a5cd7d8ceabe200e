namespace Korvo.UI;

using Korvo.Logging;

/// <summary>Logs binding errors. Views read their values again and again, so each error is logged only once.</summary>
static class DataViewLog
{
    static readonly HashSet<string> ReportedErrors = [];

    public static void Error(string message)
    {
        if (ReportedErrors.Add(message))
            VantorLog.LogError(LogCategory.DATA_VIEW, message);
    }

    public static void Clear() => ReportedErrors.Clear();
}
