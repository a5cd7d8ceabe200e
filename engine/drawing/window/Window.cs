namespace Korvo.Engine;

using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

/// <summary>
/// The game's window. It tells <see cref="Device"/> what the player does, and draws the world and, over it, the
/// interface. Create it before the game, and let it turn the game's frames with <see cref="Run"/>.
/// </summary>
public sealed class Window : IRenderer, IPlatform, IDisposable
{
    const int LeastWidth = 480;
    const int LeastHeight = 360;
    const float MillimetresInAnInch = 25.4f;

    /// <summary>The window's title and the desktop's own bar, in pixels of an ordinary desktop.</summary>
    const int HeightOfBars = 80;

    /// <summary>For those that do not tell theirs.</summary>
    const int UsualScreenRate = 60;

    /// <summary>Where more time has passed, the program has stood still.</summary>
    static readonly TimeSpan LongestFrame = TimeSpan.FromSeconds(10);
    static readonly int[] IconSizes = [16, 32, 48, 256];

    static readonly (MouseButton Theirs, PointerButton Ours)[] Buttons =
    [
        (MouseButton.Left, PointerButton.Left),
        (MouseButton.Right, PointerButton.Right),
        (MouseButton.Middle, PointerButton.Middle),
    ];

    /// <summary>
    /// What raylib says when there is no screen, no OpenGL, too old a one, or none with the colours that we need.
    /// </summary>
    static readonly string[] NoWindow =
    [
        "GLFW: Failed to initialize",
        "GLFW: Error: 65542",
        "GLFW: Error: 65543",
        "GLFW: Error: 65545",
        "GLFW: Error: 65544 Description: WGL: Failed", // on Linux the same number comes with mere warnings
    ];

    readonly MemoryKeeper _memory = new();
    readonly UiSurface _ui;
    readonly List<(KeyboardKey Theirs, Key Ours)> _held = [];
    string _savePicture;
    int _frameRate;
    int _screenRate = UsualScreenRate;
    long _drawn;
    TimeSpan _pause;

    /// <summary>The player sees the window now.</summary>
    public event Action Shown;

    /// <summary>Tells the player why there is no window. Then the program ends.</summary>
    public static Action<string> Refused { private get; set; } = Console.Error.WriteLine;

    /// <summary>Draws the 3D scene before the interface; null for none.</summary>
    public WorldPainter World { get; set; }

    public Window(string title, int width = 1280, int height = 720)
    {
        DrawBeside();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        unsafe
        {
            Raylib.SetTraceLogCallback(&Hear);
        }
        // Without the last, the game would stand still while its window is minimised, and lose its connections.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(LeastWidth, LeastHeight);
        X11Input.Listen();
        WindowsInput.Listen(EndNow);
        _ui = new UiSurface();
        Device.Graphics = GlState.GetRenderer();
        Device.Platform = this;
        Device.Resize(width, height);
        int monitor = Raylib.GetCurrentMonitor();
        float dpi = Raylib.GetMonitorWidth(monitor) / (Raylib.GetMonitorPhysicalWidth(monitor) / MillimetresInAnInch);
        if (dpi is > 50 and < 600)
            Device.Dpi = dpi; // projectors and virtual screens tell no size, or nonsense
    }

    /// <summary>
    /// Mesa can draw on a thread of its own. In software, the town then takes 2 ms of the game's thread instead of 14.
    /// Whoever has set these variables keeps what he has set.
    /// </summary>
    static void DrawBeside()
    {
        if (!OperatingSystem.IsLinux())
            return;
        setenv("mesa_glthread", "true", 0);
        setenv("MESA_DEBUG", "silent", 0); // else Mesa reports the first on the terminal at every start
    }

    /// <summary>Native libraries do not see the runtime's variables.</summary>
    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    /// <summary>
    /// Without a window raylib only warns, goes on and crashes; and no exception can pass through it. So the program
    /// ends here.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void Hear(int level, sbyte* format, sbyte* arguments)
    {
        string message = Raylib_cs.Logging.GetLogMessage((nint)format, (nint)arguments);
        if (level >= (int)TraceLogLevel.Error)
            Console.Error.WriteLine(message);
        if (Raylib.IsWindowReady() || !Array.Exists(NoWindow, message.StartsWith))
            return;
        Refused(
            "The game's window cannot be opened: it needs a screen with OpenGL 3.3 or newer."
                + (OperatingSystem.IsWindows() ? " A new driver for the graphics card often brings it." : "")
        );
        Environment.Exit(1);
    }

