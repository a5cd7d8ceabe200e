namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.Settings;
using Korvo.UI;

/// <summary>
/// The entry point of the client, for the program and for tests. The engine must already run. After the start, the
/// engine's frames drive the client. A restart uses the same instance.
/// </summary>
public sealed class ClientApplication
{
    public const string BootScene = "Bootstrap";

    /// <summary>
    /// The loader of templates. It is shared by all clients of this process, because it caches the templates.
    /// </summary>
    static readonly TemplateLoader Templates = new(new ComponentTypes(typeof(ClientApplication).Assembly));

    /// <summary>True during a restart, until the old services are disposed.</summary>
    internal bool IsRestarting { get; private set; }

    /// <param name="content">The folder with the content that belongs to the program.</param>
    /// <param name="serverContent">
    /// The folder with the content of the game's own server, which then need not be downloaded. Null for any other
    /// server.
    /// </param>
    public ClientApplication(string content, string serverContent = null)
    {
        ContentSystem.Provider = new PackProvider(content, Folders.Data, serverFolder: serverContent);
        ContentSystem.AddLoader(new WorldLoader());
        ContentSystem.AddLoader(new SpriteLoader());
        ContentSystem.AddLoader(new FontAsset.Loader());
        ContentSystem.AddLoader(Templates);
        ContentSystem.AddLoader(new NavigationGraph.Loader());
        UiTheme.Load();
        _ = ResourceManager.Instance; // Its constructor adds the loader for configurations.
    }

    /// <summary>The address of a server to use instead of the configured one, such as "http://HOST:PORT".</summary>
    public string Server { get; init; }

    /// <summary>If true, the client itself answers all questions that the start asks.</summary>
    public bool IsUnattended { get; init; }

    /// <summary>Raised when the start is complete, also after each restart.</summary>
    public event Action Started;

    /// <summary>Creates the services and loads the boot scene, which starts everything else.</summary>
    public ISceneLoadInfo Start()
    {
        RecreateServices();
        return Game.GlobalContainer.Resolve<SceneManager>().LoadScene(BootScene, SceneLoadMode.Single, activate: true);
    }

    /// <summary>Marks the start of a restart. Returns false if one is already running.</summary>
    internal bool BeginRestart()
    {
        if (IsRestarting)
            return false;
        IsRestarting = true;
        return true;
    }

    /// <summary>Destroys everything that the client has created, and creates the project's services again.</summary>
    internal void RecreateServices()
    {
        Game.Clear();
        IsRestarting = false;

        var project = new Container();
        Game.GlobalContainer = project;
        project.BindInstance(this);
        project.Install<CommonInstaller>();
        project.Install<CommonGameInstaller>();
        project.Install<DataProviderInstaller>();
        project.Install<SocialInstaller>();
        project.Install<LogsInstaller>();
        project.Install<InputInstaller>();
        project.Install<InitialResourcesInstaller>();

        // Changes the addresses in the configuration as soon as it is loaded.
        if (Server != null)
            project.Resolve<SpecialReactiveProperty<GameConfig>>().OnlySubscribe(config => config.UseServer(Server));
        if (IsUnattended)
            project.Bind<NewGuestAutomation>().WithInterfaces();
        project.Resolve<GameMessenger>().Subscribe<InitialCompleteSignal>(_ => Started?.Invoke());
        project.Start();
    }
}
