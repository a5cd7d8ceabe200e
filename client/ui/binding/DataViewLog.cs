namespace Korvo.UI;

using Korvo.Logging;

/// <summary>
/// Reports mistakes of binding. Views ask for their values again and again, so each mistake is told only once.
/// </summary>
static class DataViewLog
{
    static readonly HashSet<string> Told = [];

    public static void Error(string message)
    {
        if (Told.Add(message))
            VantorLog.LogError(LogCategory.DATA_VIEW, message);
    }

    public static void Forget() => Told.Clear();
}
