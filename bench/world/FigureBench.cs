/*
 * Times the building of all models, then starts a game and times the loading of a hero and the
 * making of sixty portraits. The model build needs no game and runs first. The shaders are
 * compiled before anything else is measured in the game, so that their compilation does not
 * distort the later numbers. The portraits are requested twice with the same sources, the second
 * time after a restart of the client, when the files from the first pass exist.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Const;
using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Models;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.UI;
using Korvo.UnitAvatarMaking;
using static FigureStudio;

/// <summary>
/// Measures how long it takes to build all models, to assemble a hero and to make sixty portraits. Only the portraits
/// are drawn.
/// </summary>
static class FigureBench
{
    const int PortraitCount = 60;

    public static void Run()
    {
        MeasureModelBuild();
        using var pair = new ClientServerPair(isDrawn: true).StartGame();
        CompileShaders(pair);
        var room = new FigureStudio(pair);
        MeasureAssembly(pair, room);

        // Twelve heroes appear once in each of five rarities. For example, i = 25 gives hero_2,
        // body 02 and the rarity with the value 3.
        AvatarSourceData[] sources =
        [
            .. Enumerable
                .Range(0, PortraitCount)
                .Select(i => new AvatarSourceData
                {
                    ModelName = room.CreateModelString(
                        $"hero_{i % 12 + 1}",
                        CreateItem("wpn_sword_warrior_03", Rarity.Rare),
                        CreateItem($"chr_body_heavy_0{i % 2 + 1}")
                    ),
                    VisualId = $"hero_{i % 12 + 1}",
                    Rarity = (Rarity)(i / 12 + 1),
                    CacheId = $"bench_{i}",
                }),
        ];
        MeasurePortraits(pair, sources, "made");
        // This must follow the first pass, which leaves the portraits on the disk.
        MeasurePortraits(pair.RestartClient().StartGame(), sources, "read from disk at the next start");
    }

    static void MeasureModelBuild()
    {
        var sources = SourceFolder.FindFiles(ContentBuilder.Program.FindContentFolder());
        // The source files were found before the clock starts. The two steps run in parallel, so
        // the time is that of the slower one, not the sum.
        var watch = Stopwatch.StartNew();
        // ModelsStep needs no sources, because its models are written in code.
        Parallel.Invoke(() => new LooksStep().Build([.. sources], new()), () => new ModelsStep().Build([], new()));
        Console.WriteLine($"  all models, parts, portraits and icons are built in {watch.Elapsed.TotalSeconds:0.0} s");
    }

    /// <summary>
    /// The game compiles its shaders behind the loading screen, with a <see cref="Rehearsal"/>. A
    /// <see cref="ClientServerPair"/> does not, because it draws nothing at the start.
    /// </summary>
    static void CompileShaders(ClientServerPair pair)
    {
        ResourceManager.Instance.Instantiate(ResourceConst.SHADER_VARIANTS_COLLECTION, new(parent: null));
        // The loop below ends as soon as no rehearsal is active, so without this wait it could end
        // before the rehearsal has begun.
        pair.WaitUntil(IsRehearsing, "the rehearsal");
        while (IsRehearsing())
        {
            // Stepping alone draws nothing here, so each frame is drawn explicitly until the
            // rehearsal is gone.
            WorldPainter.Current.Draw();
            pair.Step();
        }

        static bool IsRehearsing() => SceneObject.FindActiveComponents<Rehearsal>().Length == 1;
    }

    static void MeasureAssembly(ClientServerPair pair, FigureStudio studio)
    {
        // Both cases step this many frames, so their difference is the cost of the hero. It is
        // also the limit within which the hero must finish loading.
        const int frames = 6;
        string model = studio.CreateModelString(
            "hero_2",
            CreateItem("wpn_sword_warrior_03", Rarity.Epic),
            CreateItem("arm_shield_03", Rarity.Rare),
            CreateItem("chr_body_heavy_02", Rarity.Epic),
            CreateItem("chr_helms_heavy_02")
        );
        Measure.Compare(
            200,
            ($"{frames} frames of the town", () => pair.Step(frames)),
            (
                "the same, while a hero in full gear loads",
                () =>
                {
                    var loader = pair.GetService<ModelLoader>().GetModel(ModelType.Avatar, "Female", model, _ => { });
                    pair.Step(frames);
                    // A hero that is still loading would make the time look too short, so the
                    // benchmark stops instead of reporting it.
                    if (!loader.ModelObject)
                        throw new InvalidOperationException("The hero has not finished loading.");
                    loader.ReleaseModel();
                }
            )
        );
    }

    static void MeasurePortraits(ClientServerPair pair, AvatarSourceData[] sources, string description)
    {
        var studio = pair.GetService<SpecialReactiveProperty<PhotoStudioFacade>>().Value;
        // All portraits are requested at once, before the measured frames, which then work through
        // them.
        foreach (var source in sources)
            new SceneObject("Portrait").AddComponent<HeroAvatarDataView>().SetData(source);

        using var otherThread = new ThreadedWorkQueue(); // Reads and writes files on another thread, like the game.
        // The queue is static and shared by the whole process, so the previous one is put back
        // before the using declaration disposes of the new one.
        var previousQueue = AsyncServices.Content;
        AsyncServices.Content = otherThread;
        var times = new List<double>();
        // The shots are counted from the log below, so lines from earlier work must go first.
        pair.Log.Clear();
        // Runs until the last portrait is in the cache, so the number of frames is a result and
        // not a setting.
        while (!sources.All(source => studio.IsAvatarInCache(source.ModelName)))
        {
            long before = Stopwatch.GetTimestamp();
            pair.Step();
            // Only the step is timed. The pause that follows is not part of the frame.
            times.Add(Stopwatch.GetElapsedTime(before).TotalMilliseconds);
            Thread.Sleep(5); // The other thread also works between the frames.
        }
        AsyncServices.Content = previousQueue;

        // The time per portrait is the sum of all frames divided by 60: 120 frames of 2 ms give
        // 4.0 ms each.
        Console.WriteLine(
            $"  {PortraitCount} portraits {description}: {pair.Log.Count(line => line.Contains("Full load"))} shots in {times.Count} frames, "
                + $"{times.Sum() / PortraitCount:0.0} ms each; the longest frames {string.Join(", ", times.OrderDescending().Take(3).Select(t => $"{t:0}"))} ms"
        );
    }
}
