namespace Korvo.Engine;

/// <summary>
/// The player's computer and the game's window. The methods that begin with "Report" do not change the window: the window
/// calls them when something has happened to it, and so do tests.
/// </summary>
public static class Device
{
    const string FullScreenPref = "FullScreen";
    const double BoostSeconds = 0.5;

    static double _boostEnd;
    static string _clipboard = "";

    /// <summary>The functions that need a real window. Null if there is none, for example in tests.</summary>
    public static IPlatform Platform { get; set; }

    /// <summary>As reported by the graphics driver. Empty without a window.</summary>
    public static string GraphicsCardName { get; internal set; } = "";

    // ---- the window ----

    public static int Width { get; private set; } = 1920;
    public static int Height { get; private set; } = 1080;

    public static void ReportSize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == Width && height == Height)
            return;
        Width = width;
        Height = height;
        Canvas.FitAllToWindow();
    }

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

    public static void ReportFocus(bool focused)
    {
        if (IsFocused == focused)
            return;
        IsFocused = focused;
        FocusChanged?.Invoke(focused);
    }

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

    /// <summary>If true, the window closes after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>
    /// Raised when the program continues after a long pause, with the length of the pause. The computer was asleep, or
    /// something has blocked the program.
    /// </summary>
    public static event Action<TimeSpan> Resumed;

    public static void ReportPause(TimeSpan pause) => Resumed?.Invoke(pause);

    // ---- drawing ----

    /// <summary>The quality of the 3D graphics. The game defines what the numbers mean.</summary>
    public static int Quality { get; set; }

    /// <summary>Whether frames are synchronised with the refresh rate of the screen.</summary>
    public static bool VSync { get; set; }

    /// <summary>
    /// The maximum number of frames per second, at least 1. Ignored if <see cref="VSync"/> is enabled.
    /// </summary>
    public static int MaxFrameRate { get; set; } = 60;

    /// <summary>
    /// Speeds up loading for half a second: frames follow each other without a delay, and most are not drawn. Called
    /// repeatedly while the player waits.
    /// </summary>
    public static void SetLoadingBoost(bool enabled) => _boostEnd = enabled ? Clock.UnscaledTime + BoostSeconds : 0;

    internal static bool IsLoadingBoosted => Clock.UnscaledTime < _boostEnd;

    /// <summary>If true, this frame is drawn in spite of the loading boost.</summary>
    internal static bool ForceDraw { get; set; }

    /// <summary>
    /// Set this to true while nothing moves on the screen. After the frame, the engine may then clean up memory, which
    /// takes a tenth of a second.
    /// </summary>
    public static bool IsIdle { get; set; }

    // ---- clipboard and links ----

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

    /// <summary>The deep link that has started the game, or null.</summary>
    public static string LaunchDeepLink { get; set; }

    /// <summary>Raised when a deep link is opened while the game is running.</summary>
    public static event Action<string> DeepLinkReceived;

    public static void ReportDeepLink(string link) => DeepLinkReceived?.Invoke(link);

    /// <summary>Called at the end of a <see cref="Game"/>, but not when it restarts.</summary>
    internal static void ResetSize()
    {
        Width = (int)UiSpace.ReferenceSize.X;
        Height = (int)UiSpace.ReferenceSize.Y;
    }

    /// <summary>
    /// Called when the game starts or restarts. Removes its handlers and requests. The settings and the state of the
    /// window stay.
    /// </summary>
    internal static void Reset()
    {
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
