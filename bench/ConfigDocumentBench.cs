/*
 * Times reading the configuration as JSON and then follows it through the client's handler, as a
 * series of logins. Run measures the real tables first and then enlarges the same config object to
 * ten times the items and recipes. For each size, MeasureUpdate sends pushes and simulates frames
 * until the config reports its update, and the plain reading is compared afterwards. Console
 * output is silenced during the logins, so results are collected in lists and printed at the end.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using System.Text;
using Korvo.App;
using Korvo.ContentBuilder.Tables;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Measures reading the whole server configuration, compared with only scanning its JSON, and how long the main thread
/// takes to apply it.
/// </summary>
static class ConfigDocumentBench
{
    const int LoginCount = 40;

    public static void Run()
    {
        var config = TablesStep.BuildTables(ContentBuilder.Program.FindContentFolder()).Game.Config;
        MeasureReading("the game's tables", config);

        // The game may grow to ten times the items and recipes.
        string items = Json.Write(config.ItemArtifacts);
        // Both texts are taken before the loop, so each of the nine passes adds one copy of the
        // original tables. Serializing the growing lists instead would double them in every pass.
        string recipes = Json.Write(config.CraftRecipes);
        for (var i = 1; i < 10; i++)
        {
            // The pass number goes in front of each ID, so copies do not collide. Recipes get the
            // same digit, so a recipe from pass 3 refers to an item from pass 3.
            config.ItemArtifacts.AddRange(
                Json.Read<List<ItemArtifactDTO>>(items.Replace("\"ID\":\"", $"\"ID\":\"{i}"))
            );
            // Replaces both "Id" and "TemplateId".
            config.CraftRecipes.AddRange(Json.Read<List<CraftRecipeDto>>(recipes.Replace("Id\":\"", $"Id\":\"{i}")));
        }
        MeasureReading("ten times the items and recipes", config);
    }

    static void MeasureReading(string name, DynamicConfig config)
    {
        var text = Json.Write(config);
        var bytes = Encoding.UTF8.GetBytes(text);
        Console.WriteLine(
            $"  {name}: {config.ItemArtifacts.Count} items, {config.CraftRecipes.Count} recipes, {bytes.Length / 1024} KB of JSON"
        );
        MeasureUpdate(text);
        Measure.Compare(
            40,
            ("read all tokens", () => Measure.ReadAllTokens(bytes)),
            ("read and complete the document (worker thread)", () => Json.Read<DynamicConfig>(text))
        );
    }

    /// <summary>
    /// Uses the client's own handler and a worker thread. Every second push contains the text. For the others, the
    /// client finds its saved copy.
    /// </summary>
    static void MeasureUpdate(string text)
    {
        using var game = new Game();
        // An empty folder of its own keeps the saved copy apart from other data, and it is deleted
        // at the end.
        Folders.Data = Directory.CreateTempSubdirectory("korvo-bench-").FullName;
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.Install<CommonGameInstaller>();
        Game.GlobalContainer.Install<CommonInstaller>();
        Game.GlobalContainer.Resolve<Player>();
        var config = Game.GlobalContainer.Resolve<DynamicConfig>();
        var parser = Game.GlobalContainer.Resolve<AsyncDeserialize>();
        var handler = new ConfigClientLogic(
            config,
            new(),
            parser,
            Game.GlobalContainer.Resolve<WebSocketClient>("MetaSocket")
        );
        var updates = 0;
        var console = Console.Out;
        // This count is how the loop below notices that a login is complete.
        config.OnDataUpdated += () => updates++;

        // Before a login, the client has already parsed other records and written to the console.
        Console.SetOut(TextWriter.Null);
        EngineConsole.Write("Connecting");
        bool isWarm = false;
        // The callback arrives only while frames are run, so the loop below has to call
        // MeasureFrame until it does.
        parser.Convert<SimpleStringDto>(Json.Write(new SimpleStringDto()), _ => isWarm = true);
        while (!isWarm)
            MeasureFrame();

        List<double> checks = [];
        List<double> pushes = [];
        List<double> handOvers = [];
        for (int login = 0; login < LoginCount; login++)
        {
            // Logins come in pairs with the same hash: 0 and 1 use hash 0, 2 and 3 use hash 1. The
            // even one brings the text, and the odd one has an empty cache field and relies on
            // what the even one saved.
            string push = Json.Write(new ConfigJson { hash = login / 2, cache = login % 2 == 0 ? text : "" });
            // Runs before the push, so it sees the copy left by the previous login. The first
            // login has none yet.
            checks.Add(MeasureMilliseconds(() => ConfigClientLogic.GetClientHash()));
            pushes.Add(MeasureMilliseconds(() => handler.Event(push)));
            double longest = 0;
            // Each login must raise one update, so login 0 waits until the count is 1. Only the
            // longest frame is kept, because that is the pause a player would notice.
            for (int frame = 0; updates <= login; frame++)
            {
                // With at least 16 ms a frame, this gives up after about 16 seconds instead of
                // waiting forever.
                if (frame == 1000)
                    throw new TimeoutException("The configuration did not arrive.");
                longest = Math.Max(longest, MeasureFrame());
            }
            handOvers.Add(longest);
        }
        // Must happen before the results are printed, or they would be discarded too.
        Console.SetOut(console);
        Directory.Delete(Folders.Data, true);

        var measured = new[]
        {
            ("check the saved copy", checks),
            ("receive the push", pushes),
            ("apply the tables", handOvers),
        };
        // Shows the median, here element 20 of the 40 sorted times. The first login is listed
        // separately because it includes one-time costs such as compilation.
        foreach (var (step, times) in measured)
            Console.WriteLine(
                $"  {step + " (main thread)", -44} {times.Order().ElementAt(LoginCount / 2), 9:0.000} ms "
                    + $"(first {times[0]:0.000}, longest other {times.Skip(1).Max():0.000})"
            );

        double MeasureFrame()
        {
            // Gives the worker thread time to proceed between frames. It stays outside the
            // measurement, which covers only the work of the main thread.
            Thread.Sleep(16);
            return MeasureMilliseconds(() =>
            {
                AsyncServices.Worker.RunCallbacks();
                parser.Tick();
            });
        }
    }

    static double MeasureMilliseconds(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
