namespace Korvo.Engine;

using System.Collections.Concurrent;

/// <summary>Runs jobs on a background thread, which starts with the first job.</summary>
public sealed class ThreadedWorkQueue : IWorkQueue
{
    readonly BlockingCollection<Action> _jobs = [];
    readonly ConcurrentQueue<Action> _results = [];
    Thread _thread;

    public void Enqueue<T>(Func<T> work, Action<T, Exception> onCompleted)
    {
        if (_thread == null)
        {
            _thread = new Thread(RunJobs) { IsBackground = true, Name = "worker" };
            _thread.Start();
        }
        _jobs.Add(() =>
        {
            T result = default;
            Exception error = null;
            try
            {
                result = work();
            }
            catch (Exception e)
            {
                error = e;
            }
            _results.Enqueue(() => onCompleted(result, error));
        });
    }

    void RunJobs()
    {
        foreach (var job in _jobs.GetConsumingEnumerable())
            job();
    }

    public void RunCallbacks()
    {
        // Only handles the results that exist now. Callbacks may queue new jobs, whose results wait for the next frame.
        for (int left = _results.Count; left > 0 && _results.TryDequeue(out var result); left--)
            Faults.RunSafely(result);
    }

    public void Dispose() => _jobs.CompleteAdding();
}
