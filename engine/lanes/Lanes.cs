namespace Korvo.Engine;

/// <summary>
/// The three ways out of the main loop. The program uses threads; a test puts inline forms here,
/// so that nothing happens but what the test turns.
/// </summary>
public static class Lanes
{
    public static IWorkerLane Worker { get; set; } = new ThreadedWorkerLane();
    public static IHttpLane Http { get; set; } = new ThreadedHttpLane();
    public static ISocketLane Socket { get; set; } = new ThreadedSocketLane();

    internal static void Deliver()
    {
        Http.Deliver();
        Worker.Deliver();
    }
}
