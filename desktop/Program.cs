namespace Korvo.Desktop;

using System.Runtime;
using System.Runtime.InteropServices;
using Korvo.App;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

public static class Program
{
    /// <summary>For --picture: seconds until the citizens are in the streets of the new town.</summary>
    const double PictureDelay = 2;

    /// <summary>For --picture: if the town has not opened by then, the game ends by itself.</summary>
    static readonly TimeSpan PictureTimeout = TimeSpan.FromMinutes(3);

    /// <summary>The system's error code for a file that another program has locked.</summary>
    static readonly int SharingViolation =
        OperatingSystem.IsWindows() ? unchecked((int)0x80070020)
        : OperatingSystem.IsMacOS() ? 35
        : 11;

    /// <summary>Parts of the runtime's messages when a library is missing or damaged.</summary>
    static readonly string[] DamageMessages =
    [
        "Could not load file or assembly",
        "Unable to load shared library",
        "Unable to load DLL",
        nameof(BadImageFormatException),
        nameof(TypeInitializationException),
        "SQLitePCL.raw.SetProvider",
    ];

    public static int Main(string[] args)
    {
        // All code that needs libraries is called from here, so that a missing one is reported.
        try
        {
            return Run(args);
        }
        catch (Exception e) when (IsCausedByDamagedFiles(e))
        {
            string damage = e.GetBaseException().Message;
            StartupMessage.Show($"A game file is missing or damaged. Please reinstall the game. ({damage})");
            return 1;
        }
        catch (Exception e)
            when (e is WindowException or ContentException or IOException or UnauthorizedAccessException)
        {
            StartupMessage.Show(e.Message);
            return 1;
        }
    }

    static int Run(string[] args)
    {
        if (args.Contains("--help"))
        {
            StartupMessage.Show(CommandLineOptions.Help, isError: false);
            return 0;
        }
        if (CommandLineOptions.Parse(args, out string problem) is not { } options)
        {
            StartupMessage.Show($"{problem} See --help.");
            return 2;
        }
        VerifyInstalledFiles();
        RunGame(options);
        return 0;
    }

