/*
 * Builds each named scene out of code, straight into the game that is current when its entry in
 * All is called. A builder sets up camera and light, then scenery, then figures, mostly through
 * the shared Add helpers; it returns nothing and leaves the stepping and measuring to its caller.
 * All figures take their controller from one animation file, read once from the repository. Start
 * times, places and poses are fixed numbers, so a scene is set up alike in every run.
 */
namespace Korvo.Bench;

using System.Numerics;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using Look = Korvo.ContentBuilder.Models.Look;

/// <summary>
/// Scenes to look at and to measure: the town with its citizens, a row of heroes, and a moment of a battle.
/// </summary>
static class WorldScenes
{
    /// <summary>
    /// WorldBench puts each key into the name of a saved picture, so a key must be fit for a file
    /// name, and renaming one renames its picture. The values are only delegates: nothing is built
    /// until one is called.
    /// </summary>
    public static readonly Dictionary<string, Action> All = new()
    {
        ["town"] = () => BuildTown(1, Lighting.Day),
        ["town-upgraded"] = () => BuildTown(5, Lighting.Day),
        ["town-dusk"] = () => BuildTown(5, Lighting.Dusk),
        ["heroes"] = BuildHeroes,
        ["battle"] = BuildBattle,
        ["three-figures"] = BuildFiguresInWindow,
    };

    /// <summary>
    /// Read once, when the class is initialised, and shared by all figures. A missing clip file
    /// therefore stops every scene, not just those with figures.
    /// </summary>
    static readonly AnimationFile FigureAnimations = AnimationFile.Read(
        File.ReadAllText(Path.Combine(RepositoryFolder, "content/models/clips/figure.anim")),
        "figure.anim"
    );

    /// <summary>
    /// Climbs from the program's own folder to the first one that holds Korvo.slnx. The base
    /// directory usually ends in a separator, and then the first step only strips that. Outside the
    /// repository the climb passes the root, folder becomes null and Path.Combine throws.
    /// </summary>
    public static string RepositoryFolder
    {
        get
        {
            string folder = AppContext.BaseDirectory;
            while (!File.Exists(Path.Combine(folder, "Korvo.slnx")))
                folder = Path.GetDirectoryName(folder);
            return folder;
        }
    }

