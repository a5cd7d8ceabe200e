namespace Korvo.Engine;

/// <summary>
/// Services that work outside the main loop: background jobs and the network. Tests replace them by inline versions
/// without threads, so that every run is the same.
/// </summary>
public static class Lanes
{
    public static IWorkerLane Worker { get; set; } = new ThreadedWorkerLane();

    /// <summary>
    /// Reads and decodes content. Separate from <see cref="Worker"/>, so that a large image does not delay the server's
    /// messages.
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