    static void RunGame(CommandLineOptions options)
    {
        using var claim = LockDataFolder(options.DataFolder);

        // Compiles in the background the code that the last start has needed.
        ProfileOptimization.SetProfileRoot(options.DataFolder);
        ProfileOptimization.StartProfile("start.profile");

        using var server =
            options.ServerUrl == null
                ? new LocalServer(options.ContentFolder, options.DataFolder, options.IsTestRealm, options.HasTutorial)
                : null;
        // Prepares the largest records in the background, while the window opens.
        Task.Run(() =>
            Array.ForEach(
                [typeof(ClientConfigs), typeof(ModelSettings), typeof(DynamicConfig), typeof(PlayerDTO)],
                Json.PrepareContracts
            )
        );

        Clock.WallClock = new SteadyTime(TimeProvider.System);
        Folders.Data = options.DataFolder;
        // The log comes first, so that problems with the other files are logged.
        VantorLog.AddLogLogic(new LogFile(Path.Combine(options.DataFolder, "game.log")));
        Prefs.Load(Path.Combine(options.DataFolder, "preferences.json"));
        EventRecorder.File = options.EventFile;
        AndroidLaunchImprove.LogStage("SubsystemRegistration");

        Window.OnOpenFailed = text => StartupMessage.Show(text);
        using var window = new Window("Korvo", options.Width, options.Height);
        window.SetIcon(Path.Combine(AppContext.BaseDirectory, "korvo.ico"));
        AndroidLaunchImprove.LogStage("AfterAssembliesLoaded");
        window.Shown += () => AndroidLaunchImprove.LogStage("AfterFirstPicture");
        bool takesPicture = options.PictureFile != null;
        if (!takesPicture)
        {
            window.FitToScreen();
            Device.RestoreFullScreen();
        }

        using var painter = new WorldPainter();
        window.World = painter;
        using var game = new Game(window);
        if (server != null)
        {
            SplashScreen.ShowAfterDelay();
            window.Run(game, () => server.HasStartedOrFailed);
            if (!server.HasStartedOrFailed)
                return; // The player has closed the window.
        }

        string address = options.ServerUrl ?? server.WaitForAddress();
        using var speakers = new AudioOutput();
        AndroidLaunchImprove.LogStage("BeforeSplashScreen");
        var client = new ClientApplication(Path.Combine(options.ContentFolder, "program"), server?.ContentFolder)
        {
            Server = address,
            IsUnattended = takesPicture,
        };
        client.Started += () => ProfileOptimization.StartProfile(null); // Stops recording the code for the next start.

        bool isPictureMissing = takesPicture;
        using var limit = takesPicture ? new Timer(_ => Device.Quit()) : null;
        limit?.Change(PictureTimeout, Timeout.InfiniteTimeSpan);
        if (takesPicture)
            client.Started += () =>
                Clock.After(
                    PictureDelay,
                    () =>
                    {
                        isPictureMissing = false;
                        window.SaveScreenshot(options.PictureFile);
                        Clock.NextFrame(Device.Quit);
                    }
                );

        AndroidLaunchImprove.LogStage("BeforeSceneLoad");
        var boot = client.Start();
        bool isDamaged = false;
        boot.Complete += () =>
        {
            AndroidLaunchImprove.LogStage("AfterSceneLoad");
            // Without this scene, the window cannot show texts. So it is closed, and the message is shown afterwards.
            isDamaged = boot.Scene == null;
            if (isDamaged)
                Device.Quit();
        };

        // Logging out, Ctrl+C and closing the terminal end the game like closing its window, so that all settings are
        // saved.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
        window.Run(game);

        if (isDamaged)
            throw new ContentException(
                $"The game's content is damaged ({options.ContentFolder}). Please reinstall the game."
            );

        if (isPictureMissing)
            throw new WindowException($"The town didn't open. See {options.DataFolder}/game.log for the reason.");

        static void Leave(PosixSignalContext signal)
        {
            signal.Cancel = true;
            Device.Quit();
        }
    }

    /// <summary>
    /// Whether an error was caused by missing game files, for example because of a virus scanner. Checks the message
    /// and not the type, because the server's exceptions arrive here only as text.
    /// </summary>
    static bool IsCausedByDamagedFiles(Exception e) =>
        e is IOException && e.Message.Contains(AppContext.BaseDirectory)
        || Array.Exists(DamageMessages, e.ToString().Contains);

    /// <summary>
    /// Checks the sizes of all game files. Otherwise most missing files would only be noticed during the game, and a
    /// server with a missing file would keep the game waiting for ever. Only the packaged game has a list of sizes. On
    /// Linux, the script that starts the game has checked them already.
    /// </summary>
    static void VerifyInstalledFiles()
    {
        string list = Path.Combine(AppContext.BaseDirectory, "sizes");
        if (OperatingSystem.IsLinux() || !File.Exists(list))
            return;
        string[] lines = File.ReadAllLines(list);
        if (lines.Length == 0)
            throw new IOException(list); // A full disk can leave the list empty.
        foreach (string line in lines)
            if (line.Split(' ', 2) is [var size, var name])
            {
                var file = new FileInfo(Path.Combine(AppContext.BaseDirectory, name));
                bool hasOtherSize = $"{file.Length}" != size; // throws an exception if the file is missing
                // Ignored for links, and on a Mac, where signing the programs again has changed their length.
                if (hasOtherSize && file.LinkTarget == null && !OperatingSystem.IsMacOS())
                    throw new IOException(file.FullName);
            }
    }

    /// <summary>Locks the folder, because two games would overwrite each other's settings.</summary>
    static FileStream LockDataFolder(string folder)
    {
        string file = Path.Combine(folder, "game.lock");
        try
        {
            Directory.CreateDirectory(folder);
            return new(file, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException e) when (e.HResult == SharingViolation)
        {
            throw new IOException("Korvo is already running.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The game can't use its folder {folder}. ({e.Message})", e);
        }
    }
}
