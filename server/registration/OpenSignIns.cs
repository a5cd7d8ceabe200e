namespace Korvo.LocalServer;

/// <summary>
/// The sign-ins that were started in a browser and can still be completed. The class is not thread-safe. Web pages use
/// it one at a time.
/// </summary>
sealed class OpenSignIns(GameServer server)
{
    const int MaxCount = 256;

    static readonly TimeSpan Timeout = TimeSpan.FromMinutes(15);

    /// <summary>When each sign-in started, by the hash of its state. The oldest is first.</summary>
    readonly OrderedDictionary<string, DateTimeOffset> _startTimes = [];

    /// <summary>Whether this sign-in can still be completed. The first call for it starts the time limit.</summary>
    /// <param name="state">The random text by which the game's client recognises the sign-in.</param>
    public bool TryOpen(string state)
    {
        string key = WebAccounts.HashSecret(state);
        if (_startTimes.TryGetValue(key, out var start))
            return server.Now - start < Timeout;

        // The removed sign-in could be opened again. Nobody gains from that, because anyone can start a new one.
        if (_startTimes.Count == MaxCount)
            _startTimes.RemoveAt(0);
        _startTimes[key] = server.Now;
        return true;
    }
}
