namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The player's input and the state of the window. The window reports them here, and so do tests. Positions are in
/// pixels from the lower left corner.
/// </summary>
public static class Device
{
    const double BoostSeconds = 0.5;

    static double _boostEnd;
    static readonly List<InputEvent> PendingEvents = [];
    static readonly List<InputEvent> FrameEvents = [];
    static readonly HashSet<Key> HeldKeys = [];
    static Vector2 _latestPointerPosition;
    static Key _consumedKey;

    // ---- the window ----

    public static int Width { get; private set; } = 1920;
    public static int Height { get; private set; } = 1080;

    /// <summary>The screen's pixels per inch. 96 is usual for desktops.</summary>
    public static float Dpi { get; set; } = 96;

    /// <summary>How far notches and rounded corners reach into the window, in pixels. 0 on desktops.</summary>
    public static Margins SafeAreaInsets { get; set; }

    /// <summary>The part of the window that no notch or rounded corner can cover.</summary>
    public static Rect SafeArea =>
        Rect.FromMinMax(
            new(SafeAreaInsets.Left, SafeAreaInsets.Bottom),
            new(Width - SafeAreaInsets.Right, Height - SafeAreaInsets.Top)
        );
    public static bool IsFocused { get; private set; } = true;
    public static event Action<bool> FocusChanged;
    public static string Clipboard
    {
        get => Platform?.Clipboard ?? _clipboard;
        set
        {
            _clipboard = value;
            if (Platform != null)
                Platform.Clipboard = value;
        }
    }
    static string _clipboard = "";

    /// <summary>
    /// Set this to true while nothing moves on the screen. After the frame, the engine may then clean up memory, which
    /// takes a tenth of a second.
    /// </summary>
    public static bool IsIdle { get; set; }

    /// <summary>The functions that need a real window. Null if there is none, for example in tests.</summary>
    public static IPlatform Platform { get; set; }

    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == Width && height == Height)
            return;
        Width = width;
        Height = height;
        Canvas.FitAllToWindow();
    }

    public static void SetFocused(bool focused)
    {
        if (IsFocused == focused)
            return;
        IsFocused = focused;
        FocusChanged?.Invoke(focused);
    }

    /// <summary>
    /// Raised when the program continues after a long pause, with the length of the pause. The computer was asleep, or
    /// something has blocked the program.
    /// </summary>
    public static event Action<TimeSpan> Resumed;

    public static void NotifyResumed(TimeSpan pause) => Resumed?.Invoke(pause);

    const string FullScreenPref = "FullScreen";

    /// <summary>Whether the window covers the screen. The setting is stored for the next start.</summary>
    public static bool FullScreen
    {
        get => Platform?.FullScreen ?? false;
        set
        {
            if (Platform == null)
                return;
            Platform.FullScreen = value;
            Prefs.Set(FullScreenPref, value ? 1 : 0);
            Prefs.Flush();
        }
    }

    /// <summary>Applies the stored setting. Called when the window has just been opened.</summary>
    public static void RestoreFullScreen() => Platform?.FullScreen = Prefs.GetInt(FullScreenPref) == 1;

    /// <summary>The maximum number of frames per second. Ignored if <see cref="VSync"/> is enabled.</summary>
    public static int FrameRate { get; set; } = 60;

    /// <summary>
    /// Speeds up loading for half a second: frames follow each other without a delay, and most are not drawn. Called
    /// repeatedly while the player waits.
    /// </summary>
    public static void SetLoadingBoost(bool enabled) => _boostEnd = enabled ? Clock.UnscaledTime + BoostSeconds : 0;

    internal static bool IsLoadingBoosted => Clock.UnscaledTime < _boostEnd;

    /// <summary>If true, this frame is drawn in spite of the loading boost.</summary>
    internal static bool ForceDraw { get; set; }

    /// <summary>Whether frames are synchronised with the refresh rate of the screen.</summary>
    public static bool VSync { get; set; }

    /// <summary>The quality of the 3D graphics. The game defines what the numbers mean.</summary>
    public static int Quality { get; set; }

    /// <summary>As reported by the graphics driver. Empty without a window.</summary>
    public static string GraphicsCardName { get; internal set; } = "";

    /// <summary>If true, the window closes after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>The deep link that has started the game, or null.</summary>
    public static string LaunchDeepLink { get; set; }

    /// <summary>Raised when a deep link is opened while the game is running.</summary>
    public static event Action<string> DeepLinkReceived;

    public static void ReceiveDeepLink(string link) => DeepLinkReceived?.Invoke(link);

    /// <summary>Raised if no browser could be opened. The address was copied to the clipboard instead.</summary>
    public static event Action UrlCopied;

    /// <summary>
    /// Opens a page in the system's browser, or copies its address to the clipboard if that fails. Returns false unless
    /// it is an http or https address.
    /// </summary>
    public static bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
            return false;

        try
        {
            Platform?.OpenUrl(uri); // Without a window, as in tests, nothing is opened.
        }
        catch (Exception e)
            when (e
                    is System.ComponentModel.Win32Exception
                        or InvalidOperationException
                        or PlatformNotSupportedException
            )
        {
            // The exception is not logged, because its message can contain the address and a secret in it.
            Clipboard = url;
            UrlCopied?.Invoke();
        }
        return true;
    }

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

    public static ReadOnlyList<InputEvent> Events => new(FrameEvents);

    public static bool WasKeyPressedOrRepeated(Key key) => key != _consumedKey && HasKeyEvent(InputKind.KeyDown, key);

    /// <summary>True only in the frame in which the key was pressed, not when it repeats.</summary>
    public static bool WasKeyPressed(Key key)
    {
        foreach (var e in FrameEvents)
            if (e.Kind == InputKind.KeyDown && e.Key == key && !e.IsRepeated)
                return true;
        return false;
    }

    /// <summary>Called by a control that has handled the key, so that other code ignores it in this frame.</summary>
    internal static void ConsumeKey(Key key) => _consumedKey = key;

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
        _consumedKey = Key.None;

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

    /// <summary>
    /// Resets the size of the window and the position of the pointer, which <see cref="Reset"/> keeps. Called at the
    /// end of a <see cref="Game"/>, so that the next one in this process starts with the defaults.
    /// </summary>
    internal static void ResetWindow()
    {
        Width = (int)UiSpace.ReferenceSize.X;
        Height = (int)UiSpace.ReferenceSize.Y;
        Pointer = default;
        _latestPointerPosition = default;
    }

    /// <summary>Called when the game starts or restarts. The window and the position of the pointer stay.</summary>
    internal static void Reset()
    {
        PendingEvents.Clear();
        FrameEvents.Clear();
        HeldKeys.Clear();
        IsPointerHeld = false;
        FocusChanged = null;
        Resumed = null;
        DeepLinkReceived = null;
        UrlCopied = null;
        IsIdle = false;
        IsQuitting = false;
        _boostEnd = 0;
        ForceDraw = false;
    }
}

/// <summary>Functions that need a real window.</summary>
public interface IPlatform
{
    string Clipboard { get; set; }
    bool FullScreen { get; set; }
    void ResizeWindow(int width, int height);
    void OpenUrl(Uri url);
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