    /// <summary>
    /// Where the desktop shows everything larger, so is the window; and if there is no room for it, it takes the whole
    /// screen.
    /// </summary>
    public static void SuitScreen()
    {
        var scale = Vector2.Max(Raylib.GetWindowScaleDPI(), Vector2.One);
        var size = scale * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        int monitor = Raylib.GetCurrentMonitor();
        var room = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)) - size;
        if (room.X < 0 || room.Y < HeightOfBars * scale.Y)
            Raylib.MaximizeWindow();
        else if (scale != Vector2.One)
        {
            Raylib.SetWindowSize((int)size.X, (int)size.Y);
            Raylib.SetWindowPosition((int)room.X / 2, (int)room.Y / 2);
        }
    }

    /// <summary>Everything that the game keeps is kept, as at any other end.</summary>
    static void EndNow()
    {
        Game.Clear();
        Prefs.Flush();
        Environment.Exit(0);
    }

    /// <summary>Turns the game's frames until the player closes the window or the game itself has had enough.</summary>
    /// <param name="isOver">Ends it too, and leaves the window to the next call.</param>
    public void Run(Game game, Func<bool> isOver = null)
    {
        Device.Hurry(true); // the player waits for the first picture
        var last = Uptime.Now;
        while (isOver?.Invoke() != true && Listen() && !Device.IsQuitting)
        {
            var now = Uptime.Now;
            Pace();
            game.Step(now - last);
            // Only now, when the game's time has caught up.
            if (now - last > LongestFrame)
                Device.Wake(now - last);
            // The game's time stands meanwhile, or the next movement that somebody sees would begin with a leap.
            last = _memory.Pack() && !Canvas.Cover ? Uptime.Now : now;
        }
    }

    /// <summary>
    /// Whoever waits for the screen sees all that it can show. Not every driver does wait, so there is a limit even then.
    /// </summary>
    int FrameRate => Device.VSync ? _screenRate : Device.FrameRate;

    void Pace()
    {
        Synchronise(Device.VSync && !Device.IsHurried);
        int frameRate = Device.IsHurried ? 0 : FrameRate; // 0 has raylib never wait
        if (_frameRate == frameRate)
            return;
        _frameRate = frameRate;
        Raylib.SetTargetFPS(_frameRate);
    }

    void Synchronise(bool on)
    {
        if (Raylib.IsWindowState(ConfigFlags.VSyncHint) == on)
            return;
        if (on)
        {
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
            // A tenth more, so that only the screen sets the pace: whoever waits for both misses some of its pictures.
            int rate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor());
            _screenRate = (rate > 0 ? rate : UsualScreenRate) * 11 / 10;
        }
        else
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        }
    }

    void IRenderer.Draw()
    {
        bool isMinimised = Raylib.IsWindowMinimized();
        if (isMinimised || Device.IsHurried && !Device.MustDraw && Stopwatch.GetElapsedTime(_drawn) < _pause)
        {
            Raylib.PollInputEvents();
            // In a hurry, what the player waits for may be another thread's work.
            Thread.Sleep(isMinimised ? 1000 / Device.FrameRate : 1);
            return;
        }
        _drawn = Stopwatch.GetTimestamp();
        Device.MustDraw = false;
        Raylib.BeginDrawing();
        if (World != null)
            World.Draw();
        else
            Raylib.ClearBackground(Raylib_cs.Color.Black);
        _ui.Draw(Device.Width, Device.Height);
        if (_savePicture != null)
            Save();
        Show();
        Raylib.EndDrawing();
        _pause = PauseAfter(Stopwatch.GetElapsedTime(_drawn));
    }

    /// <summary>
    /// In a hurry, pictures come no oftener than the player has chosen, and take a third of the time at most. The first
    /// one that he sees comes soon.
    /// </summary>
    TimeSpan PauseAfter(TimeSpan picture)
    {
        var usual = TimeSpan.FromSeconds(1.0 / FrameRate);
        bool isLong = 3 * picture > usual && !Raylib.IsWindowState(ConfigFlags.HiddenWindow);
        return isLong ? 3 * picture : usual;
    }

    /// <summary>
    /// The window comes up with the first thing that there is to see, not black while the game starts.
    /// </summary>
    void Show()
    {
        if (Raylib.IsWindowState(ConfigFlags.HiddenWindow) && (_ui.ShowsAnything || Camera.Main != null))
        {
            Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
            Shown?.Invoke();
        }
    }

    /// <summary>Writes the next frame to a file.</summary>
    public void SavePicture(string file) => _savePicture = file;

    unsafe void Save()
    {
        Rlgl.DrawRenderBatchActive();
        // Raylib's own picture of the screen would grow where the desktop shows everything larger; the window does not.
        var points = Rlgl.ReadScreenPixels(Device.Width, Device.Height);
        var info = new SKImageInfo(Device.Width, Device.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using (var pixels = new SKPixmap(info, (nint)points))
            PictureFile.Save(pixels, _savePicture);
        Raylib.MemFree(points);
        _savePicture = null;
    }

    /// <summary>Shows the program's icon at the window, in every size that the file has.</summary>
    public static unsafe void ShowIcon(string file)
    {
        using var data = SKData.CreateCopy(File.ReadAllBytes(file));
        var pictures = new List<SKBitmap>();
        var images = new List<Raylib_cs.Image>();
        foreach (int size in IconSizes)
        {
            using var codec = SKCodec.Create(data);
            var picture = SKBitmap.Decode(codec, new(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
            pictures.Add(picture);
            images.Add(
                new()
                {
                    Data = (void*)picture.GetPixels(),
                    Width = size,
                    Height = size,
                    Mipmaps = 1,
                    Format = PixelFormat.UncompressedR8G8B8A8,
                }
            );
        }
        fixed (Raylib_cs.Image* first = CollectionsMarshal.AsSpan(images))
            Raylib.SetWindowIcons(first, images.Count);
        pictures.ForEach(picture => picture.Dispose());
    }

    // ---- what the player does ----

    /// <summary>False once the player has closed the window.</summary>
    bool Listen()
    {
        for (; !Raylib.WindowShouldClose(); Raylib.PollInputEvents())
        {
            TellDevice();
            if (!X11Input.Next() && !WindowsInput.Next())
                return true;
        }
        return false;
    }

    /// <summary>All that raylib has seen since it was last polled.</summary>
    void TellDevice()
    {
        Device.Resize(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Device.Focus(Raylib.IsWindowFocused());

        var pointer = Raylib.GetMousePosition();
        Device.MovePointer(new(pointer.X, Device.Height - pointer.Y));
        foreach (var (theirs, ours) in Buttons)
        {
            if (Raylib.IsMouseButtonPressed(theirs))
                Device.PressPointer(ours);
            if (Raylib.IsMouseButtonReleased(theirs))
                Device.ReleasePointer(ours);
        }
        var steps = Raylib.GetMouseWheelMoveV();
        if (steps != Vector2.Zero)
            Device.Scroll(steps);

        foreach (var (theirs, ours) in _held)
            if (Raylib.IsKeyPressedRepeat(theirs))
                Device.PressKey(ours);
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            var theirs = (KeyboardKey)key;
            if (Keys.From(theirs) is not (not Key.None and var ours))
                continue;
            _held.Add((theirs, ours));
            Device.PressKey(ours);
        }
        // Releases come last: where raylib sees several things at once, Control may have gone up together with V.
        for (int i = _held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_held[i].Theirs))
                continue;
            Device.ReleaseKey(_held[i].Ours);
            _held.RemoveAt(i);
        }
        for (int rune = Raylib.GetCharPressed(); rune != 0; rune = Raylib.GetCharPressed())
            Device.Type(char.ConvertFromUtf32(rune));
    }

    // ---- what only a window can do ----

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

/// <summary>Says in one sentence for the player why the game cannot be drawn.</summary>
public sealed class WindowException(string message) : Exception(message);
