/*
 * Builds a small window from generated templates, binds it to a model in memory and times whole
 * game frames after different changes. Run writes the templates and the context description to a
 * temporary folder and registers that folder as content before the game starts. MeasureBindings
 * then sets up the container, loads the window by stepping frames, and compares single changes,
 * full reads and list updates. The names in the model, the templates and the JSON must agree,
 * because they are connected only by strings.
 */
namespace Korvo.Bench;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Measures how long windows take to show changed data, with their layout but without drawing.</summary>
public static class BindingBench
{
    const int ValueCount = 300;
    const int ElementCount = 500;
    /// <summary>
    /// The divisor is a double because 1 / 60 in integers would give a frame time of zero.
    /// </summary>
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 60.0);

    sealed record Thing(string Name, long Price, int Level);

    sealed class Model
    {
        /// <summary>
        /// The keys n0 to n299 are the last part of the paths that WriteContent generates.
        /// </summary>
        public readonly Dictionary<string, SpecialReactiveProperty<int>> Numbers = Enumerable
            .Range(0, ValueCount)
            .ToDictionary(i => "n" + i, i => new SpecialReactiveProperty<int>(i));
        /// <summary>
        /// A plain field raises no change event, so Show has to refresh the list itself after
        /// replacing it.
        /// </summary>
        public List<Thing> Things = [];
    }

    sealed class Source(Model model) : IDataProviderSource
    {
        /// <summary>
        /// The first part of every path in ContextData.json, as in "Bench.Numbers.n7".
        /// </summary>
        public string SourceName => "Bench";
        public object Object => model;
    }

    public static void Run()
    {
        string folder = Directory.CreateTempSubdirectory("korvo-bench-").FullName;
        UiTheme.Load();
        WriteContent(folder);
        ContentSystem.Provider = new FolderProvider(folder);
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(GameMessenger).Assembly)));
        var model = new Model();
        // The block disposes the game before its content folder is deleted.
        using (var game = new Game())
            MeasureBindings(game, model);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Writes a window with one label per number and a list, the template for a list row, and the
    /// JSON that maps the names used in both to data paths.
    /// </summary>
    static void WriteContent(string folder)
    {
        // Each string is used twice: as the name a label binds to, and with "Bench." in front as
        // its path.
        string[] names = [.. Enumerable.Range(0, ValueCount).Select(i => "Numbers.n" + i)];
        File.WriteAllText(
            Path.Combine(folder, "Window.xml"),
            $"""
            <Object is="ContextDataViewModel">
              <Grid cellSize="60 30">{string.Concat(names.Select(name => $"""<Label text="@{name}"/>"""))}</Grid>
              <Object name="list" is="Column PrefabsCollection PrefabsDataView" data="@Things" item="Line"/>
            </Object>
            """
        );
        File.WriteAllText(
            Path.Combine(folder, "Line.xml"),
            """<Row is="SubDataViewModel"><Label text="@Name"/><Label text="@Price ShortDigits"/><Label text="@Level Lv {0}"/></Row>"""
        );
        // These are relative to one Thing, so their paths have no source name. They match the
        // bindings in Line.xml.
        var members = new[] { "Name", "Price", "Level" }.Select(name => new { Name = name, Path = name });
        File.WriteAllText(
            Path.Combine(folder, "ContextData.json"),
            Json.Write(
                new[]
                {
                    new
                    {
                        // Matches the name of the template that MeasureBindings instantiates.
                        ContextName = "Window",
                        Data = names
                            .Select(name => (object)new { Name = name, Path = "Bench." + name })
                            .Append(
                                new
                                {
                                    Name = "Things",
                                    Path = "Bench.Things",
                                    SubData = members,
                                }
                            ),
                    },
                }
            )
        );
    }

    static void MeasureBindings(Game game, Model model)
    {
        var container = new Container();
        Game.GlobalContainer = container;
        container.Install<CommonGameInstaller>();
        container.Bind<CacheDataController>();
        container.Bind<SpecialReactiveProperty<List<TypeEntry>>>(_ => new()).Lazy();
        container.Bind<PrefabCollectionController>();
        container.BindInstance<IDataProviderSource>(new Source(model));
        container.Bind<DataProvider>().WithInterfaces();
        container.Bind<ContextController>();
        container.Start();

        var canvas = new SceneObject("canvas", parent: null, isUi: true);
        canvas.AddComponent<Canvas>();
        // Loading finishes over several frames, so the game must be stepped until the handle is
        // done. Reading the result comes after that.
        var task = ResourceManager.Instance.Instantiate("Window", new(canvas.Transform));
        while (!task.Handle.IsDone)
            game.Step(FrameTime);
        var window = task.Handle.Result.GetComponent<ContextDataViewModel>();
        var list = window.Transform.Object.FindDescendant("list").GetComponent<PrefabsDataView>();

        // Shared by both comparisons and increased at each use, so that every run brings data that
        // differs from the run before.
        int round = 0;
        Measure.Compare(
            200,
            ("an empty frame", () => game.Step(FrameTime)),
            (
                $"one of {ValueCount} values changed",
                () =>
                {
                    // The property starts at 7 and gets 0 first, then 1 and so on, so each
                    // assignment is a real change.
                    model.Numbers["n7"].Value = round++;
                    game.Step(FrameTime);
                }
            ),
            (
                $"all {ValueCount} values are read again",
                () =>
                {
                    // No value has changed here, so the view model is told to update explicitly.
                    window.ExecuteUpdate();
                    game.Step(FrameTime);
                }
            )
        );

        // Only the names differ between two lists: entry 3 is "Thing 3 of 8" and then "Thing 3 of
        // 9", with price 3000 and level 3 in both.
        List<Thing> CreateThings(int of) =>
            [.. Enumerable.Range(0, ElementCount).Select(i => new Thing($"Thing {i} of {of}", i * 1000L, i % 50))];
        // Replaces the list and steps frames until all of its items are loaded, so the measured
        // time covers the complete refresh. At least one frame is stepped, even if nothing is left
        // to load.
        void Show(List<Thing> things)
        {
            model.Things = things;
            list.ForceRefresh(isNeedClearPreviousData: false);
            do game.Step(FrameTime);
            while (!list.IsAllLoaded);
        }
        Measure.Compare(
            20,
            (
                $"a list of {ElementCount} items is created",
                () =>
                {
                    // Emptying the list first makes this case build up from nothing, unlike the
                    // next one, which replaces items already shown.
                    Show([]);
                    Show(CreateThings(round++));
                }
            ),
            ($"the list shows {ElementCount} other items", () => Show(CreateThings(round++))),
            ("the list is read again, unchanged", () => Show(model.Things))
        );
    }
}
