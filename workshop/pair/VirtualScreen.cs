namespace Korvo.Workshop;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>An invisible X server. It ends with this object, or with the process, even after a crash.</summary>
public sealed class VirtualScreen : IDisposable
{
    readonly Process _server;

    /// <param name="hasOpenGL">If false, the game cannot open its window there, and shows an error.</param>
    public VirtualScreen(int width, int height, bool hasOpenGL = true)
    {
        string options = hasOpenGL ? "" : "-extension GLX";
        string startServer = $"Xvfb -displayfd 1 -noreset -screen 0 {width}x{height}x24 {options} 2>/dev/null &";
        // The shell waits until its input closes, at the latest with this process, and then ends the server.
        const string endServerWithInput = "read end; kill $!";
        // It also closes its own output. So if the server cannot start, ReadLine returns null instead of waiting.
        string command = $"{startServer} exec >&-; {endServerWithInput}";
        _server = Process.Start(
            new ProcessStartInfo("sh", ["-c", command]) { RedirectStandardInput = true, RedirectStandardOutput = true }
        );

        string number =
            _server.StandardOutput.ReadLine()
            ?? throw new PlayException("There is no display, and Xvfb could not be started. Please install Xvfb.");
        Display = $":{number}";
    }

    public string Display { get; }

    /// <summary>
    /// Creates a screen for this process and its child processes. Null if there already is one, and on other systems
    /// than Linux.
    /// </summary>
    public static VirtualScreen CreateIfNeeded()
    {
        if (!OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            return null;
        var screen = new VirtualScreen(2560, 1440);
        Environment.SetEnvironmentVariable("DISPLAY", screen.Display);
        setenv("DISPLAY", screen.Display, 1); // Native libraries do not see the runtime's variables.
        return screen;
    }

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    public void Dispose()
    {
        _server.StandardInput.Close();
        _server.Dispose();
    }
}
