namespace Korvo.Bench;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Measures the scene tree, layouts and templates without a window.</summary>
public static class SceneBench
{
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 60.0);

    sealed class Walker : Component
    {
        public int Steps;

        protected override void Frame() => Steps++;
    }

    public static void Run()
    {
        using (var game = new Game())
        {
            Measure.Compare(200, ("an empty frame", () => game.Step(FrameTime)));
            for (int i = 0; i < 10_000; i++)
                new SceneObject("walker").AddComponent<Walker>();
            Measure.Compare(200, ("10,000 objects that run each frame", () => game.Step(FrameTime)));
        }
        using (var game = new Game())
            MeasureLayout(game);
        using (var game = new Game())
            MeasureTemplate(game);
    }

    static void MeasureLayout(Game game)
    {
        var canvas = CreateUiObject("canvas", parent: null);
        canvas.AddComponent<Canvas>();
        var elements = new List<LayoutElement>();
        for (int c = 0; c < 40; c++)
        {
            var column = CreateUiObject("column", canvas);
            column.AddComponent<Column>();
            for (int i = 0; i < 50; i++)
                elements.Add(CreateUiObject("element", column).AddComponent<LayoutElement>());
        }
        int one = 0;
        int all = 0;
        Measure.Compare(
            200,
            ("2,000 elements, nothing changed", () => game.Step(FrameTime)),
            (
                "2,000 elements, one changed",
                () =>
                {
                    elements[700].PreferredHeight = 20 + one++ % 2;
                    game.Step(FrameTime);
                }
            ),
            (
                "2,000 elements, all changed",
                () =>
                {
                    all++;
                    foreach (var e in elements)
                        e.PreferredHeight = 30 + all % 2;
                    game.Step(FrameTime);
                }
            )
        );
    }

    static void MeasureTemplate(Game game)
    {
        const string Large = "TwoWorkshops";
        UiTheme.Load();
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.Bind<GameMessenger>();
        var files = Directory
            .GetFiles(Path.Combine(AppContext.BaseDirectory, "ui"), "*.xml", SearchOption.AllDirectories)
            .ToDictionary(Path.GetFileNameWithoutExtension);
        var library = new TemplateLibrary(
            new ComponentTypes(typeof(GameMessenger).Assembly),
            name =>
            {
                if (name == Large)
                    return new(name, "<Object><Craft/><Craft/></Object>");
                return files.TryGetValue(name, out string file) ? new(file, File.ReadAllText(file)) : null;
            }
        );
        var canvas = CreateUiObject("canvas", parent: null);
        canvas.AddComponent<Canvas>();

        SceneObject window = null;
        long start = System.Diagnostics.Stopwatch.GetTimestamp();
        window = library.FindTemplate(Large).Instantiate(new(canvas.Transform));
        int count = window.GetComponentsInChildren<Transform>().Length;
        Console.WriteLine(
            $"  a window of {count} objects, the first time    {System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds:0.0} ms"
        );
        Measure.Compare(
            100,
            (
                $"a window of {count} objects, built again",
                () =>
                {
                    window.Destroy();
                    window = library.FindTemplate(Large).Instantiate(new(canvas.Transform));
                }
            )
        );
    }

    static SceneObject CreateUiObject(string name, SceneObject parent) => new(name, parent?.Transform, isUi: true);
}
