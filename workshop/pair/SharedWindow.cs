namespace Korvo.Workshop;

using System.Runtime.InteropServices;
using Korvo.Engine;
using Raylib_cs;

/// <summary>
/// One window for all games that a process runs one after the other. Opening a new one would take longer than a short
/// session.
/// </summary>
public static class SharedWindow
{
    static Window _window;
    static string _graphicsCardName;
    static nint _display;
    static nint _drawable;
    static nint _context;

    /// <summary>Opens the window, or attaches it again after <see cref="Release"/>.</summary>
    public static Window Acquire(int width, int height)
    {
        if (_window == null)
        {
            _window = new("Korvo", width, height);
            _graphicsCardName = Device.GraphicsCardName;
            _display = OperatingSystem.IsWindows() ? 0 : glXGetCurrentDisplay();
            _drawable = OperatingSystem.IsWindows() ? wglGetCurrentDC() : glXGetCurrentDrawable();
            _context = OperatingSystem.IsWindows() ? wglGetCurrentContext() : glXGetCurrentContext();
        }
        else
        {
            MakeCurrent(_drawable, _context);
            Resize(width, height);
            Device.GraphicsCardName = _graphicsCardName;
        }
        Device.ReportSize(width, height);
        return _window;
    }

    /// <summary>
    /// Waits until the window has its new size, because the next screenshot needs it. Gives up after a second.
    /// </summary>
    public static void Resize(int width, int height)
    {
        Raylib.SetWindowSize(width, height);
        bool HasSize() => Raylib.GetRenderWidth() == width && Raylib.GetRenderHeight() == height;
        for (int milliseconds = 0; milliseconds < 1000 && !HasSize(); milliseconds++)
        {
            Thread.Sleep(1);
            Raylib.PollInputEvents();
        }
        Raylib.SwapScreenBuffer(); // This also resizes OpenGL's buffers.
    }

    /// <summary>Detaches OpenGL from this thread, because the next game may use another one.</summary>
    public static void Release()
    {
        _window.World = null;
        Device.GraphicsCardName = "";
        MakeCurrent(0, 0);
    }

    /// <summary>Must be called before another window is opened, because a process can have only one.</summary>
    public static void Close()
    {
        if (_window == null)
            return;
        MakeCurrent(_drawable, _context);
        _window.Dispose();
        _window = null;
    }

    static void MakeCurrent(nint drawable, nint context) =>
        _ = OperatingSystem.IsWindows()
            ? wglMakeCurrent(drawable, context)
            : glXMakeCurrent(_display, drawable, context);

    [DllImport("opengl32")]
    static extern nint wglGetCurrentDC();

    [DllImport("opengl32")]
    static extern nint wglGetCurrentContext();

    [DllImport("opengl32")]
    static extern int wglMakeCurrent(nint drawable, nint context);

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDrawable();

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentContext();

    [DllImport("libGL.so.1")]
    static extern int glXMakeCurrent(nint display, nint drawable, nint context);
}
