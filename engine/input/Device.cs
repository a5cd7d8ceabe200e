namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// What the player's hands do, and what the window is like. The window's host reports here;
/// a test calls the same methods. Points count in pixels from the lower left corner.
/// </summary>
public static class Device
{
    const double HurryTime = 0.5;

    static double _hurryUntil;
    static readonly List<InputEvent> Waiting = [];
    static readonly List<InputEvent> Now = [];
    static readonly HashSet<Key> HeldKeys = [];
    static Vector2 _lastMoved;
    static Key _taken;

    // ---- the window ----

    public static int Width { get; private set; } = 1920;
    public static int Height { get; private set; } = 1080;

    /// <summary>The pixels in an inch of the screen; what desktops assume, unless the screen says otherwise.</summary>
    public static float Dpi { get; set; } = 96;

    /// <summary>
    /// What notches and round corners of the screen take from the window, in pixels. Desktops have none.
    /// </summary>
    public static Margins UnsafeEdges { get; set; }

    /// <summary>The part of the window that is certain to be seen.</summary>
    public static Rect SafeArea =>
        Rect.Between(
            new(UnsafeEdges.Left, UnsafeEdges.Bottom),
            new(Width - UnsafeEdges.Right, Height - UnsafeEdges.Top)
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
    /// Nothing moves on the screen just now: after this frame, the window may take a tenth of a second for itself.
    /// </summary>
    public static bool StandsStill { get; set; }

    /// <summary>The window's other abilities; null when there is no window.</summary>
    public static IPlatform Platform { get; set; }

    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == Width && height == Height)
            return;
        Width = width;
        Height = height;
        Canvas.FitAll();
    }

    public static void Focus(bool on)
    {
        if (IsFocused == on)
            return;
        IsFocused = on;
        FocusChanged?.Invoke(on);
    }

    /// <summary>
    /// The program runs again, after it has stood still for so long: the machine has slept, or something has held the
    /// program up.
    /// </summary>
    public static event Action<TimeSpan> Woke;

    public static void Wake(TimeSpan stoodStill) => Woke?.Invoke(stoodStill);

    const string FullScreenPref = "FullScreen";

    /// <summary>The window covers the screen. What the player has chosen holds for his next start too.</summary>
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

    /// <summary>For a program that has just opened its window.</summary>
    public static void RestoreFullScreen() => Platform?.FullScreen = Prefs.GetInt(FullScreenPref) == 1;

    /// <summary>The most frames a second that the window shows, unless it waits for the screen.</summary>
    public static int FrameRate { get; set; } = 60;

    /// <summary>
    /// Whether the player waits for work that goes on frame by frame. For a moment, frames then follow one another at
    /// once, and most of them are not drawn.
    /// </summary>
    public static void Hurry(bool on) => _hurryUntil = on ? Clock.UnscaledTime + HurryTime : 0;

    internal static bool IsHurried => Clock.UnscaledTime < _hurryUntil;

    /// <summary>This frame is drawn in spite of the hurry.</summary>
    internal static bool MustDraw { get; set; }

    /// <summary>New pictures appear only between two of the screen's.</summary>
    public static bool VSync { get; set; }

    /// <summary>How much the drawing of the world may cost; the game gives the numbers their meaning.</summary>
    public static int Quality { get; set; }

    /// <summary>What draws the picture, as its maker calls it; empty without a window.</summary>
    public static string Graphics { get; internal set; } = "";

    /// <summary>The game has had enough: the window closes after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>The link by which the game was started; null when it was started otherwise.</summary>
    public static string LaunchLink { get; set; }

    /// <summary>A link for the game was opened while it runs.</summary>
    public static event Action<string> LinkOpened;

    public static void OpenLink(string link) => LinkOpened?.Invoke(link);

    /// <summary>There is no browser that the system could open, so the address lies on the clipboard.</summary>
    public static event Action UrlCopied;

    /// <summary>Opens a page in the system's browser; addresses other than http and https are refused.</summary>
    public static bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
            return false;
        try
        {
            Platform?.OpenUrl(uri);
        }
        catch (Exception e)
            when (e
                    is System.ComponentModel.Win32Exception
                        or InvalidOperationException
                        or PlatformNotSupportedException
            )
        {
            // Its message may hold the address, and the address a secret.
            Clipboard = url;
            UrlCopied?.Invoke();
        }
        return true;
    }

    // ---- what happens: seen by the game in the next frame ----

    public static void MovePointer(Vector2 to)
    {
        if (_lastMoved == to)
            return;
        _lastMoved = to;
        Waiting.Add(new(InputKind.Move, to));
    }

    public static void PressPointer(PointerButton button = PointerButton.Left) =>
        Waiting.Add(new(InputKind.Press, _lastMoved) { Button = button });

    public static void ReleasePointer(PointerButton button = PointerButton.Left) =>
        Waiting.Add(new(InputKind.Release, _lastMoved) { Button = button });

    public static void Scroll(Vector2 steps) => Waiting.Add(new(InputKind.Scroll, _lastMoved) { Steps = steps });

    /// <summary>A key went down, or repeats because it is held.</summary>
    public static void PressKey(Key key) => Waiting.Add(new(InputKind.KeyDown, _lastMoved) { Key = key });

    public static void ReleaseKey(Key key) => Waiting.Add(new(InputKind.KeyUp, _lastMoved) { Key = key });

    public static void Type(string text) => Waiting.Add(new(InputKind.Text, _lastMoved) { Text = text });

    // ---- what the game sees in this frame ----

    public static Vector2 Pointer { get; private set; }
    public static bool PointerDown => Any(InputKind.Press, PointerButton.Left);
    public static bool PointerUp => Any(InputKind.Release, PointerButton.Left);
    public static bool PointerHeld { get; private set; }

    public static bool ButtonUp(PointerButton button) => Any(InputKind.Release, button);

    public static ListView<InputEvent> Events => new(Now);

    public static bool KeyDown(Key key) => key != _taken && AnyKey(InputKind.KeyDown, key);

    /// <summary>The key went down in this frame, and does not only repeat.</summary>
    public static bool KeyPressed(Key key)
    {
        foreach (var e in Now)
            if (e.Kind == InputKind.KeyDown && e.Key == key && !e.IsRepeated)
                return true;
        return false;
    }

    /// <summary>A control has used this press: for the rest of the frame nobody else sees it.</summary>
    internal static void Take(Key key) => _taken = key;

    public static bool KeyUp(Key key) => AnyKey(InputKind.KeyUp, key);

    public static bool KeyHeld(Key key) => HeldKeys.Contains(key);

    static bool Any(InputKind kind, PointerButton button)
    {
        foreach (var e in Now)
            if (e.Kind == kind && e.Button == button)
                return true;
        return false;
    }

    static bool AnyKey(InputKind kind, Key key)
    {
        foreach (var e in Now)
            if (e.Kind == kind && e.Key == key)
                return true;
        return false;
    }

    internal static void BeginFrame()
    {
        Now.Clear();
        _taken = Key.None;
        int taken = 0;
        for (bool isPointedAt = false, isDragged = false; taken < Waiting.Count; taken++)
        {
            var e = Waiting[taken];
            // Things are taken and let go where the pointer was, though it has moved on in the same long frame.
            if (isPointedAt && e.Kind == InputKind.Move)
                break;
            // Whoever drags with a quick hand is seen to drag before he lets go.
            if (isDragged && e.Kind == InputKind.Release)
                break;
            isPointedAt |= e.Kind is InputKind.Press or InputKind.Release;
            isDragged |= PointerHeld && e.Kind == InputKind.Move;
            Now.Add(
                e with
                {
                    Modifiers =
                        (KeyHeld(Key.Shift) ? Modifiers.Shift : 0) | (KeyHeld(Key.Control) ? Modifiers.Control : 0),
                    IsRepeated = e.Kind == InputKind.KeyDown && KeyHeld(e.Key),
                }
            );
            Pointer = e.Position;
            if (e.Kind is InputKind.Press or InputKind.Release && e.Button == PointerButton.Left)
                PointerHeld = e.Kind == InputKind.Press;
            else if (e.Kind == InputKind.KeyDown)
                HeldKeys.Add(e.Key);
            else if (e.Kind == InputKind.KeyUp)
                HeldKeys.Remove(e.Key);
        }
        Waiting.RemoveRange(0, taken);
    }

    /// <summary>
    /// The window and the pointer outlast a restart, but not the game: the next one in this process begins as the first
    /// did.
    /// </summary>
    internal static void Forget()
    {
        Width = (int)UiSpace.Reference.X;
        Height = (int)UiSpace.Reference.Y;
        Pointer = default;
        _lastMoved = default;
    }

    internal static void Reset()
    {
        Waiting.Clear();
        Now.Clear();
        HeldKeys.Clear();
        PointerHeld = false;
        FocusChanged = null;
        Woke = null;
        LinkOpened = null;
        UrlCopied = null;
        StandsStill = false;
        IsQuitting = false;
        _hurryUntil = 0;
        MustDraw = false;
    }
}

/// <summary>What only a real window can do.</summary>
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

/// <summary>One thing that the player did.</summary>
public readonly record struct InputEvent(InputKind Kind, Vector2 Position)
{
    public PointerButton Button { get; init; }
    public Vector2 Steps { get; init; }
    public Key Key { get; init; }

    /// <summary>The key is only held.</summary>
    public bool IsRepeated { get; init; }
    public Modifiers Modifiers { get; init; }
    public string Text { get; init; }
}
