namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The player's input. The window reports it here, and so do tests; the game reads it in the next frame. Positions are in
/// pixels from the lower left corner.
/// </summary>
public static class PlayerInput
{
    static readonly List<InputEvent> PendingEvents = [];
    static readonly List<InputEvent> FrameEvents = [];
    static readonly HashSet<Key> HeldKeys = [];

    /// <summary>The keys that a control has handled in this frame. For other code, they were not pressed.</summary>
    static readonly HashSet<Key> ConsumedKeys = [];
    static Vector2 _latestPointerPosition;

    // ---- reported by the window, and processed in the next frame ----

    public static void MovePointer(Vector2 position)
    {
        if (_latestPointerPosition == position)
            return;
        _latestPointerPosition = position;
        PendingEvents.Add(new(InputKind.Move, position));
    }

    public static void PressPointer(PointerButton button = PointerButton.Left) =>
        PendingEvents.Add(new(InputKind.Press, _latestPointerPosition) { Button = button });

    public static void ReleasePointer(PointerButton button = PointerButton.Left) =>
        PendingEvents.Add(new(InputKind.Release, _latestPointerPosition) { Button = button });

    public static void Scroll(Vector2 steps) =>
        PendingEvents.Add(new(InputKind.Scroll, _latestPointerPosition) { ScrollSteps = steps });

    /// <summary>Called when a key is pressed, and repeatedly while it is held.</summary>
    public static void PressKey(Key key) =>
        PendingEvents.Add(new(InputKind.KeyDown, _latestPointerPosition) { Key = key });

    public static void ReleaseKey(Key key) =>
        PendingEvents.Add(new(InputKind.KeyUp, _latestPointerPosition) { Key = key });

    public static void TypeText(string text) =>
        PendingEvents.Add(new(InputKind.Text, _latestPointerPosition) { Text = text });

    // ---- input of the current frame ----

    public static Vector2 Pointer { get; private set; }
    public static bool WasPointerPressed => HasButtonEvent(InputKind.Press, PointerButton.Left);
    public static bool WasPointerReleased => HasButtonEvent(InputKind.Release, PointerButton.Left);
    public static bool IsPointerHeld { get; private set; }

    public static bool WasButtonReleased(PointerButton button) => HasButtonEvent(InputKind.Release, button);

    /// <summary>All events of the frame, in order. Includes keys that a control has handled.</summary>
    public static ReadOnlyList<InputEvent> Events => new(FrameEvents);

    public static bool WasKeyPressedOrRepeated(Key key) =>
        HasKeyEvent(InputKind.KeyDown, key) && !ConsumedKeys.Contains(key);

    /// <summary>True only in the frame in which the key was pressed, not when it repeats.</summary>
    public static bool WasKeyPressed(Key key)
    {
        foreach (var e in FrameEvents)
            if (e.Kind == InputKind.KeyDown && e.Key == key && !e.IsRepeated)
                return !ConsumedKeys.Contains(key);
        return false;
    }

    /// <summary>Called by a control that has handled the key, so that other code ignores it in this frame.</summary>
    internal static void ConsumeKey(Key key) => ConsumedKeys.Add(key);

    public static bool WasKeyReleased(Key key) => HasKeyEvent(InputKind.KeyUp, key);

    public static bool IsKeyHeld(Key key) => HeldKeys.Contains(key);

    static bool HasButtonEvent(InputKind kind, PointerButton button)
    {
        foreach (var e in FrameEvents)
            if (e.Kind == kind && e.Button == button)
                return true;
        return false;
    }

    static bool HasKeyEvent(InputKind kind, Key key)
    {
        foreach (var e in FrameEvents)
            if (e.Kind == kind && e.Key == key)
                return true;
        return false;
    }

    /// <summary>Moves the reported events to the new frame. Some of them wait for the next one.</summary>
    internal static void BeginFrame()
    {
        FrameEvents.Clear();
        ConsumedKeys.Clear();

        int count = 0;
        bool hasPressOrRelease = false;
        bool isDragged = false;
        while (count < PendingEvents.Count)
        {
            var e = PendingEvents[count];
            // A press or release is handled at its own position, so movements after it wait for the next frame.
            if (hasPressOrRelease && e.Kind == InputKind.Move)
                break;
            // The release waits for the next frame, so that even a very fast drag is recognised as a drag.
            if (isDragged && e.Kind == InputKind.Release)
                break;

            hasPressOrRelease |= e.Kind is InputKind.Press or InputKind.Release;
            isDragged |= IsPointerHeld && e.Kind == InputKind.Move;
            AddFrameEvent(e);
            count++;
        }
        PendingEvents.RemoveRange(0, count);
    }

    /// <summary>Adds an event to the current frame, and updates the pointer and what the player holds.</summary>
    static void AddFrameEvent(InputEvent e)
    {
        var modifiers = Modifiers.None;
        if (IsKeyHeld(Key.Shift))
            modifiers |= Modifiers.Shift;
        if (IsKeyHeld(Key.Control))
            modifiers |= Modifiers.Control;
        bool isRepeated = e.Kind == InputKind.KeyDown && IsKeyHeld(e.Key);
        FrameEvents.Add(e with { Modifiers = modifiers, IsRepeated = isRepeated });

        Pointer = e.Position; // Key events have the position of the pointer, too.
        switch (e.Kind)
        {
            case InputKind.Press when e.Button == PointerButton.Left:
                IsPointerHeld = true;
                break;
            case InputKind.Release when e.Button == PointerButton.Left:
                IsPointerHeld = false;
                break;
            case InputKind.KeyDown:
                HeldKeys.Add(e.Key);
                break;
            case InputKind.KeyUp:
                HeldKeys.Remove(e.Key);
                break;
        }
    }

    /// <summary>Called at the end of a <see cref="Game"/>, but not when it restarts.</summary>
    internal static void ResetPointer()
    {
        Pointer = default;
        _latestPointerPosition = default;
    }

    /// <summary>Called when the game starts or restarts. The position of the pointer stays.</summary>
    internal static void Reset()
    {
        PendingEvents.Clear();
        FrameEvents.Clear();
        HeldKeys.Clear();
        IsPointerHeld = false;
    }
}

public enum InputKind
{
    Move,
    Press,
    Release,
    Scroll,
    KeyDown,
    KeyUp,
    Text,
}

public enum PointerButton
{
    Left,
    Right,
    Middle,
}

[Flags]
public enum Modifiers
{
    None = 0,
    Shift = 1,
    Control = 2,
}

public readonly record struct InputEvent(InputKind Kind, Vector2 Position)
{
    public PointerButton Button { get; init; }
    public Vector2 ScrollSteps { get; init; }
    public Key Key { get; init; }

    /// <summary>True if the key was already down, so that this event only repeats it.</summary>
    public bool IsRepeated { get; init; }
    public Modifiers Modifiers { get; init; }
    public string Text { get; init; }
}
