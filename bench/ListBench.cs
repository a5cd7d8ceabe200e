namespace Korvo.Bench;

using Korvo.App;
using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.UI;

/// <summary>Measures a grid of item slots, six in a row, while it opens and while it scrolls from end to end.</summary>
public static class ListBench
{
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 60.0);
    static readonly string[] Icons = ["sword", "axe", "bow", "staff", "helmet", "ring", "boots"];
    static readonly string[] Rarities = ["common", "uncommon", "rare", "epic", "legendary"];

    sealed record Thing(string Icon, string Rarity, int Level);

    sealed class Source : IDataProviderSource
    {
        public List<Thing> Things;

        public string SourceName => "Bench";
        public object Object => this;
    }

    public static void Run()
    {
        string folder = Directory.CreateTempSubdirectory("korvo-bench-").FullName;
        string ui = Path.Combine(ContentBuilder.Program.FindContentFolder(), "ui");
        WriteContent(folder, ui);
        UiTheme.Load();
        ContentSystem.Provider = new FolderProvider(folder, ui);
        ContentSystem.AddLoader(new SpriteLoader());
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly)));
        MeasureLists("not drawn", renderer: null);
        using (var window = new Window("bench"))
            MeasureLists("drawn", window);
        Directory.Delete(folder, true);
    }

    static void WriteContent(string folder, string ui)
    {
        foreach (string item in new[] { "BenchSlot", "BenchBare" })
            File.WriteAllText(
                Path.Combine(folder, item + "s.xml"),
                $"""
                <Box is="ContextDataViewModel" style="vellum" rect="center 1200x774">
                  <ScrollGrid data="@Bench.Things" item="{item}" columns="6" cell="162 162" spacing="27 21" padding="36 27"/>
                </Box>
                """
            );
        File.WriteAllText(
            Path.Combine(folder, "BenchSlot.xml"),
            """<Slot is="SubDataViewModel Button" picture="@Icon" rarity="@Rarity" level="@Level"/>"""
        );
        File.WriteAllText(Path.Combine(folder, "BenchBare.xml"), """<Object is="SubDataViewModel"/>""");

        // The game reads the data paths of the templates from these JSON files.
        var output = new ContentOutput();
        var templates = Directory
            .GetFiles(folder)
            .Concat(Directory.GetFiles(Path.Combine(ui, "widgets"), "*.xml", SearchOption.AllDirectories));
        new BindingStep().Build([.. templates.Select(file => new SourceFile(Path.GetFileName(file), file))], output);
        foreach (var (path, bytes) in output.Files.Where(file => file.Key.EndsWith(".json")))
            File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(path)), bytes);
    }

    static void MeasureLists(string description, IRenderer renderer)
    {
        using var game = new Game(renderer);
        var source = new Source();
        var container = new Container();
        Game.GlobalContainer = container;
        container.Install<CommonGameInstaller>();
        container.Install<InitialResourcesInstaller>();
        container.Bind<CacheDataController>();
        container.Bind<SpriteController>().WithInterfaces();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>();
        container.BindInstance<IDataProviderSource>(source);
        container.Bind<DataProvider>().WithInterfaces();
        container.Bind<ContextController>();
        container.Start();
        var canvas = new SceneObject("canvas", parent: null, isUi: true);
        canvas.AddComponent<Canvas>();

        Console.WriteLine($"  {description}");
        var lists = new[] { ("BenchSlots", 100), ("BenchSlots", 100), ("BenchSlots", 10_000), ("BenchBares", 10_000) };
        foreach (var (template, count) in lists)
        {
            source.Things =
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(i => new Thing(Icons[i % Icons.Length], Rarities[i % Rarities.Length], i % 60)),
            ];
            var task = ResourceManager.Instance.Instantiate(template, new(canvas.Transform));
            while (!task.Handle.IsDone)
                game.Step(FrameTime);
            var list = task.Handle.Result.GetComponentInChildren<GridCarouselDataView>();
            MeasureFrames(game, $"{count} {template[5..].ToLowerInvariant()} open", () => !list.IsAllLoaded);
            Console.WriteLine(
                $"      with {list.Object.GetComponentsInChildren<UICarouselPoolMediator>().Length} elements"
            );
            if (count > 100)
                MeasureScrolling(game, list.GetComponent<ScrollView>());
            task.Release();
        }
    }

    /// <summary>Scrolls as fast as after a hard swipe. The pool of elements is filled before the measurement.</summary>
    static void MeasureScrolling(Game game, ScrollView view)
    {
        const float distancePerFrame = 120;
        const float distanceToFillPool = 60 * distancePerFrame;
        while (ScrollFurther() < distanceToFillPool)
            game.Step(FrameTime);
        GC.Collect(); // Removes garbage that the list did not cause.
        MeasureFrames(
            game,
            "scroll to the end",
            isRunning: () => ScrollFurther() < view.Content.Height - view.VisibleRect.Height
        );

        float ScrollFurther()
        {
            view.Content.AnchoredPosition += new System.Numerics.Vector2(0, distancePerFrame);
            return view.Content.AnchoredPosition.Y;
        }
    }

    static void MeasureFrames(Game game, string name, Func<bool> isRunning)
    {
        var times = new List<double>(10_000);
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (double start = UiBench.GetThreadTime(); isRunning(); start = UiBench.GetThreadTime())
        {
            game.Step(FrameTime);
            times.Add(UiBench.GetThreadTime() - start);
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        times.Sort();
        Console.WriteLine(
            $"    {name, -20} {times.Count, 5} frames: median {times[times.Count / 2]:0.00} ms, 99 % {times[times.Count * 99 / 100]:0.00}, "
                + $"worst {times[^1]:0.00}; {bytes / times.Count} bytes a frame"
        );
    }
}
