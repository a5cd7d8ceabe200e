namespace Korvo.Engine;

/// <summary>Runs jobs in the background, one after the other, and returns the results to the main thread.</summary>
public interface IWorkQueue : IDisposable
{
    /// <summary>
    /// Queues a job. The callback is called in a later frame on the main thread, with the result or the exception.
    /// </summary>
    void Enqueue<T>(Func<T> work, Action<T, Exception> onCompleted);

    /// <summary>Calls the callbacks of finished jobs. Called once per frame.</summary>
    void RunCallbacks();
}
