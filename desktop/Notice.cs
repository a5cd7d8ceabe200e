namespace Korvo.Desktop;

using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;

/// <summary>
/// Tells whoever started the program what he has to know while there is no window: on the terminal or, where he started
/// it from the desktop, in a box.
/// </summary>
static class Notice
{
    const int OfTheParent = -1;
    const uint ErrorSign = 0x10;
    const uint InformationSign = 0x40;

    public static void Show(string text, bool isError = true)
    {
        // Windows gives a program with a window no terminal, not even the one that it was started from.
        bool isSeen = !OperatingSystem.IsWindows() || AttachConsole(OfTheParent);
        if (!isSeen)
            _ = MessageBoxW(0, text, Title, isError ? ErrorSign : InformationSign);
        try
        {
            (isError ? Console.Error : Console.Out).WriteLine(text);
        }
        catch (FileNotFoundException) when (!isSeen) { } // it told of just this library, in the box
        if (isError && OperatingSystem.IsLinux() && !IsRead)
            ShowBox(text);
    }

    /// <summary>The errors go to a terminal, or to a program that asked for them; not into a log of the desktop.</summary>
    static bool IsRead =>
        !Console.IsErrorRedirected
        || new FileInfo("/proc/self/fd/2").LinkTarget?.StartsWith("pipe:", StringComparison.Ordinal) == true;

    /// <summary>Every desktop has one of these programs, but no two have the same.</summary>
    static void ShowBox(string text)
    {
        string[][] programs =
        [
            ["zenity", "--error", "--no-markup", "--title", Title, "--text", text],
            ["kdialog", "--title", Title, "--error", text],
            ["xmessage", "-center", text],
        ];
        foreach (string[] program in programs)
            try
            {
                using var box = Process.Start(program[0], program[1..]);
                box.WaitForExit();
                return;
            }
            catch (Win32Exception) { } // it is not there
    }

    static string Title => Assembly.GetEntryAssembly().GetCustomAttribute<AssemblyProductAttribute>().Product;

    [DllImport("kernel32")]
    static extern bool AttachConsole(int process);

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string caption, uint type);
}
