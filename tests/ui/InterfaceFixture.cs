namespace Korvo.Tests.UI;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.UI;

/// <summary>A client that has only its interface, with models from the test.</summary>
public sealed class InterfaceFixture : IDisposable
{
    readonly IWorkQueue _before = AsyncServices.Content;
    readonly Game _game;

    public readonly RecordedFaults Faults;
    public readonly List<string> Log = LogRecorder.StartRecording().Records;

    public InterfaceFixture(IContentProvider content, IRenderer renderer, params IDataProviderSource[] models)
    {
        AsyncServices.Content = new InlineWorkQueue();
        // The loader of an earlier test would not know the components of this test, and its resource manager would no
        // longer report missing content.
        ContentSystem.ResetToDefaults();
        ResourceManager.Reset();
        ContentSystem.Provider = content;
        ContentSystem.AddLoader(new SpriteLoader());
        ContentSystem.AddLoader(new FontAsset.Loader());
        ContentSystem.AddLoader(
            new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly, typeof(InterfaceFixture).Assembly))
        );
        ContentSystem.AddLoader(new NavigationGraph.Loader());
        _game = new Game(renderer);
        Faults = [];

        var container = new Container();
        Game.GlobalContainer = container;
        container.Install<CommonGameInstaller>();
        container.Install<InputInstaller>();
        container.Install<InitialResourcesInstaller>();
        container.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).WithInterfaces();
        container.Bind<SpecialReactiveProperty<LoadingWindow>>(_ => new()).WithInterfaces();
        container.Bind<SpecialReactiveProperty<Korvo.Settings.GameConfig>>(_ => new()).WithInterfaces();
        container.Bind<TransformsController>().WithInterfaces();
        container.Bind<NotificationController>().WithInterfaces();
        container.Bind<Korvo.Presentation.FlyResourceController>();
        container.BindInstance(new Korvo.Game.Shop.ShopStorage(null, null, null));
        container.Bind<CacheDataController>().WithInterfaces();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>().WithInterfaces();
        container.Bind<CacheSource>().WithInterfaces();
        foreach (var model in models)
            container.BindInstance(model);
        container.Bind<DataProvider>().WithInterfaces();
        container.Bind<ContextController>();
        container.Start();
        GetService<CacheDataController>().LoadCacheData();

        OpenScene();
    }

    /// <summary>The parent of all windows.</summary>
    public SceneObject Canvas { get; private set; }

    public T GetService<T>() => Game.GlobalContainer.Resolve<T>();

    public void SendMessage(string message) => GetService<UIMessenger>().Raise(message);

    /// <summary>Opens a new scene in place of the last one.</summary>
    public void OpenScene()
    {
        if (Scenes.Find("Scene") is { } old)
            Scenes.Unload(old);
        Scenes.Create("Scene");
        Canvas = new SceneObject("Canvas", null, isUi: true);
        Canvas.AddComponent<Canvas>();
        Canvas.AddComponent<SceneCanvas>();
        Canvas.AddComponent<ViewCreator>();
        SendMessage("SceneLoadComplete@Scene");
    }

    /// <summary>Loads a navigation graph, which then decides what is shown. It stays when the scene changes.</summary>
    public NavGraph LoadNavigationGraph(string graph)
    {
        var holder = new SceneObject("Graph");
        Scenes.MoveObject(holder, Scenes.Persistent);
        var handle = ContentSystem.Instantiate(graph, new(holder.Transform));
        while (!handle.IsDone)
            Step();
        return handle.Result.GetComponent<NavigationGraph>().Graph;
    }

    public void Step(int frames = 1, double seconds = 1 / 60.0)
    {
        for (int i = 0; i < frames; i++)
            _game.Step(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Adds a template to the canvas, and runs frames until its lists and pictures are loaded.</summary>
    public SceneObject ShowTemplate(string template)
    {
        var task = ResourceManager.Instance.Instantiate(template, new(Canvas.Transform));
        Step(8);
        Assert.NotNull(task.Handle.Result);
        return task.Handle.Result;
    }

    public void Dispose()
    {
        _game.Dispose();
        AsyncServices.Content = _before;
        ContentSystem.ResetToDefaults();
        ResourceManager.Reset();
    }
}

/// <summary>A model with any name.</summary>
public sealed record TestSource(string SourceName, object Object) : IDataProviderSource;
