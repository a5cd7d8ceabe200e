namespace Korvo.LocalServer;

/// <summary>
/// A semaphore that lets known players in first, and then the newest request of a stranger. Somebody who tries many
/// passwords thus delays his own older requests, and not the next player.
/// </summary>
sealed class PrioritySemaphore(int places)
{
    readonly Lock _gate = new();
    readonly PriorityQueue<TaskCompletionSource, (bool HasLowPriority, long Number)> _waiting = new();
    int _free = places;
    long _lowestNumber;

    public async Task Wait(bool hasPriority, CancellationToken cancellationToken)
    {
        var place = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_gate)
        {
            if (_free > 0)
            {
                _free--;
                return;
            }

            // The lowest entry gets in next. Newer callers get lower numbers, so that somebody with many requests only
            // delays his own older ones.
            _lowestNumber--;
            _waiting.Enqueue(place, (HasLowPriority: !hasPriority, _lowestNumber));
        }

        using var registration = cancellationToken.Register(() => CancelWait(place, cancellationToken));
        await place.Task;
    }

    void CancelWait(TaskCompletionSource place, CancellationToken cancellationToken)
    {
        lock (_gate)
        {
            if (_waiting.Remove(place, out _, out _))
                place.SetCanceled(cancellationToken);
        }
    }

    /// <summary>Lets the next waiting caller in.</summary>
    public void Release()
    {
        lock (_gate)
        {
            if (_waiting.TryDequeue(out var next, out _))
                next.SetResult();
            else
                _free++;
        }
    }
}
