namespace Korvo.Logging;

/// <summary>A queue of calls to a service that is not ready yet.</summary>
sealed class PendingCalls
{
    /// <summary>The maximum number of calls, because the service never starts in test realms.</summary>
    internal const int MaxCalls = 1000;

    readonly Queue<Action> _calls = [];

    public void Add(Action call)
    {
        if (_calls.Count < MaxCalls)
            _calls.Enqueue(call);
    }

    /// <summary>Makes the calls, unless the player has declined statistics meanwhile.</summary>
    public void InvokeAll()
    {
        while (_calls.TryDequeue(out var call))
            if (OutsideServices.IsStatisticsAllowed)
                call();
    }

    public void Clear() => _calls.Clear();
}
