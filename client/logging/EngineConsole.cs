namespace Korvo.Logging;

using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>
/// Writes to the program's standard output, and errors to its error output. It also works before any log destination
/// exists, and shows exceptions that the engine has caught. On a terminal, the tags &lt;color&gt; and &lt;b&gt; set the
/// colour and the weight of the text.
/// </summary>
/// <remarks>
/// Normally, use <see cref="VantorLog"/>, which also writes to this console. This class is for output before the log
/// exists, and for developers' tools.
/// </remarks>
public static partial class EngineConsole
{
    /// <summary>
    /// Whether to print the lines. Set to false if they are written to a file, because there are hundreds per hour.
    /// </summary>
    public static bool IsPrinting { get; set; } = true;

    /// <summary>
    /// Raised for each line, with its stack trace and its type. The stack trace is empty for ordinary messages.
    /// </summary>
    public static event Action<string, string, LogType> Logged;

    public static void Write(string message) => Show(message, "", LogType.GENERAL);

    public static void WriteWarning(string message) => Show(message, "", LogType.IMPORTANT);

    public static void WriteError(string message) => Show(message, "", LogType.ERROR);

    /// <summary>Starts to show the exceptions that the engine reports. Further calls have no effect.</summary>
    public static void ListenToEngine()
    {
        Faults.Reported -= ShowFault;
        Faults.Reported += ShowFault;
    }

    static void ShowFault(Exception error, string context) =>
        Show(
            $"{(context == null ? "" : context + ": ")}{error.GetType().Name}: {error.Message}",
            error.StackTrace ?? "",
            LogType.ERROR
        );

    static void Show(string message, string stackTrace, LogType type)
    {
        // A stack trace contains no secrets, only the names of methods and files.
        message = Secrets.Hide(message);
        if (IsPrinting)
            Print(message, stackTrace, isError: type == LogType.ERROR);
        Logged?.Invoke(message, stackTrace, type);
    }

    static void Print(string message, string stackTrace, bool isError)
    {
        var output = isError ? Console.Error : Console.Out;
        bool isTerminal = isError ? !Console.IsErrorRedirected : !Console.IsOutputRedirected;
        output.WriteLine(TagRegex().Replace(message, isTerminal ? GetEscapeCode : _ => ""));
        if (stackTrace != "")
            output.WriteLine(stackTrace);
    }

    static string GetEscapeCode(Match tag) =>
        tag.Value switch
        {
            "<b>" => "\e[1m",
            "</b>" => "\e[22m",
            "</color>" => "\e[39m",
            _ => $"\e[38;2;{Part(tag, 1)};{Part(tag, 2)};{Part(tag, 3)}m",
        };

    static int Part(Match colour, int group) => Convert.ToInt32(colour.Groups[group].Value, 16);

    [GeneratedRegex("</?b>|</color>|<color=#([0-9A-F]{2})([0-9A-F]{2})([0-9A-F]{2})>")]
    private static partial Regex TagRegex();
}
