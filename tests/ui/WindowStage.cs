/*
 * Runs a game on templates that the constructor writes into a temporary folder. The constructor
 * also replaces the static content lane and provider, adds the loaders, installs the services and
 * ends with OpenScene, which supplies the canvas. A test then calls Run to load a navigation graph
 * and drives it with Raise and Step. Because static state is replaced, one stage has to be
 * disposed before the next is made.
 */
namespace Korvo.Tests.UI;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

/// <summary>A scene with a canvas for windows and a navigation graph, from templates that a test writes.</summary>
public sealed class WindowStage : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-windows-").FullName;
    /// <summary>
    /// Field initialisers run before the constructor replaces the lane, so this holds the previous
    /// one for Dispose to put back.
    /// </summary>
    readonly IWorkerLane _before = Lanes.Content;

    public readonly Game Game;
    public readonly List<string> Faults = [];

    public WindowStage(params (string File, string Text)[] content)
    {
        foreach (var (file, text) in content) File.WriteAllText(Path.Combine(_folder, file), text);
        Lanes.Content = new InlineWorkerLane();
        Game = new Game();
        // The full name is needed because the field Faults hides the class of that name in here.
        Korvo.Engine.Faults.Reported += (e, during) => Faults.Add($"{during}: {e.Message}");
        ContentSystem.Provider = new FolderProvider(_folder);
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(BaseWindow).Assembly, typeof(WindowStage).Assembly)));
        ContentSystem.AddLoader(new NavigationGraph.Loader());

        Container = Game.Project = new Container();
        new CommonGameInstaller().Install(Container);
        new InitialResourcesInstaller().Install(Container);
        Container.Start();
        Bus = Container.Resolve<UIMessenger>();
        OpenScene();
    }

    public Container Container { get; }
    public UIMessenger Bus { get; }
    public ViewCreator Creator { get; private set; }

    /// <summary>A new scene with a canvas of its own.</summary>
    public void OpenScene()
    {
        if (Scenes.Find("Scene") is { } old) Scenes.Unload(old);
        Scenes.Create("Scene");
        var canvas = new SceneObject("SceneCanvas", null, isUi: true);
        canvas.Add<Canvas>();
        canvas.Add<SceneCanvas>();
        Creator = canvas.Add<ViewCreator>();
    }

    public NavGraph Run(string graph)
    {
        // As in the game, the graph outlives all scenes.
        var holder = new SceneObject("Graph");
        Scenes.Move(holder, Scenes.Persistent);
        var handle = ContentSystem.Instantiate(graph, new(holder.Transform));
        // Loading gets at most ten frames, which is 0.2 seconds of game time at the default step.
        for (int i = 0; i < 10 && !handle.IsDone; i++) Step();
        Raise("SceneLoadComplete@Scene");
        return handle.Result.Get<NavigationGraph>().Graph;
    }

    public void Raise(string message) => Bus.RaiseEvent(new UIMessage(message));

    public void Step(int frames = 1, double seconds = 0.02)
    {
        for (int i = 0; i < frames; i++) Game.Step(TimeSpan.FromSeconds(seconds));
    }

    public void Dispose()
    {
        // The folder is deleted last, after the game and the content system that read from it have
        // been shut down.
        Game.Dispose();
        Lanes.Content = _before;
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        Directory.Delete(_folder, true);
    }
}
