namespace Korvo.Engine;

using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

/// <summary>
/// The game's window. It reports to <see cref="Device"/> and <see cref="PlayerInput"/>, and draws the world with the
/// interface over it. Create it before the game, and call <see cref="Run"/> to run the game.
/// </summary>
public sealed class Window : IRenderer, IPlatform, IDisposable
{
    const int MinWidth = 480;
    const int MinHeight = 360;
    const float MillimetresPerInch = 25.4f;

    /// <summary>
    /// The height of the window's title bar and the desktop's task bar, in pixels at a scale of 100 %.
    /// </summary>
    const int DesktopBarsHeight = 80;

    /// <summary>If a frame takes longer than this, the computer was asleep or the program was suspended.</summary>
    static readonly TimeSpan SuspendThreshold = TimeSpan.FromSeconds(10);
    static readonly int[] IconSizes = [16, 32, 48, 256];

    /// <summary>
    /// How raylib's messages start if there is no screen, no OpenGL, too old a version, or no suitable pixel format.
    /// </summary>
    static readonly string[] NoWindowErrors =
    [
        "GLFW: Failed to initialize",
        "GLFW: Error: 65542",
        "GLFW: Error: 65543",
        "GLFW: Error: 65545",
        "GLFW: Error: 65544 Description: WGL: Failed", // On Linux, this number is also used for warnings.
    ];

    readonly MemoryTrimmer _memory = new();
    readonly RaylibInput _input;
    readonly FramePacing _pacing = new();
    readonly UiSurface _ui;
    string _screenshotFile;

    /// <summary>Raised when the window becomes visible.</summary>
    public event Action Shown;

    /// <summary>Called with a message for the player if the window cannot be opened. Then the program exits.</summary>
    public static Action<string> OnOpenFailed { private get; set; } = Console.Error.WriteLine;

    /// <summary>Draws the 3D scene before the interface; null for none.</summary>
    public WorldPainter World { get; set; }

    public Window(string title, int width = 1280, int height = 720)
    {
        EnableDriverThread();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        unsafe
        {
            Raylib.SetTraceLogCallback(&OnLogMessage);
        }

        // ShowWhenDrawn shows the window later. AlwaysRunWindow keeps the game running while it is minimised. Otherwise
        // it would lose its connections.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(MinWidth, MinHeight);

        _input = new RaylibInput(onSessionEnd: SaveAndExit);
        _ui = new UiSurface();
        Device.GraphicsCardName = GlState.GetRendererName();
        Device.Platform = this;
        Device.ReportSize(width, height);

        int monitor = Raylib.GetCurrentMonitor();
        float dpi = Raylib.GetMonitorWidth(monitor) / (Raylib.GetMonitorPhysicalWidth(monitor) / MillimetresPerInch);
        if (dpi is > 50 and < 600)
            Device.Dpi = dpi; // Projectors and virtual screens report no size or a wrong one.
    }

    /// <summary>
    /// Lets the Mesa driver work on its own thread. With software OpenGL, the town then takes 2 ms of the game's thread
    /// instead of 14. Variables that the player has set are not changed.
    /// </summary>
    static void EnableDriverThread()
    {
        if (!OperatingSystem.IsLinux())
            return;
        setenv("mesa_glthread", "true", overwrite: 0);
        setenv("MESA_DEBUG", "silent", overwrite: 0); // Otherwise Mesa prints this setting at every start.
    }

    /// <summary>Native libraries do not see environment variables that are set through .NET.</summary>
    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    /// <summary>
    /// Prints raylib's errors, and exits the program if the window cannot be opened. In that case, raylib would only
    /// print a warning and crash later. An exception cannot be thrown through its code.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void OnLogMessage(int level, sbyte* format, sbyte* arguments)
    {
        string message = Raylib_cs.Logging.GetLogMessage((nint)format, (nint)arguments);
        if (level >= (int)TraceLogLevel.Error)
            Console.Error.WriteLine(message);
        if (Raylib.IsWindowReady() || !Array.Exists(NoWindowErrors, message.StartsWith))
            return;

        OnOpenFailed(
            "The game's window cannot be opened: it needs a screen with OpenGL 3.3 or newer."
                + (OperatingSystem.IsWindows() ? " A new driver for the graphics card often brings it." : "")
        );
        Environment.Exit(1);
    }

