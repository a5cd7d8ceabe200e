namespace Korvo.Engine;

using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Stands before the window's own procedure on Windows. Like <see cref="X11Input"/> it holds back what the player does,
/// and lets raylib see one thing at a time.
/// </summary>
internal static unsafe class WindowsInput
{
    const int Procedure = -4;
    const uint SetFocus = 0x7;
    const uint KillFocus = 0x8;
    const uint EndSession = 0x16;
    const uint KeyDown = 0x100; // from here to the last, all that the keyboard does
    const uint AltKeyDown = 0x104;
    const uint LastOfKeyboard = 0x108;
    const uint MouseMove = 0x200; // from here to the last, all that the mouse does
    const uint LastOfMouse = 0x20E;
    const uint NextOne = 0x8000 + 59; // our own: what came next may pass now

    const nint Control = 0x11;
    const nint Alt = 0x12;
    const nint RightOne = 1 << 24;

    static readonly List<Message> Waiting = [];
    static Action _end;
    static nint _window;
    static nint _procedure;

    /// <summary>Listens to the open window.</summary>
    /// <param name="end">Ends the game at once: when the player signs out, Windows waits for nothing else.</param>
    public static void Listen(Action end)
    {
        Waiting.Clear();
        if (!OperatingSystem.IsWindows())
            return;
        _end = end;
        _window = (nint)Raylib.GetWindowHandle();
        _procedure = SetWindowLongPtrW(_window, Procedure, &Hear);
    }

    /// <summary>Hands on what came next; false if there is nothing more.</summary>
    public static bool Next()
    {
        if (Waiting.Count == 0)
            return false;
        while (Waiting is [{ Type: MouseMove }, { Type: MouseMove }, ..])
            Waiting.RemoveAt(0); // only the last counts
        PostMessageW(_window, NextOne, 0, 0);
        return true;
    }

    [UnmanagedCallersOnly]
    static nint Hear(nint window, uint type, nint what, nint details)
    {
        switch (type)
        {
            case NextOne when Waiting.Count > 0:
                var next = Waiting[0];
                Waiting.RemoveAt(0);
                return CallWindowProcW(_procedure, window, next.Type, next.What, next.Details);
            case EndSession when what != 0:
                _end();
                return 0;
            case SetFocus or KillFocus or (>= KeyDown and <= LastOfKeyboard) or (>= MouseMove and <= LastOfMouse):
                var message = new Message(type, what, details, GetMessageTime());
                if (IsAltGr(message))
                    Waiting.RemoveAt(Waiting.Count - 1);
                Waiting.Add(message);
                return 0;
            default:
                return CallWindowProcW(_procedure, window, type, what, details);
        }
    }

    /// <summary>
    /// AltGr is told as the left Control key and the right Alt key. With that Control, letters typed with it would be
    /// commands.
    /// </summary>
    static bool IsAltGr(Message message) =>
        message is { Type: KeyDown or AltKeyDown, What: Alt }
        && (message.Details & RightOne) != 0
        && Waiting is [.., { Type: KeyDown or AltKeyDown, What: Control } before]
        && (before.Details & RightOne) == 0
        && before.Time == message.Time;

    readonly record struct Message(uint Type, nint What, nint Details, int Time);

    [DllImport("user32")]
    static extern nint SetWindowLongPtrW(
        nint window,
        int index,
        delegate* unmanaged<nint, uint, nint, nint, nint> value
    );

    [DllImport("user32")]
    static extern nint CallWindowProcW(nint procedure, nint window, uint type, nint what, nint details);

    [DllImport("user32")]
    static extern bool PostMessageW(nint window, uint type, nint what, nint details);

    [DllImport("user32")]
    static extern int GetMessageTime();
}
