namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>
/// Tells <see cref="Device"/> of every press and release of the pointer as it comes from the X server. raylib only knows how the buttons
/// stand once a frame, and so loses every tap that is shorter than one: those of a touch pad, and ordinary clicks when frames are slow.
/// </summary>
internal static unsafe class X11Buttons
{
    const int Press = 4, Release = 5;

    static delegate* unmanaged<nint, ButtonEvent*, nint, int> _translate;

    /// <summary>Listens on the open window's connection; false where the window is not one of X11.</summary>
    public static bool Listen()
    {
        if (!OperatingSystem.IsLinux() || glXGetCurrentDisplay() is not (not 0 and var display)) return false;
        _translate = XESetWireToEvent(display, Press, &Hear); // one function translates all ordinary events
        XESetWireToEvent(display, Release, &Hear);
        return true;
    }

    [UnmanagedCallersOnly]
    static int Hear(nint display, ButtonEvent* e, nint wire)
    {
        int isKept = _translate(display, e, wire);
        if (e->Button > 3) return isKept; // the wheel
        var button = e->Button switch { 1 => PointerButton.Left, 2 => PointerButton.Middle, _ => PointerButton.Right };
        Device.MovePointer(new(e->X, Device.Height - e->Y));
        if (e->Type == Press) Device.PressPointer(button);
        else Device.ReleasePointer(button);
        return isKept;
    }

    [StructLayout(LayoutKind.Explicit)]
    struct ButtonEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(64)] public int X;
        [FieldOffset(68)] public int Y;
        [FieldOffset(84)] public int Button;
    }

    [DllImport("libGL.so.1")] static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern delegate* unmanaged<nint, ButtonEvent*, nint, int> XESetWireToEvent(nint display,
        int type, delegate* unmanaged<nint, ButtonEvent*, nint, int> translate);
}
