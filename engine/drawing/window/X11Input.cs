namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>
/// Holds back what the X server tells of keyboard and pointer, and lets raylib see one thing at a time. raylib collects
/// everything between two looks: it no longer knows whether Enter came before a letter, and loses the taps that are
/// over by then. Slow frames need better.
/// </summary>
internal static unsafe class X11Input
{
    const int KeyPress = 2;
    const int MotionNotify = 6;
    const int FocusOut = 10; // from the first to the last, all that the player does

    static readonly Queue<Event> Waiting = [];
    static delegate* unmanaged<nint, Event*, nint, int> _translate;
    static nint _display;

    /// <summary>Listens on the open window's connection, if it is one to an X server.</summary>
    public static void Listen()
    {
        Waiting.Clear();
        _display = OperatingSystem.IsLinux() ? glXGetCurrentDisplay() : 0;
        if (_display == 0)
            return;
        for (int type = KeyPress; type <= FocusOut; type++)
            _translate = XESetWireToEvent(_display, type, &Hear); // one function translates them all
    }

    /// <summary>Hands on what came next; false if there is nothing more.</summary>
    public static bool Next()
    {
        if (!Waiting.TryDequeue(out var e))
            return false;
        while (e.Type == MotionNotify && Waiting.TryPeek(out var next) && next.Type == MotionNotify)
            e = Waiting.Dequeue(); // only the last counts
        XPutBackEvent(_display, &e);
        return true;
    }

    [UnmanagedCallersOnly]
    static int Hear(nint display, Event* e, nint wire)
    {
        if (_translate(display, e, wire) != 0)
            Waiting.Enqueue(*e);
        return 0; // not for the queue yet
    }

    /// <summary>An event of any type.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    struct Event
    {
        public int Type;
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern delegate* unmanaged<nint, Event*, nint, int> XESetWireToEvent(
        nint display,
        int type,
        delegate* unmanaged<nint, Event*, nint, int> translate
    );

    [DllImport("libX11.so.6")]
    static extern int XPutBackEvent(nint display, Event* e);
}
