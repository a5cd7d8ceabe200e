namespace Korvo.LocalServer;

/// <summary>
/// Lets only a few do something at a time; the others wait. Known players go first, then the newest stranger: whoever
/// tries passwords without end has many requests waiting, and so slows down himself instead of the next player.
/// </summary>
sealed class PrioritySemaphore(int places)
{
    readonly Lock _gate = new();
    readonly PriorityQueue<TaskCompletionSource, (bool IsStranger, long Number)> _waiting = new();
    int _free = places;
    long _number;

    public async Task Wait(bool isKnown, CancellationToken cancellationToken)
    {
        var place = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_gate)
        {
            if (_free > 0)
            {
                _free--;
                return;
            }
            _number--;
            _waiting.Enqueue(place, (!isKnown, _number));
        }
        using var leaving = cancellationToken.Register(() => CancelWait(place, cancellationToken));
        await place.Task;
    }

    void CancelWait(TaskCompletionSource place, CancellationToken cancellationToken)
    {
        lock (_gate)
            if (_waiting.Remove(place, out _, out _))
                place.SetCanceled(cancellationToken);
    }

    /// <summary>Gives the place to the next one.</summary>
    public void Release()
    {
        lock (_gate)
            if (_waiting.TryDequeue(out var next, out _))
                next.SetResult();
            else
                _free++;
    }
}
