namespace Korvo.Logging;

/// <summary>Calls to a service that is not ready yet, in the order in which they were made.</summary>
sealed class WaitingCalls
{
    /// <summary>On test realms the service never starts; what exceeds this is lost.</summary>
    internal const int Most = 1000;

    readonly Queue<Action> _calls = [];

    public void Add(Action call)
    {
        if (_calls.Count < Most)
            _calls.Enqueue(call);
    }

    /// <summary>Makes the calls, unless the player has declined statistics since.</summary>
    public void MakeAll()
    {
        while (_calls.TryDequeue(out var call))
            if (OutsideServices.IsStatisticsAllowed)
                call();
    }

    public void Clear() => _calls.Clear();
}
