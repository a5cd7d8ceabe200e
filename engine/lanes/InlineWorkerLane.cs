namespace Korvo.Engine;

/// <summary>Does its jobs on the main thread, one frame after they were asked for.</summary>
public sealed class InlineWorkerLane : IWorkerLane
{
    readonly Queue<Action> _jobs = [];

    public void Run<T>(Func<T> work, Action<T, Exception> done) => _jobs.Enqueue(() =>
    {
        T result = default;
        Exception error = null;
        try { result = work(); }
        catch (Exception e) { error = e; }
        done(result, error);
    });

    public void Deliver()
    {
        for (int left = _jobs.Count; left > 0; left--) Faults.Guard(_jobs.Dequeue());
    }

    public void Dispose() => _jobs.Clear();
}
