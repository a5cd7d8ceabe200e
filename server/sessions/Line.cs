namespace Korvo.LocalServer;

/// <summary>
/// Lets only a few do something at a time; the others wait. Known players go first, then the newest stranger: whoever
/// tries passwords without end has many requests waiting, and so slows down himself instead of the next player.
/// </summary>
sealed class Line(int places)
{
    readonly Lock _gate = new();
    readonly PriorityQueue<TaskCompletionSource, (bool IsStranger, long Number)> _waiting = new();
    int _free = places;
    long _number;

    public async Task Enter(bool isKnown, CancellationToken end)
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
        using var leaving = end.Register(() => GiveUp(place, end));
        await place.Task;
    }

    void GiveUp(TaskCompletionSource place, CancellationToken end)
    {
        lock (_gate)
            if (_waiting.Remove(place, out _, out _))
                place.SetCanceled(end);
    }

    /// <summary>Gives the place to the next one.</summary>
    public void Leave()
    {
        lock (_gate)
            if (_waiting.TryDequeue(out var next, out _))
                next.SetResult();
            else
                _free++;
    }
}
