/*
 * Starts a client whose windows are bound to a TestModel. The constructor puts the contexts and
 * templates into an in-memory provider, binds the services that data binding needs and starts the
 * container. A test then opens a window with Show, changes Model, turns frames with Step and reads
 * labels with TextOf. TestSource hands the model to the interface under the name "Test". Static
 * state is replaced here too, so a stage must be disposed before another is made.
 */
namespace Korvo.Tests.UI;

using System.Text;
using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Protocol;
using Korvo.Tests.Engine;
using Korvo.Tests.Logging;
using Korvo.UI;

/// <summary>A client with nothing but its interface: windows are written by the test, and their data is a model of its own.</summary>
public sealed class BindingStage : IDisposable
{
    readonly IWorkerLane _before = Lanes.Content;
    readonly Files _files = new();

    public readonly Stage Stage = new();
    /// <summary>
    /// Recording starts before the body of the constructor runs, so messages from the setup are
    /// included.
    /// </summary>
    public readonly List<string> Log = LogRecorder.Start().Records;
    public readonly TestModel Model = new();

    /// <param name="contexts">What views can be bound to: "name" is the context, then the entries as in ContextData.</param>
    public BindingStage(object contexts, params (string Name, string Text)[] files)
    {
        Lanes.Content = new InlineWorkerLane();
        // The contexts become a file like the others, and therefore have to be added before the
        // provider is put in place.
        _files.Add("ContextData.json", Json.Write(contexts));
        foreach (var (name, text) in files) _files.Add(name, text);
        ContentSystem.Provider = _files;
        ContentSystem.AddLoader(new SpriteLoader());
        // Templates can use only components from the assembly of GameMessenger, not ones declared
        // in the tests.
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly)));

        var container = Game.Project = new Container();
        container.Install<CommonGameInstaller>();
        container.Bind<CacheDataController>().WithInterfaces();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>().WithInterfaces();
        container.Bind<CacheSource>().WithInterfaces();
        // The interface receives the same model object that the test holds, so changes made by the
        // test reach it directly.
        container.BindInstance(new TestSource(Model)).WithInterfaces();
        container.Bind<DataProvider>().WithInterfaces();
        container.Bind<ContextController>();
        container.Start();
    }

    public T Get<T>() => Game.Project.Resolve<T>();
    public void Step(int frames = 1, double seconds = 1 / 60.0) => Stage.Step(frames, seconds);

    /// <summary>Puts a template of the files into the canvas and turns frames until its lists and pictures are there.</summary>
    public SceneObject Show(string template)
    {
        var task = ResourceManager.Instance.Instantiate(template, new(Stage.Canvas.Transform));
        Step(6);
        // Stops a test here if the template was not loaded within six frames, rather than at a
        // later lookup.
        Assert.NotNull(task.Handle.Result);
        return task.Handle.Result;
    }

    public string TextOf(SceneObject window, string name) => window.FindBelow(name).Get<Label>().Text;

    public void Dispose()
    {
        Lanes.Content = _before;
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        Stage.Dispose();
    }

    /// <summary>
    /// Serves content from memory. The constructor of the stage adds all files before it makes this
    /// the provider.
    /// </summary>
    sealed class Files : IContentProvider
    {
        readonly Dictionary<string, byte[]> _bytes = [];
        readonly ContentPack _pack = new("test.bundle", 0, "", []);

        public ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;
        /// <summary>
        /// The key is the name without its extension, so "a.xml" and "a.svg" would share one entry
        /// and the later one would win.
        /// </summary>
        public void Add(string name, string text) => _bytes[Path.GetFileNameWithoutExtension(name)] = Encoding.UTF8.GetBytes(text);
        /// <summary>
        /// The kind is judged by the text, as the key has lost its extension. "&lt;Object" gives
        /// ".xml", while "&lt;svg" and JSON give ".txt". The first byte is read directly, so a file
        /// needs at least one character.
        /// </summary>
        public void Initialize() => Catalog = new(_bytes.Keys.Select(name => new ContentLocation(name, _bytes[name][0] == '<' && !_bytes[name].AsSpan().StartsWith("<svg"u8) ? ".xml" : ".txt", _pack, "")));
        public byte[] Read(ContentLocation location) => _bytes[location.PrimaryKey];
        public ContentFile ReadBuiltIn(string name) => null;
        public long MissingBytes(IReadOnlyCollection<ContentPack> packs) => 0;
        /// <summary>
        /// MissingBytes reports zero, so nothing should need a download. A call that comes here all
        /// the same fails the test visibly.
        /// </summary>
        public ContentTransfer Fetch(IReadOnlyCollection<ContentPack> packs, Action<Exception> done) => throw new InvalidOperationException();
        public void CancelDownloads() { }
        public IReadOnlyList<string> FindCatalogUpdates() => [];
        public void UpdateCatalogs(IReadOnlyCollection<string> names) { }
        public bool CleanCache(bool all) => false;
    }
}

/// <summary>"Test"</summary>
public sealed class TestSource(TestModel model) : IDataProviderSource
{
    public string SourceName => "Test";
    public object Object => model;
}

/// <summary>
/// Gold and IsOpen are reactive properties. The other members are plain fields, which cannot
/// announce a change themselves.
/// </summary>
public sealed class TestModel
{
    public readonly SpecialReactiveProperty<int> Gold = new(5);
    public readonly SpecialReactiveProperty<bool> IsOpen = new();
    public string Title = "First";
    public string Picture;
    public float Share = 0.25f;
    /// <summary>
    /// Typed as object, so that one list can mix things and runes.
    /// </summary>
    public List<object> Things = [];
}

/// <summary>
/// Records compare by value, so two things with the same name, count and icon are equal.
/// </summary>
public sealed record Thing(string Name, int Count, string Icon = null);
public sealed record Rune(string Name);
