namespace Korvo.Engine;

/// <summary>Does its jobs on the main thread, one frame after they were asked for.</summary>
public sealed class InlineWorkerLane : IWorkerLane
{
    readonly Queue<(Action Work, Action HandOver)> _jobs = [];

    public void Run<T>(Func<T> work, Action<T, Exception> done)
    {
        var outcome = new Lazy<(T Result, Exception Error)>(() =>
        {
            try
            {
                return (work(), null);
            }
            catch (Exception e)
            {
                return (default, e);
            }
        });
        _jobs.Enqueue((() => _ = outcome.Value, () => done(outcome.Value.Result, outcome.Value.Error)));
    }

    /// <summary>
    /// Does the work now, so that only handing it over is left to the next frame, as where another thread works.
    /// </summary>
    public void WorkAhead()
    {
        foreach (var (work, _) in _jobs)
            work();
    }

    public void Deliver()
    {
        for (int left = _jobs.Count; left > 0; left--)
            Faults.Guard(_jobs.Dequeue().HandOver);
    }

    public void Dispose() => _jobs.Clear();
}
