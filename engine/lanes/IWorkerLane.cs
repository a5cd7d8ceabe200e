namespace Korvo.Engine;

/// <summary>
/// Runs work beside the main loop, one job after the other, and brings each result back to the main thread.
/// </summary>
public interface IWorkerLane : IDisposable
{
    /// <summary>
    /// Queues <paramref name="work"/>; <paramref name="done"/> runs on the main thread in a later frame, with the
    /// result or what went wrong.
    /// </summary>
    void Run<T>(Func<T> work, Action<T, Exception> done);

    /// <summary>Hands finished jobs to their callbacks; called once a frame.</summary>
    void Deliver();
}
