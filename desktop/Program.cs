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
    /// <summary>For --picture: seconds until the people of the new town are in its streets.</summary>
    const double PictureDelay = 2;

    /// <summary>For --picture: without a town by then the game ends, as nobody may be there to close it.</summary>
    static readonly TimeSpan LongestWaitForPicture = TimeSpan.FromMinutes(3);

    /// <summary>How the system calls it when another program has a file for itself.</summary>
    static readonly int HeldByAnother =
        OperatingSystem.IsWindows() ? unchecked((int)0x80070020)
        : OperatingSystem.IsMacOS() ? 35
        : 11;

    /// <summary>What the runtime says when it cannot load a library, or what should have loaded it.</summary>
    static readonly string[] WordsOfDamage =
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
        // Whatever needs a library stands behind this line, so that a missing one is told.
        try
        {
            return Start(args);
        }
        catch (Exception e) when (TellsOfDamage(e))
        {
            string damage = e.GetBaseException().Message;
            Notice.Show($"A game file is missing or damaged. Please reinstall the game. ({damage})");
            return 1;
        }
        catch (Exception e)
            when (e is WindowException or ContentException or IOException or UnauthorizedAccessException)
        {
            Notice.Show(e.Message);
            return 1;
        }
    }

    static int Start(string[] args)
    {
        if (args.Contains("--help"))
        {
            Notice.Show(Options.Help, isError: false);
            return 0;
        }
        if (Options.Read(args, out string problem) is not { } options)
        {
            Notice.Show($"{problem} See --help.");
            return 2;
        }
        FindDamage();
        Play(options);
        return 0;
    }

    static void Play(Options options)
    {
        using var claim = Claim(options.Data);
        // Code that the last start needed is compiled ahead, on cores that would be idle.
        ProfileOptimization.SetProfileRoot(options.Data);
        ProfileOptimization.StartProfile("start.profile");
        using var server =
            options.Server == null
                ? new LocalServer(options.Content, options.Data, options.IsTestRealm, options.HasTutorial)
                : null;
        // Beside the opening of the window.
        Task.Run(() =>
            Array.ForEach(
                [typeof(ClientConfigs), typeof(ModelSettings), typeof(DynamicConfig), typeof(PlayerDTO)],
                Json.Prepare
            )
        );
        Clock.Source = new SteadyTime(TimeProvider.System);
        Folders.Data = options.Data;
        // First, so that it tells of damaged files too.
        VantorLog.AddLogLogic(new LogFile(Path.Combine(options.Data, "game.log")));
        Prefs.Open(Path.Combine(options.Data, "preferences.json"));
        EventRecorder.File = options.Events;
        AndroidLaunchImprove.Reached("SubsystemRegistration");

        Window.Refused = text => Notice.Show(text);
        using var window = new Window("Korvo", options.Width, options.Height);
        Window.ShowIcon(Path.Combine(AppContext.BaseDirectory, "korvo.ico"));
        AndroidLaunchImprove.Reached("AfterAssembliesLoaded");
        window.Shown += () => AndroidLaunchImprove.Reached("AfterFirstPicture");
        if (options.Picture == null)
        {
            Window.SuitScreen();
            Device.RestoreFullScreen();
        }
        using var painter = new WorldPainter();
        window.World = painter;
        using var game = new Game(window);
        if (server != null)
        {
            FirstPicture.ShowSoon();
            window.Run(game, () => server.IsDecided);
            if (!server.IsDecided)
                return; // The player did not want to wait.
        }
        string address = options.Server ?? server.AwaitAddress();
        using var speakers = new Speakers();
        AndroidLaunchImprove.Reached("BeforeSplashScreen");
        var client = new ClientApplication(Path.Combine(options.Content, "program"))
        {
            Server = address,
            IsUnattended = options.Picture != null,
        };
        client.Started += () => ProfileOptimization.StartProfile(null); // Ends the recording.
        bool isTownMissing = options.Picture != null;
        using var limit = isTownMissing ? new Timer(_ => Device.Quit()) : null;
        limit?.Change(LongestWaitForPicture, Timeout.InfiniteTimeSpan);
        if (options.Picture != null)
            client.Started += () =>
                Clock.After(
                    PictureDelay,
                    () =>
                    {
                        isTownMissing = false;
                        window.SavePicture(options.Picture);
                        Clock.Next(Device.Quit);
                    }
                );
        AndroidLaunchImprove.Reached("BeforeSceneLoad");
        var boot = client.Start();
        bool isDamaged = false;
        boot.Complete += () =>
        {
            AndroidLaunchImprove.Reached("AfterSceneLoad");
            // Without this scene there are no texts to say it with in the window.
            isDamaged = boot.Scene == null;
            if (isDamaged)
                Device.Quit();
        };
        // Logging out of the desktop, Ctrl+C and a closed terminal end the game like its own window does, with all
        // settings kept.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
        window.Run(game);
        if (isDamaged)
            throw new ContentException(
                $"The game's content is damaged ({options.Content}). Please reinstall the game."
            );

        if (isTownMissing)
            throw new WindowException($"The town didn't open. See {options.Data}/game.log for the reason.");

        static void Leave(PosixSignalContext signal)
        {
            signal.Cancel = true;
            Device.Quit();
        }
    }

    /// <summary>
    /// The program's own folder has lost something, perhaps to a scanner for viruses. Of the server's exceptions only the
    /// words arrive here, so the words count.
    /// </summary>
    static bool TellsOfDamage(Exception e) =>
        e is IOException && e.Message.Contains(AppContext.BaseDirectory)
        || Array.Exists(WordsOfDamage, e.ToString().Contains);

    /// <summary>
    /// Most files are missed only when the game has begun, and it would wait for ever for a server that lacks one. What
    /// players get therefore has a list of how long each is. On Linux, the script that starts the game has compared it.
    /// </summary>
    static void FindDamage()
    {
        string list = Path.Combine(AppContext.BaseDirectory, "sizes");
        if (OperatingSystem.IsLinux() || !File.Exists(list))
            return;
        string[] lines = File.ReadAllLines(list);
        if (lines.Length == 0)
            throw new IOException(list); // A full disk has left it so.
        foreach (string line in lines)
            if (line.Split(' ', 2) is [var size, var name])
            {
                var file = new FileInfo(Path.Combine(AppContext.BaseDirectory, name));
                // A link has a length of its own, and who signs programs anew for his Mac changes theirs.
                if ($"{file.Length}" != size && file.LinkTarget == null && !OperatingSystem.IsMacOS())
                    throw new IOException(file.FullName);
            }
    }

    /// <summary>Keeps other games out of the folder: two would overwrite each other's settings.</summary>
    static FileStream Claim(string folder)
    {
        string file = Path.Combine(folder, "game.lock");
        try
        {
            Directory.CreateDirectory(folder);
            return new(file, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException e) when (e.HResult == HeldByAnother)
        {
            throw new IOException("Korvo is already running.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The game can't use its folder {folder}. ({e.Message})", e);
        }
    }
}
