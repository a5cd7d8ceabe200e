namespace Korvo.Workshop;

using Korvo.App;
using Korvo.Tasks;

/// <summary>
/// Random failures during the game: it restarts, the server stops, the connection breaks, memory runs low, or the
/// window changes its size.
/// </summary>
public sealed class RandomFailures(Driver game, Random random)
{
    const int MaxServerDownSeconds = 40;

    static readonly (int Width, int Height)[] WindowSizes = [(1280, 720), (1024, 768), (2560, 1080), (640, 360)];

    InProcessServer Server => game.Pair.Server;
    DateTimeOffset _serverRestartTime;

    /// <summary>Starts a random failure, and returns its name. The caller must deal with what follows.</summary>
    public string StartRandomFailure()
    {
        switch (random.Next(6))
        {
            case 0:
                game.GetService<TaskFactory>().Create<RestartTask>().Start();
                return "restart";
            case 1:
                game.Pair.RestartClient().Client.Start();
                return "restart of the program";
            case 2:
                Server.IsDown = true;
                Server.Restart(); // It comes back as after a crash, with only its database.
                _serverRestartTime = Server.Time.Now.AddSeconds(random.Next(MaxServerDownSeconds));
                return $"server down until {_serverRestartTime:T}";
            case 3:
                Server.DropConnections();
                return "lost connection";
            case 4:
                game.GetService<PerformanceController>().FreeMemory();
                return "low memory";
            default:
                var (width, height) = WindowSizes[random.Next(WindowSizes.Length)];
                game.Pair.ScreenCapture.Resize(width, height);
                return $"size {width}x{height}";
        }
    }

    /// <summary>
    /// Starts the server again when its pause is over. Returns true if the server was down before this call, even if
    /// it still is.
    /// </summary>
    public bool RestoreServerIfDue()
    {
        bool wasDown = Server.IsDown;
        if (wasDown && Server.Time.Now >= _serverRestartTime)
            Server.IsDown = false;
        return wasDown;
    }

    /// <summary>Starts the server again, and waits until the player can act.</summary>
    public void EndFailures()
    {
        Server.IsDown = false;
        game.WaitForRecovery();
    }
}
