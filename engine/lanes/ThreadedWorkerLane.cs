namespace Korvo.Engine;

using System.Collections.Concurrent;

/// <summary>Runs jobs on a background thread, which starts with the first job.</summary>
public sealed class ThreadedWorkerLane : IWorkerLane
{
    readonly BlockingCollection<Action> _jobs = [];
    readonly ConcurrentQueue<Action> _results = [];
    Thread _thread;

    public void Run<T>(Func<T> work, Action<T, Exception> done)
    {
        if (_thread == null)
        {
            _thread = new Thread(Work) { IsBackground = true, Name = "worker" };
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
            _results.Enqueue(() => done(result, error));
        });
    }

    void Work()
    {
        foreach (var job in _jobs.GetConsumingEnumerable())
            job();
    }

    public void Deliver()
    {
        // Only handles the results that exist now. Callbacks may queue new jobs, which must not extend this frame.
        for (int left = _results.Count; left > 0 && _results.TryDequeue(out var result); left--)
            Faults.Guard(result);
    }

    public void Dispose() => _jobs.CompleteAdding();
}
