namespace Korvo.Desktop;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;

public static class Program
{
    /// <summary>Seconds in which the town comes to life.</summary>
    const double PictureDelay = 2;

    public static int Main(string[] args)
    {
        if (args.Contains("--help"))
        {
            Console.WriteLine(Options.Help);
            return 0;
        }
        if (Options.Read(args, out string problem) is not { } options)
        {
            Console.Error.WriteLine($"{problem} See --help.");
            return 2;
        }
        try
        {
            Play(options);
            return 0;
        }
        catch (Exception e) when (e is WindowException or ContentException or IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    static void Play(Options options)
    {
        Directory.CreateDirectory(options.Data);
        Folders.Data = options.Data;
        Prefs.Open(Path.Combine(options.Data, "preferences.json"));
        EventRecorder.File = options.Events;
        VantorLog.AddLogLogic(new LogFile(Path.Combine(options.Data, "game.log")));

        using var window = new Window("Korvo", options.Width, options.Height);
        using var server = options.Server == null ? LocalServer.Start(options.Content, options.Data) : null;
        using var painter = new WorldPainter();
        window.World = painter;
        using var speakers = new Speakers();
        using var game = new Game(window);
        var client = new ClientApplication(Path.Combine(options.Content, "program"))
        {
            Server = options.Server ?? server.Address,
            IsUnattended = options.Picture != null,
        };
        if (options.Picture != null) client.Started += () => Clock.After(PictureDelay, () =>
        {
            window.SavePicture(options.Picture);
            Clock.Next(Device.Quit);
        });
        client.Start();
        window.Run(game);
    }
}
