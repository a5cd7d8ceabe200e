namespace Korvo.Bench;

using Korvo.App;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Tests.Server;

/// <summary>The whole game as a player has it: signed in, the town with its twelve people, and the main screen over it.</summary>
static class TownBench
{
    static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 30.0);

    public static void Run()
    {
        string data = Folders.Data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            using var server = new ServerProcess(data, "--content", Path.Combine(BuiltContent.Folder, "server"));
            using var window = new Window("Korvo");
            using var painter = new WorldPainter();
            window.World = painter;
            using var game = new Game(window);
            var client = new ClientApplication(BuiltContent.Program) { Server = "http://" + server.Address };
            bool isInTown = false;
            client.Started += () => isInTown = true;
            client.Start();
            for (int frames = 0; !isInTown; frames++)
            {
                if (frames == 10_000) throw new TimeoutException("The game did not come to the town.");
                Newcomer.Answer();
                game.Step(Frame);
                Thread.Sleep(10);
            }
            for (int i = 0; i < 90; i++) game.Step(Frame); // until the loading screen has faded
            WorldBench.Measure("game", game, window, painter);
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }
}
