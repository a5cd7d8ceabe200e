namespace Korvo.Engine;

/// <summary>
/// The ways out of the main loop. The program uses threads; a test puts inline forms here,
/// so that nothing happens but what the test turns.
/// </summary>
public static class Lanes
{
    public static IWorkerLane Worker { get; set; } = new ThreadedWorkerLane();

    /// <summary>
    /// Reads and decodes content; a lane of its own, so that a large picture never holds up the server's messages.
    /// </summary>
    public static IWorkerLane Content { get; set; } = new ThreadedWorkerLane();
    public static IHttpLane Http { get; set; } = new ThreadedHttpLane();
    public static ISocketLane Socket { get; set; } = new ThreadedSocketLane();
    public static IDatagramLane Datagram { get; set; } = new ThreadedDatagramLane();

    internal static void Deliver()
    {
        Http.Deliver();
        Worker.Deliver();
        Content.Deliver();
    }
}
