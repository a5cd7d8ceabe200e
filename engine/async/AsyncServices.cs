namespace Korvo.Engine;

/// <summary>
/// Services that work outside the main loop: background jobs and the network. Tests replace them by inline versions
/// without threads, so that every run is the same.
/// </summary>
public static class AsyncServices
{
    public static IWorkQueue Worker { get; set; } = new ThreadedWorkQueue();

    /// <summary>
    /// Reads and decodes content. Separate from <see cref="Worker"/>, so that a large image does not delay the server's
    /// messages.
    /// </summary>
    public static IWorkQueue Content { get; set; } = new ThreadedWorkQueue();
    public static IHttpTransport Http { get; set; } = new ThreadedHttpTransport();
    public static ISocketTransport Socket { get; set; } = new ThreadedSocketTransport();
    public static IDatagramTransport Datagram { get; set; } = new ThreadedDatagramTransport();

    internal static void RunCallbacks()
    {
        Http.RunCallbacks();
        Worker.RunCallbacks();
        Content.RunCallbacks();
    }
}
