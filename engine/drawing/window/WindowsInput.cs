namespace Korvo.Engine;

using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Replaces the window's message procedure on Windows. Like <see cref="X11Input"/>, it queues the player's input and
/// passes it to raylib one message at a time.
/// </summary>
internal static unsafe class WindowsInput
{
    const int ProcedureIndex = -4;
    const uint SetFocus = 0x7;
    const uint KillFocus = 0x8;
    const uint EndSession = 0x16;
    const uint KeyDown = 0x100; // First of the keyboard messages.
    const uint AltKeyDown = 0x104;
    const uint LastKeyboardMessage = 0x108;
    const uint MouseMove = 0x200; // First of the mouse messages.
    const uint LastMouseMessage = 0x20E;
    const uint PassOnMessage = 0x8000 + 59; // Our own message: passes on the next message from the queue.

    const nint Control = 0x11;
    const nint Alt = 0x12;
    const nint RightKeyFlag = 1 << 24;

    static readonly List<Message> PendingMessages = [];
    static Action _onSessionEnd;
    static nint _window;

    /// <summary>The original message procedure, through which raylib receives its input.</summary>
    static nint _originalProcedure;

    /// <summary>Attaches to the open window.</summary>
    /// <param name="onSessionEnd">
    /// Called when the player signs out. Must exit the game at once, because Windows does not wait any longer.
    /// </param>
    public static void Attach(Action onSessionEnd)
    {
        PendingMessages.Clear();
        if (!OperatingSystem.IsWindows())
            return;
        _onSessionEnd = onSessionEnd;
        _window = (nint)Raylib.GetWindowHandle();
        _originalProcedure = SetWindowLongPtrW(_window, ProcedureIndex, &OnWindowMessage);
    }

    /// <summary>Passes the next message to raylib. False if there is none.</summary>
    public static bool PassOnNextMessage()
    {
        if (PendingMessages.Count == 0)
            return false;

        while (PendingMessages is [{ Type: MouseMove }, { Type: MouseMove }, ..])
            PendingMessages.RemoveAt(0); // Only the last position counts.

        // During the next poll, OnWindowMessage receives this message, and passes the pending one to raylib.
        PostMessageW(_window, PassOnMessage, wParam: 0, lParam: 0);
        return true;
    }

    [UnmanagedCallersOnly]
    static nint OnWindowMessage(nint window, uint type, nint wParam, nint lParam)
    {
        switch (type)
        {
            case PassOnMessage when PendingMessages.Count > 0: // Sent by PassOnNextMessage.
                var next = PendingMessages[0];
                PendingMessages.RemoveAt(0);
                return CallWindowProcW(_originalProcedure, window, next.Type, next.WParam, next.LParam);
            case EndSession when wParam != 0:
                _onSessionEnd();
                return 0;
            case SetFocus
            or KillFocus
            or (>= KeyDown and <= LastKeyboardMessage)
            or (>= MouseMove and <= LastMouseMessage):
                var message = new Message(type, wParam, lParam, GetMessageTime());
                if (IsAltGr(message)) // Then the last message is the Control key that belongs to AltGr.
                    PendingMessages.RemoveAt(PendingMessages.Count - 1);
                PendingMessages.Add(message);
                return 0; // Keeps the message from raylib, which would mix it up with others of the same frame.
            default:
                return CallWindowProcW(_originalProcedure, window, type, wParam, lParam);
        }
    }

    /// <summary>
    /// Whether this message and the one before it stand for AltGr, which Windows reports as the left Control key and
    /// the right Alt key. The Control key is then removed. Otherwise letters typed with AltGr would be shortcuts.
    /// </summary>
    static bool IsAltGr(Message message) =>
        message is { Type: KeyDown or AltKeyDown, WParam: Alt }
        && (message.LParam & RightKeyFlag) != 0
        && PendingMessages is [.., { Type: KeyDown or AltKeyDown, WParam: Control } before]
        && (before.LParam & RightKeyFlag) == 0
        && before.Time == message.Time;

    readonly record struct Message(uint Type, nint WParam, nint LParam, int Time);

    [DllImport("user32")]
    static extern nint SetWindowLongPtrW(
        nint window,
        int index,
        delegate* unmanaged<nint, uint, nint, nint, nint> value
    );

    [DllImport("user32")]
    static extern nint CallWindowProcW(nint procedure, nint window, uint type, nint wParam, nint lParam);

    [DllImport("user32")]
    static extern bool PostMessageW(nint window, uint type, nint wParam, nint lParam);

    [DllImport("user32")]
    static extern int GetMessageTime();
}
