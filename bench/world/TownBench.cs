namespace Korvo.Bench;

using Korvo.App;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Tests.Server;
using KorvoGame.CityScene;

/// <summary>
/// Measures the whole game as a player sees it: signed in, in the largest town with its citizens and the main screen.
/// </summary>
static class TownBench
{
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 30.0);

    /// <summary>
    /// What to tap in the town, and a text that the opened window must show. A window that did not open would seem very
    /// fast.
    /// </summary>
    static readonly (string Name, string WayIn, string Sign)[] Windows =
    [
        ("side menu", "MenuButton", "Privacy Policy"),
        ("resource list", "opener", "Materials"),
        ("building panel", "Forge", "Room for workers"),
    ];

    public static void Run() => RunInTown(MeasureTown, "late");

    /// <summary>Starts the game and its server with a saved game, or with a new player if none is named.</summary>
    public static void RunInTown(Action<Game, Window, WorldPainter> measure, string savedGame = null)
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            if (savedGame != null)
                new PlaySession(savedGame) { IsDrawn = false, DataFolder = data }.Run(_ => { });
            Folders.Data = data;
            Clock.WallClock = TimeProvider.System;
            using var server = new ServerProcess(
                Path.Combine(data, "server"),
                "--content",
                Path.Combine(BuiltContent.Folder, "server")
            );
            SharedWindow.Close();
            using var window = new Window("Korvo");
            using var painter = new WorldPainter();
            window.World = painter;
            using var game = new Game(window);
            var client = new ClientApplication(BuiltContent.ProgramFolder) { Server = "http://" + server.Address };
            bool isInTown = false;
            client.Started += () => isInTown = true;
            client.Start();
            for (int frames = 0; !isInTown; frames++)
            {
                if (frames == 10_000)
                    throw new TimeoutException("The game did not reach the town.");
                NewGuestAutomation.ConfirmWindows();
                game.Step(FrameTime);
                Thread.Sleep(10);
            }
            WaitForTown(game);
            measure(game, window, painter);
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }

    /// <summary>Waits until the town is ready, and closes the offers that open by themselves.</summary>
    static void WaitForTown(Game game)
    {
        WaitUntilIdle();
        while (Screen.CurrentNode != Driver.TownNode)
        {
            GameEventMessage.SendBack();
            WaitUntilIdle();
        }

        void WaitUntilIdle()
        {
            // The clouds at the start block all taps.
            for (int i = 0; i < 90 || SceneObject.FindActiveComponents<CityPresentation>().Length > 0; i++)
                game.Step(FrameTime);
        }
    }

    /// <summary>Finds the target now, so that the search is not measured with the tap.</summary>
    public static Action CreateTap(string name) => CreateTap(Driver.GetScreenPoint(name));

    static Action CreateTap(System.Numerics.Vector2 point) =>
        () =>
        {
            PlayerInput.MovePointer(point);
            PlayerInput.PressPointer();
            PlayerInput.ReleasePointer();
        };

    static void PressEscape()
    {
        PlayerInput.PressKey(Key.Escape);
        PlayerInput.ReleaseKey(Key.Escape);
    }

    /// <summary>Drags the town left and right, so that all of its scenery must be redrawn.</summary>
    static void MeasureDragging(Game game)
    {
        const int frames = 60;
        int frame = 0;
        PlayerInput.MovePointer(GetPointerPosition());
        PlayerInput.PressPointer();
        var times = FrameTimes.Measure(
            () =>
            {
                frame++;
                PlayerInput.MovePointer(GetPointerPosition());
                game.Step(FrameTime);
            },
            frames
        );
        PlayerInput.ReleasePointer();
        Console.WriteLine($"  {"dragging the town", -34} {times.MedianSummary}");

        System.Numerics.Vector2 GetPointerPosition() =>
            new(Device.Width * (0.5f + 0.15f * MathF.Sin(frame * MathF.Tau / frames)), Device.Height * 0.3f);
    }

    static void MeasureTown(Game game, Window window, WorldPainter painter)
    {
        void MeasureOnce(string name, Action act) =>
            Console.WriteLine($"  {name, -34} {FrameTimes.Measure(game, 30, act).MaxSummary}");
        var storage = CreateTap("Storage");

        MeasureOnce("opening the first window", storage);
        var covered = WorldBench.MeasureScene("storage", game, window, painter);
        painter.PausesWhenCovered = false;
        WorldBench.MeasureScene("storage, world not paused", game, window, painter);
        painter.PausesWhenCovered = true;
        MeasureOnce("closing it", PressEscape);
        WaitForTown(game); // Offers may open after the player has closed a window.
        var town = WorldBench.MeasureScene("game", game, window, painter);
        Console.WriteLine(
            $"  the storage uses {FrameTimes.GetMedian(covered.ProcessTimes) / FrameTimes.GetMedian(town.ProcessTimes):0 %} of the town's CPU time"
        );
        MeasureDragging(game);
        WaitForTown(game);
        MeasureOnce("opening it again", storage);
        MeasureOnce("closing it again", PressEscape);

        foreach (var (name, wayIn, sign) in Windows)
        {
            var open = CreateTap(wayIn);
            MeasureOnce($"opening the {name}", open);
            Driver.GetScreenPoint(sign);
            WorldBench.MeasureScene(name, game, window, painter);
            MeasureOnce("closing it", PressEscape);
            WaitForTown(game); // The camera moves back first.
            MeasureOnce("opening it again", open);
            Driver.GetScreenPoint(sign);
            MeasureOnce("closing it again", PressEscape);
            WaitForTown(game);
        }

        // A citizen's request can cover the town hall's name, but never its walls.
        var walls = Driver.GetScreenPoint("Town hall") + new System.Numerics.Vector2(0, 0.1f * Device.Height);
        MeasureOnce("opening the town hall", CreateTap(walls));
        MeasureOnce("stepping to the next building", CreateTap("next"));
        MeasureOnce("stepping back", CreateTap("previous"));
        MeasureOnce("opening the workers", CreateTap("Workers"));
        WorldBench.MeasureScene("workers", game, window, painter);
        MeasureOnce("closing them", PressEscape);
        MeasureOnce("closing the town hall", PressEscape);

        var city = SceneObject.Find("SceneCanvas").Scene.Container.Resolve<CityView>();
        var forge = Game.GlobalContainer.Resolve<PlayerHouses>().Forge;
        MeasureOnce("dropping scaffolds", () => city.PlayStartUpgrade(forge.Type));
        MeasureOnce(
            "replacing a building",
            () =>
            {
                forge.Level.Value--;
                city.SpawnHouse(forge, currentCityStyle: null);
            }
        );
    }
}
