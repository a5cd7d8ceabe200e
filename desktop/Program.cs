namespace Korvo.Desktop;

using Korvo.Core;
using Korvo.Engine;

public static class Program
{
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
            Logging.EventRecorder.File = options.Events;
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
        Prefs.Open();
        Skin.Load();
        using var window = new Window("Korvo", options.Width, options.Height);
        using var server = options.Server == null ? LocalServer.Start(options.Content, options.Data) : null;
        using var painter = new WorldPainter();
        window.World = painter;
        using var game = new Game(window);
        ContentSystem.Provider = new PackProvider(Path.Combine(options.Content, "program"), options.Data);
        ContentSystem.AddLoader(new WorldLoader());
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly)));
        ContentSystem.InternalIdTransform = id => id.Replace("%need_replace%", $"{server.Address}/content");
        ContentSystem.ExceptionHandler += (handle, error) => Console.Error.WriteLine($"{handle.DebugName}: {error.Message}");
        Game.Project = new Container();
        Game.Project.Bind<GameMessenger>();
        ContentSystem.LoadScene("Scene_City_View");
        ContentSystem.LoadScene("Scene_City", SceneLoadMode.Additive).Completed += _ => Clock.After(2, () =>
        {
            if (options.Picture == null) return;
            window.SavePicture(options.Picture);
            Clock.After(0.5, () => Environment.Exit(0));
        });
        window.Run(game);
    }
}
