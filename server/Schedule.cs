namespace Korvo.LocalServer;

/// <summary>What is to happen at a later time. Nothing runs by itself: the server's step runs what is due.</summary>
public sealed class Schedule(TimeProvider time)
{
    readonly PriorityQueue<Action, (DateTimeOffset Due, long Order)> _waiting = new();
    long _count;

    public void At(DateTimeOffset due, Action action) => _waiting.Enqueue(action, (due, _count++));

    /// <summary>Takes out the next action whose time has come, or null.</summary>
    public Action Next() =>
        _waiting.TryPeek(out _, out var next) && next.Due <= time.GetUtcNow() ? _waiting.Dequeue() : null;
}
