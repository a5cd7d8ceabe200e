namespace Korvo.Engine;

/// <summary>Runs the jobs on the main thread, one frame after they were queued.</summary>
public sealed class InlineWorkQueue : IWorkQueue
{
    readonly Queue<(Action Work, Action Callback)> _jobs = [];

    public void Enqueue<T>(Func<T> work, Action<T, Exception> onCompleted)
    {
        // Runs the job only once: in RunJobsNow, or right before its callback.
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
        _jobs.Enqueue((RunJob, RunCallback));

        void RunJob() => _ = outcome.Value;

        void RunCallback()
        {
            var (result, error) = outcome.Value;
            onCompleted(result, error);
        }
    }

    /// <summary>Runs the queued jobs now. Only their callbacks wait for the next frame.</summary>
    public void RunJobsNow()
    {
        foreach (var (work, _) in _jobs)
            work();
    }

    public void RunCallbacks()
    {
        for (int left = _jobs.Count; left > 0; left--)
            Faults.RunSafely(_jobs.Dequeue().Callback);
    }

    public void Dispose() => _jobs.Clear();
}