    static void AddCameraAndLight(Vector3 position, Vector3 target, float fov, Lighting lighting)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Transform.Position = position;
        camera.Fov = fov;
        // Turns the camera from where it stands, so its position has to be set before.
        camera.Transform.LookAt(target);
        if (lighting == Lighting.Dusk)
            camera.Background = Color.Parse("99809F");
        new SceneObject("Light").AddComponent<SceneLight>().Lighting = lighting;
    }

    static SceneObject AddScenery(string model)
    {
        var scenery = ModelCatalog.CreateModel(model).Build();
        scenery.AddComponent<StaticBatch>();
        return scenery;
    }

    /// <summary>
    /// Places a figure and starts it at the given time of a state, so that a scene can show a
    /// chosen moment at once.
    /// </summary>
    static SceneObject AddFigure(
        Model model,
        string state,
        float time,
        Vector3 position,
        float yaw,
        bool isFrozen = false
    )
    {
        var figure = model.Build();
        figure.Transform.Position = position;
        figure.Transform.LocalEuler = new(0, yaw, 0);
        var animator = figure.AddComponent<Animator>();
        // The controller has to be there before Play, which names one of its states.
        animator.Controller = FigureAnimations.Animators["figure"];
        animator.Play(state, time);
        // Speed 0 after Play keeps the figure in the pose of its start time, however long the
        // scene is measured.
        if (isFrozen)
            animator.Speed = 0;
        return figure;
    }

    /// <summary>
    /// Points on the ground as X and Z; BuildTown adds the small height.
    /// </summary>
    static readonly Vector2[][] CitizenPaths =
    [
        [
            new(-0.7f, 15),
            new(-0.7f, 3),
            new(-2.4f, 0.2f),
            new(-6.6f, 2.1f),
            new(-2.2f, 1.2f),
            new(0.6f, 3.2f),
            new(0.7f, 15),
        ],
        [new(2.7f, -1.2f), new(0, 1.5f), new(-2.7f, -1.2f), new(0, -3.9f)],
        [new(0.5f, 3.2f), new(5.4f, 4.5f), new(4.2f, 3.9f), new(0.7f, 5.6f)],
        [new(-4.7f, -3.8f), new(-2.6f, -3.2f), new(-0.4f, -4.2f), new(-2.8f, -2.8f)],
        [new(6.8f, -0.7f), new(2.4f, -0.4f), new(0.3f, 2.6f), new(2.8f, 0.2f)],
        [new(-10.4f, 6.9f), new(-0.8f, 4.4f), new(-0.6f, 7.5f), new(-1.0f, 4.0f)],
    ];

    static void BuildTown(int level, Lighting lighting)
    {
        AddCameraAndLight(new(0, 22.5f, 31), new(0, 0.6f, 0.4f), 32, lighting);
        var town = SampleTown.BuildTown(level);
        // ToArray settles the matches first, so that adding components to the same tree cannot
        // disturb the search.
        foreach (var point in town.GetComponentsInChildren<Transform>().Where(t => t.Name == "Smoke").ToArray())
        {
            var smoke = point.Object.AddComponent<ParticleSystem>();
            smoke.Rate = 1.9f;
            smoke.Life = 7.5f;
            smoke.IsWarm = true;
            smoke.CastsShadows = false;
            smoke.Speed = new(0, 0.48f, 0);
            smoke.Scatter = 0.12f;
            smoke.Pull = new(0.08f, 0, 0);
            smoke.StartSize = 0.45f;
            smoke.EndSize = 1.45f;
        }
        var ways = Array.ConvertAll(
            CitizenPaths,
            points =>
            {
                var way = new SceneObject("Way").Transform;
                foreach (var p in points)
                    new SceneObject("Point", way).Transform.LocalPosition = new(p.X, 0.04f, p.Y);
                return way;
            }
        );
        // Every figure here gets the same "figure" controller, and looks with an animator suffix
        // of their own are left out. At least one look must remain, because the loop below divides
        // by their number.
        Look[] folk = [.. SampleFigures.Looks.All.Where(look => look is { Kind: LookKind.Unit, AnimatorSuffix: null })];
        for (int i = 0; i < 12; i++)
        {
            // The start times keep the citizens out of step: number 2 starts at 0.74 and number 3
            // at 0.11, since 1.11 wraps. Position and yaw do not matter here, as Walker sets both
            // in its frames.
            var person = AddFigure(
                SampleFigures.CreateModel(folk[i % folk.Length].Id, detail: 0.6f),
                "Walk",
                time: i * 0.37f % 1,
                position: default,
                yaw: 0
            );
            var walker = person.AddComponent<Walker>();
            // Twelve citizens share six ways, so numbers 0 and 6 walk the same one.
            walker.Way = ways[i % ways.Length];
            walker.Distance = 1.8f + i * 5.3f;
        }
    }

    /// <summary>
    /// The battle picks these by index and gives each its own cell and state, so changing the order
    /// changes that scene too.
    /// </summary>
    static readonly string[] Monsters = ["toadstool", "cobble", "imp"];

    static void BuildHeroes()
    {
        AddCameraAndLight(
            new(0, 3.4f, 17.5f),
            new(0, 1.92f, -0.6f),
            20.6f,
            Lighting.Day with
            {
                ShadowSpan = 20,
                Outline = 0.012f,
                FogStart = 17,
                FogEnd = 33,
            }
        );
        AddScenery("stage");
        for (int i = 0; i < 6; i++)
        {
            // Centres six heroes on x 0, from -4.375 to 4.375. The outer ones stand farther back,
            // at z 1.375 against about 1.8 in the middle, and turn inwards by about 15, which
            // bends the row into a shallow arc.
            float x = (i - 2.5f) * 1.75f;
            AddFigure(
                SampleFigures.CreateModel($"hero_{i + 1}"),
                "Idle",
                time: i * 0.32f, // so that they do not move in step
                new(x, 0, 1.9f - MathF.Abs(x) * 0.12f),
                yaw: -x * 3.5f
            );
        }
        for (int i = 0; i < Monsters.Length; i++)
        {
            // Three monsters at x -2.6, 0 and 2.6, raised and set back so that they show above the
            // heroes.
            float x = (i - 1) * 2.6f;
            AddFigure(SampleFigures.CreateModel(Monsters[i]), "Idle", i * 0.23f, new(x, 1.34f, -2.0f), -x * 4);
        }
    }

    static void BuildBattle()
    {
        AddCameraAndLight(
            new(0, 11.8f, 15.6f),
            new(0, 0.35f, -0.5f),
            32.5f,
            Lighting.Day with
            {
                ShadowSpan = 26,
                Outline = 0.016f,
                FogStart = 24,
                FogEnd = 44,
            }
        );
        AddScenery("arena");
        // Centres the grid on the origin. Dividing by 2f keeps the half cells of an even count:
        // with 10 columns, column 4 would lie half a cell left of the middle.
        static Vector3 GetCellPosition(int c, int r, float y = 0) =>
            new((c - (Arena.Columns - 1) / 2f) * Arena.Cell, y, (r - (Arena.Rows - 1) / 2f) * Arena.Cell);
        static void PlaceModel(string model, int c, int r)
        {
            var flat = ModelCatalog.CreateModel(model).Build();
            flat.Transform.Position = GetCellPosition(c, r);
            // Markers lie flat on the floor, so they are kept from casting shadows.
            foreach (var renderer in flat.GetComponentsInChildren<Renderer>())
                renderer.CastsShadows = false;
        }
        foreach (var (c, r) in new[] { (2, 2), (3, 1), (3, 2), (3, 3), (4, 1), (4, 3), (2, 1), (2, 3) })
            PlaceModel("cell_reach", c, r);
        // The markers have to agree with the cast below by hand: the turn cell is where hero_5
        // attacks, and the danger cells are those of the first and third monsters.
        PlaceModel("cell_turn", 4, 2);
        PlaceModel("cell_danger", 5, 2);
        PlaceModel("cell_danger", 6, 4);

        (string Look, int C, int R, string State, float At)[] cast =
        [
            ("hero_5", 4, 2, "Attack", 0.46f / 0.9f),
            ("hero_3", 3, 4, "Ready", 0),
            ("hero_1", 1, 1, "Ready", 0.3f),
            ("hero_4", 1, 3, "Cast", 0.5f),
            ("hero_10", 0, 4, "Idle", 0.36f),
            (Monsters[0], 5, 2, "Hit", 0.24f),
            (Monsters[1], 7, 1, "Ready", 0),
            (Monsters[2], 6, 4, "Walk", 0.12f),
            ("king_morel", 8, 3, "Ready", 0.7f),
            ("cinder", 9, 2, "Idle", 0.23f),
        ];
        for (int i = 0; i < cast.Length; i++)
        {
            var (look, c, r, state, at) = cast[i];
            // The side follows from the place in the list: the first five entries are the player's
            // own, and a hero added among them needs a new limit here. Own figures turn by 58 and
            // the others by -58, so that the two sides face each other.
            bool isOwn = i < 5;
            // Units that attack, cast or are hit are frozen in their pose.
            AddFigure(
                SampleFigures.CreateModel(look, detail: 0.75f),
                state,
                at,
                GetCellPosition(c, r, 0.04f),
                isOwn ? 58 : -58,
                state is "Attack" or "Cast" or "Hit"
            ).Transform.LocalScale = new(1.14f);
            PlaceModel(isOwn ? "side_own" : "side_enemy", c, r);
        }
    }

    /// <summary>Shows three figures in a window of the interface, with the town behind it.</summary>
    static void BuildFiguresInWindow()
    {
        // The town also brings the camera and the light, so none are added here.
        BuildTown(1, Lighting.Day);
        var canvas = new SceneObject("Canvas", parent: null, isUi: true);
        canvas.AddComponent<Canvas>();
        canvas.AddPanel<Box>(0, 0, 1920, 1080).Style = UiTheme.FindStyle("dim");
        canvas.AddPanel<Box>(0, 0, 1500, 720).Style = UiTheme.FindStyle("window");

        AddFigureToWindow(canvas, -480, SampleFigures.CreateModel("hero_10").Build());
        AddFigureToWindow(canvas, 0, SampleFigures.CreateModel("hero_1").Build());
        var ghost = SampleFigures.CreateModel("hero_5").Build();
        // Only the material of the one renderer found here is changed; a model with several would
        // keep the others as they are.
        var ghostly = ghost.GetComponentInChildren<MeshRenderer>().Material;
        ghostly.SetFloat("_UseRimLight", 1);
        ghostly.SetColor("_RimLightColor", Color.Parse("4FB8FF"));
        ghostly.SetFloat("_RimLightPower", 2);
        ghostly.SetFloat("_UseOutline", 1);
        ghostly.SetColor("_OutlineColor", Color.Parse("FFD24A"));
        AddFigureToWindow(canvas, 480, ghost);
    }

    /// <summary>
    /// Hangs the figure under a panel of its own, x units from the middle. Passing false keeps its
    /// local placement, so it moves with the panel. Unlike AddFigure, it names no state or start
    /// time.
    /// </summary>
    static void AddFigureToWindow(SceneObject canvas, float x, SceneObject figure)
    {
        figure.Transform.SetParent(canvas.AddPanel<ModelView>(x, 0, 440, 600).Transform, false);
        figure.AddComponent<Animator>().Controller = FigureAnimations.Animators["figure"];
    }
}
