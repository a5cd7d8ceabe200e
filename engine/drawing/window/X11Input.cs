namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>
/// Queues the keyboard and pointer events of the X server, and passes them to raylib one at a time. raylib merges all
/// events between two polls: it loses the order of Enter and a letter, and it misses a tap that is already over. With
/// slow frames, this happens often.
/// </summary>
internal static unsafe class X11Input
{
    const int KeyPress = 2;
    const int MotionNotify = 6;
    const int FocusOut = 10; // The events from KeyPress to FocusOut are input.

    static readonly Queue<Event> PendingEvents = [];

    /// <summary>Xlib's own function that translates the server's data to an event.</summary>
    static delegate* unmanaged<nint, Event*, nint, int> _translate;
    static nint _display;

    /// <summary>
    /// Attaches to the open window's connection to the X server. Does nothing without one. Called once for each window,
    /// because each has its own connection.
    /// </summary>
    public static void Attach()
    {
        PendingEvents.Clear();
        _display = OperatingSystem.IsLinux() ? glXGetCurrentDisplay() : 0;
        if (_display == 0)
            return;

        // OnWireEvent receives all input first. Each call returns Xlib's own function, which is the same for all types.
        for (int type = KeyPress; type <= FocusOut; type++)
            _translate = XESetWireToEvent(_display, type, &OnWireEvent);
    }

    /// <summary>Passes the next event to raylib. False if there is none.</summary>
    public static bool PassOnNextEvent()
    {
        if (!PendingEvents.TryDequeue(out var e))
            return false;

        while (e.Type == MotionNotify && PendingEvents.TryPeek(out var next) && next.Type == MotionNotify)
            e = PendingEvents.Dequeue(); // Only the last position counts.

        XPutBackEvent(_display, &e);
        return true;
    }

    [UnmanagedCallersOnly]
    static int OnWireEvent(nint display, Event* e, nint wire)
    {
        bool isEvent = _translate(display, e, wire) != 0;
        if (isEvent)
            PendingEvents.Enqueue(*e);
        return 0; // Keeps the event out of Xlib's own queue until PassOnNextEvent puts it there.
    }

    /// <summary>An X event of any type, with the size of the largest one.</summary>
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
