/*
 * Probes X11 and GLX on Linux before a window is opened; other systems get true without a check.
 */
namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>Asks the system for a screen with OpenGL. raylib does not: it would crash without one.</summary>
internal static class Screens
{
    [DllImport("libX11.so.6")] static extern nint XOpenDisplay(nint name);
    [DllImport("libX11.so.6")] static extern int XCloseDisplay(nint display);
    [DllImport("libGL.so.1")] static extern int glXQueryExtension(nint display, out int error, out int firstEvent);

    public static bool CanOpenWindow()
    {
        if (!OperatingSystem.IsLinux()) return true;
        try
        {
            // A null name selects the display in the DISPLAY variable.
            nint display = XOpenDisplay(0);
            if (display == 0) return false;
            bool hasOpenGl = glXQueryExtension(display, out _, out _) != 0;
            // The connection served only this query.
            _ = XCloseDisplay(display);
            return hasOpenGl;
        }
        catch (DllNotFoundException)
        {
            // Without libX11 or libGL, no window can be opened.
            return false;
        }
    }
}
