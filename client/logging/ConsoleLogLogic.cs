namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>
/// Passes all log records to the testers' console. Testers enable and disable this there, so muting has no effect.
/// </summary>
public sealed class ConsoleLogLogic : LogLogicBase
{
    public const string LOG_TO_CONSOLE = "print_logs_to_console";

    static bool _isPrefsInited;
    static bool _isLogToConsoleEnabled;

    public static event Action<string> OnLogReceived;

    /// <summary>Enables or disables the output, and stores this for later starts.</summary>
    public static void ChangeLogMode()
    {
        _isLogToConsoleEnabled = !IsEnabled();
        Prefs.Set(LOG_TO_CONSOLE, _isLogToConsoleEnabled ? 1 : 0);
    }

    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsEnabled())
            OnLogReceived?.Invoke(Secrets.Hide($"[{category}] {message}"));
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        // Checked here, too, to join the texts only if they are needed.
        if (IsEnabled())
            InternalLogImpl(category, string.Concat(data.Select(text => text + "; ")), logParameters);
    }

    static bool IsEnabled()
    {
        if (!_isPrefsInited)
            LoadPrefs();
        return _isLogToConsoleEnabled;
    }

    static void LoadPrefs()
    {
        _isPrefsInited = true;
        _isLogToConsoleEnabled = Prefs.GetInt(LOG_TO_CONSOLE) == 1;
    }
}
