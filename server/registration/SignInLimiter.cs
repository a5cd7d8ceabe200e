namespace Korvo.LocalServer;

/// <summary>Limits attempts to sign in, by the number of wrong passwords. A restart clears all counts.</summary>
/// <remarks>
/// Wrong passwords block a name only for the browser that has sent them, so that nobody can lock out another user.
/// After very many wrong passwords for a name, sign-ins from browsers that the user has never used are slowed down.
/// The class is not thread-safe. Web pages call it in their steps, which run one at a time.
/// </remarks>
sealed class SignInLimiter(GameServer server)
{
    const int MaxPending = 256;
    const int MaxAttempts = 5;
    const int MaxTotalAttempts = 100;
    const int MaxEntries = 2000;

    static readonly TimeSpan SignInTimeout = TimeSpan.FromMinutes(15);
    static readonly TimeSpan MinWaitTime = TimeSpan.FromMinutes(1);
    static readonly TimeSpan MaxWaitTime = TimeSpan.FromMinutes(30);
    static readonly TimeSpan AttemptLifetime = TimeSpan.FromHours(1);

    /// <summary>When each open sign-in started, by the hash of its state. The oldest is first.</summary>
    readonly OrderedDictionary<string, DateTimeOffset> _pending = [];

    /// <summary>The wrong passwords by name and browser. The entry without a browser is the total for a name.</summary>
    readonly Dictionary<(string Name, string? Browser), (int Tries, DateTimeOffset Last)> _attempts = [];

    /// <summary>Whether this sign-in can still be completed. The first call for it starts the time limit.</summary>
    /// <param name="state">The random text by which the game's client recognises the sign-in.</param>
    public bool TryOpenSignIn(string state)
    {
        string key = WebAccounts.HashSecret(state);
        if (_pending.TryGetValue(key, out var since))
            return server.Now - since < SignInTimeout;
        // The removed sign-in could be opened again. Nobody gains from that, because anyone can start a new one.
        if (_pending.Count == MaxPending)
            _pending.RemoveAt(0);
        _pending[key] = server.Now;
        return true;
    }

    /// <summary>
    /// How long this browser must wait before its next attempt with this name; 0 or less if it need not wait. After
    /// some wrong passwords, each further one doubles the time.
    /// </summary>
    public TimeSpan GetWaitTime(string name, string? browser)
    {
        var (tries, last) = GetAttempts(CreateKey(name, browser));
        if (tries < MaxAttempts)
            return TimeSpan.Zero;

        // As a plain number, because after many attempts, the doubled time would be too long for a TimeSpan.
        double minutes = MinWaitTime.TotalMinutes * Math.Pow(2, tries - MaxAttempts);
        var waitTime = TimeSpan.FromMinutes(Math.Min(minutes, MaxWaitTime.TotalMinutes));
        return last + waitTime - server.Now;
    }

    /// <summary>True if a name had so many wrong passwords that unknown browsers are slowed down.</summary>
    public bool IsUnderAttack(string name) => GetAttempts(CreateKey(name)).Tries >= MaxTotalAttempts;

    /// <summary>
    /// Counts an attempt as wrong before the password is checked. Otherwise, a browser could send many attempts at once
    /// before the first one is counted.
    /// </summary>
    public void RecordAttempt(string name, string? browser)
    {
        AddAttempts(CreateKey(name), 1);
        AddAttempts(CreateKey(name, browser), 1);
    }

    /// <summary>Called when the password was right after all.</summary>
    public void ClearAttempts(string name, string? browser)
    {
        if (_attempts.Remove(CreateKey(name, browser)))
            AddAttempts(CreateKey(name), -1); // only the last one: the earlier ones were wrong
    }

    void AddAttempts((string, string?) key, int attempts)
    {
        attempts += GetAttempts(key).Tries;
        if (_attempts.Count >= MaxEntries)
            _attempts.Remove(_attempts.MinBy(entry => entry.Value.Last).Key);
        _attempts[key] = (attempts, server.Now);
    }

    (int Tries, DateTimeOffset Last) GetAttempts((string, string?) key) =>
        _attempts.TryGetValue(key, out var attempts) && server.Now - attempts.Last < AttemptLifetime
            ? attempts
            : default;

    static (string, string?) CreateKey(string name) => (name.ToLowerInvariant(), null);

    /// <summary>All requests without a browser secret are treated as if they came from one browser.</summary>
    static (string, string?) CreateKey(string name, string? browser) =>
        (name.ToLowerInvariant(), WebAccounts.HashSecret(browser));
}
