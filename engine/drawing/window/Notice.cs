namespace Korvo.Engine;

using System.Reflection;
using System.Runtime.InteropServices;

/// <summary>
/// Tells whoever started the program what he has to know while there is no window: on the terminal or, on Windows, where
/// hardly anybody starts a game from one, in a box.
/// </summary>
public static class Notice
{
    const int OfTheParent = -1;
    const uint ErrorSign = 0x10;
    const uint InformationSign = 0x40;

    public static void Show(string text, bool isError = true)
    {
        // Windows gives a program with a window no terminal, not even the one that it was started from.
        bool isSeen = !OperatingSystem.IsWindows() || AttachConsole(OfTheParent);
        (isError ? Console.Error : Console.Out).WriteLine(text);
        if (!isSeen)
            _ = MessageBoxW(0, text, Title, isError ? ErrorSign : InformationSign);
    }

    static string Title => Assembly.GetEntryAssembly().GetCustomAttribute<AssemblyProductAttribute>().Product;

    [DllImport("kernel32")]
    static extern bool AttachConsole(int process);

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string caption, uint type);
}
