namespace Korvo.Logging;

using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>
/// The program's own output, for what must be seen when no sink is there to show it. Failures that the engine catches
/// appear here too. The tags &lt;color&gt; and &lt;b&gt; become colours on a terminal.
/// </summary>
public static partial class EngineConsole
{
    /// <summary>Off where a file keeps these lines: there are hundreds in an hour.</summary>
    public static bool IsOnTerminal { get; set; } = true;

    /// <summary>Hears each line with its stack trace (empty for plain messages) and its type.</summary>
    public static event Action<string, string, LogType> Logged;

    public static void Write(string message) => Show(message, "", LogType.GENERAL);

    public static void WriteWarning(string message) => Show(message, "", LogType.IMPORTANT);

    public static void WriteError(string message) => Show(message, "", LogType.ERROR);

    /// <summary>Takes over the engine's failures; a second call changes nothing.</summary>
    public static void ListenToEngine()
    {
        Faults.Reported -= ShowFault;
        Faults.Reported += ShowFault;
    }

    static void ShowFault(Exception error, string during) =>
        Show(
            $"{(during == null ? "" : during + ": ")}{error.GetType().Name}: {error.Message}",
            error.StackTrace ?? "",
            LogType.ERROR
        );

    static void Show(string message, string stackTrace, LogType type)
    {
        message = Secrets.Hide(message);
        if (IsOnTerminal)
            Print(message, stackTrace, type == LogType.ERROR ? Console.Error : Console.Out);
        Logged?.Invoke(message, stackTrace, type);
    }

    static void Print(string message, string stackTrace, TextWriter output)
    {
        output.WriteLine(Tags().Replace(message, Console.IsOutputRedirected ? _ => "" : Colour));
        if (stackTrace != "")
            output.WriteLine(stackTrace);
    }

    static string Colour(Match tag) =>
        tag.Value switch
        {
            "<b>" => "\e[1m",
            "</b>" => "\e[22m",
            "</color>" => "\e[39m",
            _ => $"\e[38;2;{Part(tag, 1)};{Part(tag, 2)};{Part(tag, 3)}m",
        };

    static int Part(Match colour, int group) => Convert.ToInt32(colour.Groups[group].Value, 16);

    [GeneratedRegex("</?b>|</color>|<color=#([0-9A-F]{2})([0-9A-F]{2})([0-9A-F]{2})>")]
    private static partial Regex Tags();
}
