namespace Korvo.Desktop;

using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;

/// <summary>Shows messages while there is no window: in the terminal or, without a terminal, in a dialog box.</summary>
static class StartupMessage
{
    const int ParentProcess = -1;
    const uint ErrorIcon = 0x10;
    const uint InformationIcon = 0x40;

    public static void Show(string text, bool isError = true)
    {
        // On Windows, a program with a window has no terminal until it attaches to the one from which it was started.
        bool needsBoxOnWindows = OperatingSystem.IsWindows() && !AttachConsole(ParentProcess);
        if (needsBoxOnWindows)
            _ = MessageBoxW(0, text, Title, isError ? ErrorIcon : InformationIcon);

        try
        {
            (isError ? Console.Error : Console.Out).WriteLine(text);
        }
        catch (FileNotFoundException) when (needsBoxOnWindows) { } // The console's library is missing, as the box says.

        bool needsBoxOnLinux = OperatingSystem.IsLinux() && isError && !IsErrorOutputRead;
        if (needsBoxOnLinux)
            ShowDialogBox(text);
    }

    /// <summary>True if the error output goes to a terminal or a pipe, and not only to the desktop's log.</summary>
    static bool IsErrorOutputRead =>
        !Console.IsErrorRedirected
        || new FileInfo("/proc/self/fd/2").LinkTarget?.StartsWith("pipe:", StringComparison.Ordinal) == true;

    /// <summary>Shows a dialog box with the first installed program. Each desktop has a different one.</summary>
    static void ShowDialogBox(string text)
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
            catch (Win32Exception) { } // not installed
    }

    static string Title => Assembly.GetEntryAssembly().GetCustomAttribute<AssemblyProductAttribute>().Product;

    [DllImport("kernel32")]
    static extern bool AttachConsole(int process);

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string caption, uint type);
}