    /// <summary>
    /// Enlarges the window by the scale of the desktop. If the screen is too small for that, the window is maximised.
    /// </summary>
    public void FitToScreen()
    {
        var scale = Vector2.Max(Raylib.GetWindowScaleDPI(), Vector2.One);
        var size = scale * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        int monitor = Raylib.GetCurrentMonitor();
        var freeSpace = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)) - size;
        bool isScreenTooSmall = freeSpace.X < 0 || freeSpace.Y < DesktopBarsHeight * scale.Y;
        if (isScreenTooSmall)
            Raylib.MaximizeWindow();
        else if (scale != Vector2.One)
        {
            var position = Raylib.GetMonitorPosition(monitor) + freeSpace / 2;
            Raylib.SetWindowSize((int)size.X, (int)size.Y);
            Raylib.SetWindowPosition((int)position.X, (int)position.Y);
        }
    }

    /// <summary>Exits the program immediately, but saves everything as usual.</summary>
    static void SaveAndExit()
    {
        Game.Clear(); // Disposes the services, which save their data then.
        Prefs.Flush();
        Environment.Exit(0);
    }

    /// <summary>Runs the game until the player closes the window or the game quits.</summary>
    /// <param name="shouldStop">
    /// If this returns true, the method returns as well, and the window stays open for the next call.
    /// </param>
    public void Run(Game game, Func<bool> shouldStop = null)
    {
        Device.SetLoadingBoost(true); // The player is waiting for the first frame.
        var last = Uptime.Now;
        while (shouldStop?.Invoke() != true)
        {
            bool isOpen = _input.Forward();
            if (!isOpen || Device.IsQuitting)
                return;

            var now = Uptime.Now;
            var elapsed = now - last;
            _pacing.UpdateLimit();
            game.Step(elapsed);
            // Reported after the step, because only then is the game's time up to date.
            if (elapsed > SuspendThreshold)
                Device.ReportPause(elapsed);

            // While the game is visible, the time for compacting is not added to the game's time. Otherwise the next
            // animation would jump. Behind the loading screen, it is added, so that no wait takes longer.
            bool isBehindLoadingScreen = Canvas.Cover;
            bool wasCompacted = _memory.CompactIfAllowed();
            last = wasCompacted && !isBehindLoadingScreen ? Uptime.Now : now;
        }
    }

    void IRenderer.Draw()
    {
        bool isMinimised = Raylib.IsWindowMinimized();
        if (isMinimised || _pacing.SkipsDrawing)
        {
            Raylib.PollInputEvents(); // In other frames, EndDrawing does this.
            // While loading, this thread sleeps for a moment, so that other threads can finish what the player is
            // waiting for.
            Thread.Sleep(isMinimised ? 1000 / Device.MaxFrameRate : 1);
            return;
        }

        _pacing.BeginDrawing();
        Raylib.BeginDrawing();
        if (World != null)
            World.Draw();
        else
            Raylib.ClearBackground(Raylib_cs.Color.Black);
        _ui.Draw(Device.Width, Device.Height);
        if (_screenshotFile != null)
            WriteScreenshot();
        ShowWhenDrawn();
        Raylib.EndDrawing();
        _pacing.EndDrawing();
    }

    /// <summary>
    /// Shows the window as soon as there is something to see, because it is black while the game starts.
    /// </summary>
    void ShowWhenDrawn()
    {
        bool isHidden = Raylib.IsWindowState(ConfigFlags.HiddenWindow);
        if (isHidden && (_ui.HasContent || Camera.Main != null))
        {
            Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
            Shown?.Invoke();
        }
    }

    /// <summary>Saves the next frame to a file.</summary>
    public void SaveScreenshot(string file) => _screenshotFile = file;

    unsafe void WriteScreenshot()
    {
        Rlgl.DrawRenderBatchActive();
        // Does not use raylib's own screenshot, because it would be enlarged by the scale of the desktop.
        var points = Rlgl.ReadScreenPixels(Device.Width, Device.Height);
        var info = new SKImageInfo(Device.Width, Device.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using (var pixels = new SKPixmap(info, (nint)points))
            ImageFile.Save(pixels, _screenshotFile);
        Raylib.MemFree(points);
        _screenshotFile = null;
    }

    /// <summary>Sets the window's icon. The file must contain it in all <see cref="IconSizes"/>.</summary>
    public unsafe void SetIcon(string file)
    {
        using var data = SKData.CreateCopy(File.ReadAllBytes(file));
        using var codec = SKCodec.Create(data);
        var bitmaps = new List<SKBitmap>();
        var images = new List<Raylib_cs.Image>();
        foreach (int size in IconSizes)
        {
            var bitmap = SKBitmap.Decode(codec, new(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
            bitmaps.Add(bitmap);
            images.Add(
                new()
                {
                    Data = (void*)bitmap.GetPixels(),
                    Width = size,
                    Height = size,
                    Mipmaps = 1,
                    Format = PixelFormat.UncompressedR8G8B8A8,
                }
            );
        }

        fixed (Raylib_cs.Image* first = CollectionsMarshal.AsSpan(images))
            Raylib.SetWindowIcons(first, images.Count);
        bitmaps.ForEach(bitmap => bitmap.Dispose());
    }

    // ---- features that need a window ----

    string IPlatform.Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    bool IPlatform.FullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (value != Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode))
                Raylib.ToggleBorderlessWindowed();
        }
    }

    void IPlatform.ResizeWindow(int width, int height) => Raylib.SetWindowSize(width, height);

    void IPlatform.OpenUrl(Uri url) =>
        Process.Start(new ProcessStartInfo(url.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    public void Dispose()
    {
        if (Device.Platform == this)
            Device.Platform = null;
        _ui.Dispose();
        Raylib.CloseWindow();
        _memory.Dispose();
    }
}

/// <summary>
/// Explains to the player in one sentence why the game cannot be drawn in the open window. If there is no window at all,
/// <see cref="Window.OnOpenFailed"/> is called instead.
/// </summary>
public sealed class WindowException(string message) : Exception(message);
