/*
 * Runs the game loop with only the services that the interface needs, so that a test can show a
 * template with its own models. The constructor sets up the content system, the game, the
 * container and a canvas, in that order; then Show adds templates and Step runs frames. Much of
 * this state is static, so only one stage can be in use at a time, and it has to be disposed
 * before the next one is created.
 */
namespace Korvo.Tests.UI;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Tests.Logging;
using Korvo.UI;

/// <summary>A client with nothing but its interface, and with models that the test brings.</summary>
public sealed class InterfaceStage : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so this holds the lane from before the
    /// stage replaced it.
    /// </summary>
    readonly IWorkerLane _before = Lanes.Content;
    readonly Game _game;

    public readonly RecordedFaults Faults;
    public readonly List<string> Log = LogRecorder.Start().Records;

    public InterfaceStage(IContentProvider content, IRenderer renderer, params IDataProviderSource[] models)
    {
        Lanes.Content = new InlineWorkerLane();
        ContentSystem.Provider = content;
        ContentSystem.AddLoader(new SpriteLoader());
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly)));
        _game = new Game(renderer);
        Faults = [];

        var container = Game.Project = new Container();
        container.Install<CommonGameInstaller>();
        container.Bind<CacheDataController>().WithInterfaces();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>().WithInterfaces();
        container.Bind<CacheSource>().WithInterfaces();
        // The models are bound before the container starts, so they cannot be added to a stage
        // later.
        foreach (var model in models) container.BindInstance(model);
        container.Bind<DataProvider>().WithInterfaces();
        container.Bind<ContextController>();
        container.Start();
        // Get resolves from Game.Project, so this works only after the container has been assigned
        // and started.
        Get<CacheDataController>().LoadCacheData();

        Canvas = new SceneObject("Canvas", null, isUi: true);
        Canvas.Add<Canvas>();
    }

    public SceneObject Canvas { get; }

    public T Get<T>() => Game.Project.Resolve<T>();

    public void Step(int frames = 1, double seconds = 1 / 60.0)
    {
        for (int i = 0; i < frames; i++) _game.Step(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Puts a template into the canvas and turns frames until its lists and pictures are there.</summary>
    public SceneObject Show(string template)
    {
        var task = ResourceManager.Instance.Instantiate(template, new(Canvas.Transform));
        // Eight frames are the limit: a template that takes longer fails the assertion below.
        Step(8);
        Assert.NotNull(task.Handle.Result);
        return task.Handle.Result;
    }

    /// <summary>
    /// Ends the game first, then puts back the static state that the constructor changed.
    /// </summary>
    public void Dispose()
    {
        _game.Dispose();
        Lanes.Content = _before;
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
    }
}

/// <summary>A model under any name.</summary>
public sealed record TestSource(string SourceName, object Object) : IDataProviderSource;
