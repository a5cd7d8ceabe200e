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
/// The client as the program and the tests start it. The engine must run and know the player's folder; from then on the
/// client lives by the game's frames, through every restart.
/// </summary>
public sealed class ClientApplication
{
    public const string BootScene = "Bootstrap";

    /// <summary>What it has read serves every client of this process.</summary>
    static readonly TemplateLoader Templates = new(new ComponentTypes(typeof(ClientApplication).Assembly));

    /// <summary>The old services are being taken apart; the new ones do not exist yet.</summary>
    internal bool IsRestarting { get; private set; }

    /// <param name="content">The folder with the content that came with the program.</param>
    public ClientApplication(string content)
    {
        ContentSystem.Provider = new PackProvider(content, Folders.Data);
        ContentSystem.AddLoader(new WorldLoader());
        ContentSystem.AddLoader(new SpriteLoader());
        ContentSystem.AddLoader(new FontAsset.Loader());
        ContentSystem.AddLoader(Templates);
        ContentSystem.AddLoader(new NavigationGraph.Loader());
        Skin.Load();
        _ = ResourceManager.Instance;
    }

    /// <summary>Another server than the one that the content names, as "http://HOST:PORT".</summary>
    public string Server { get; init; }

    /// <summary>Nobody is there to answer what the start asks.</summary>
    public bool IsUnattended { get; init; }

    /// <summary>The player stands in the game. This happens again after every restart.</summary>
    public event Action Started;

    /// <summary>Builds the services and opens the boot scene, which does the rest.</summary>
    public ISceneLoadInfo Start()
    {
        Build();
        return Game.Project.Resolve<SceneManager>().LoadScene(BootScene, SceneLoadMode.Single, true);
    }

    /// <summary>False while a restart is on its way already.</summary>
    internal bool BeginRestart()
    {
        if (IsRestarting)
            return false;
        IsRestarting = true;
        return true;
    }

    /// <summary>Ends everything that the client has made, and makes the project's services anew.</summary>
    internal void Build()
    {
        Game.Clear();
        IsRestarting = false;
        var project = new Container();
        Game.Project = project;
        project.BindInstance(this);
        project.Install<CommonInstaller>();
        project.Install<CommonGameInstaller>();
        project.Install<DataProviderInstaller>();
        project.Install<SocialInstaller>();
        project.Install<LogsInstaller>();
        project.Install<InputInstaller>();
        project.Install<InitialResourcesInstaller>();
        if (Server != null)
            project.Resolve<SpecialReactiveProperty<GameConfig>>().OnlySubscribe(config => config.UseServer(Server));
        if (IsUnattended)
            project.Bind<Newcomer>().WithInterfaces();
        project.Resolve<GameMessenger>().Subscribe<InitialCompleteSignal>(_ => Started?.Invoke());
        project.Start();
    }
}
