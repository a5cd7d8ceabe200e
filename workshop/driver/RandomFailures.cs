namespace Korvo.Workshop;

using Korvo.App;
using Korvo.Tasks;

/// <summary>
/// What befalls a game that is being played: it ends and begins anew, its server goes, the connection breaks, memory
/// runs out, the window changes its size.
/// </summary>
public sealed class RandomFailures(Driver game, Random random)
{
    const int LongestAbsenceInSeconds = 40;

    static readonly (int Width, int Height)[] Sizes = [(1280, 720), (1024, 768), (2560, 1080), (640, 360)];

    InProcessServer Server => game.Pair.Server;
    DateTimeOffset _serverIsBack;

    /// <summary>Lets one begin, and says which. What follows from it is left to whoever plays.</summary>
    public string StartRandom()
    {
        switch (random.Next(6))
        {
            case 0:
                game.Get<TaskFactory>().Create<RestartTask>().Start();
                return "restart";
            case 1:
                game.Pair.Restart().Client.Start();
                return "end of the program";
            case 2:
                Server.IsDown = true;
                Server.Restart();
                _serverIsBack = Server.Time.Now.AddSeconds(random.Next(LongestAbsenceInSeconds));
                return $"end of the server until {_serverIsBack:T}";
            case 3:
                Server.CutConnections();
                return "cut";
            case 4:
                game.Get<PerformanceController>().FreeMemory();
                return "little memory";
            default:
                var (width, height) = Sizes[random.Next(Sizes.Length)];
                game.Pair.ScreenCapture.Resize(width, height);
                return $"size {width}x{height}";
        }
    }

    /// <summary>Brings the server back when its time has come. True if it has been away until now.</summary>
    public bool RestoreServerIfDue()
    {
        bool wasAway = Server.IsDown;
        if (wasAway && Server.Time.Now >= _serverIsBack)
            Server.IsDown = false;
        return wasAway;
    }

    /// <summary>Until the player can see and do something again.</summary>
    public void Recover()
    {
        Server.IsDown = false;
        game.Recover();
    }
}
