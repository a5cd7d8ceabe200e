namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>
/// Forwards what raylib has received to <see cref="PlayerInput"/>, and the window's size and focus to
/// <see cref="Device"/>.
/// </summary>
sealed class RaylibInput
{
    static readonly (MouseButton Theirs, PointerButton Ours)[] Buttons =
    [
        (MouseButton.Left, PointerButton.Left),
        (MouseButton.Right, PointerButton.Right),
        (MouseButton.Middle, PointerButton.Middle),
    ];

    readonly List<(KeyboardKey Theirs, Key Ours)> _heldKeys = [];

    /// <summary>Attaches to the open window.</summary>
    /// <param name="onSessionEnd">See <see cref="WindowsInput.Attach"/>.</param>
    public RaylibInput(Action onSessionEnd)
    {
        X11Input.Attach();
        WindowsInput.Attach(onSessionEnd);
    }

    /// <summary>Forwards everything since the last frame. False if the player has closed the window.</summary>
    public bool Forward()
    {
        while (!Raylib.WindowShouldClose())
        {
            ForwardLatest();
            // Both queue the events of their system, because raylib would mix them up.
            bool hasMoreInput = X11Input.PassOnNextEvent() || WindowsInput.PassOnNextMessage();
            if (!hasMoreInput)
                return true;
            Raylib.PollInputEvents(); // Lets raylib receive the event.
        }
        return false;
    }

    /// <summary>Forwards everything that raylib has received since the last poll.</summary>
    void ForwardLatest()
    {
        Device.ReportSize(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Device.ReportFocus(Raylib.IsWindowFocused());

        var pointer = Raylib.GetMousePosition();
        PlayerInput.MovePointer(new(pointer.X, Device.Height - pointer.Y));
        foreach (var (theirs, ours) in Buttons)
        {
            if (Raylib.IsMouseButtonPressed(theirs))
                PlayerInput.PressPointer(ours);
            if (Raylib.IsMouseButtonReleased(theirs))
                PlayerInput.ReleasePointer(ours);
        }
        var steps = Raylib.GetMouseWheelMoveV();
        if (steps != Vector2.Zero)
            PlayerInput.Scroll(steps);

        foreach (var (theirs, ours) in _heldKeys)
            if (Raylib.IsKeyPressedRepeat(theirs))
                PlayerInput.PressKey(ours);
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            var theirs = (KeyboardKey)key;
            var ours = KeyMap.ToEngineKey(theirs);
            if (ours == Key.None)
                continue;
            _heldKeys.Add((theirs, ours));
            PlayerInput.PressKey(ours);
        }
        // After the pressed keys, because raylib may report V and the release of Control at the same time.
        for (int i = _heldKeys.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_heldKeys[i].Theirs))
                continue;
            PlayerInput.ReleaseKey(_heldKeys[i].Ours);
            _heldKeys.RemoveAt(i);
        }
        for (int rune = Raylib.GetCharPressed(); rune != 0; rune = Raylib.GetCharPressed())
            PlayerInput.TypeText(char.ConvertFromUtf32(rune));
    }
}
