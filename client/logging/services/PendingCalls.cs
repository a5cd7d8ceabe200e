namespace Korvo.Logging;

/// <summary>A queue of calls to a service that is not ready yet.</summary>
sealed class PendingCalls
{
    /// <summary>
    /// The maximum number of stored calls; further ones are dropped. In test realms, the service never starts, so the
    /// queue would grow without end.
    /// </summary>
    internal const int MaxCalls = 1000;

    readonly Queue<Action> _calls = [];

    public void Add(Action call)
    {
        if (_calls.Count < MaxCalls)
            _calls.Enqueue(call);
    }

    /// <summary>Makes the stored calls. Drops them if the player has declined statistics in the meantime.</summary>
    public void InvokeAll()
    {
        while (_calls.TryDequeue(out var call))
            if (OutsideServices.IsStatisticsAllowed)
                call();
    }

    public void Clear() => _calls.Clear();
}
