namespace Korvo.LocalServer;

/// <summary>Limits attempts to sign in, by the number of wrong passwords. A restart clears all counts.</summary>
/// <remarks>
/// Wrong passwords block a name only for the browser that has sent them, so that nobody can lock out another user.
/// After very many wrong passwords for a name, sign-ins from browsers that the user has never used are slowed down.
/// The class is not thread-safe. Web pages use it one at a time.
/// </remarks>
sealed class SignInLimiter(GameServer server)
{
    /// <summary>The number of wrong passwords after which a browser has to wait.</summary>
    const int MaxPerBrowser = 5;

    /// <summary>The number of wrong passwords for a name, from all browsers, that counts as an attack.</summary>
    const int MaxPerName = 100;
    const int MaxEntries = 2000;

    static readonly TimeSpan MinWaitTime = TimeSpan.FromMinutes(1);
    static readonly TimeSpan MaxWaitTime = TimeSpan.FromMinutes(30);
    static readonly TimeSpan EntryLifetime = TimeSpan.FromHours(1);

    /// <summary>
    /// The wrong passwords for each name: one entry for each browser, and one without a browser for all of them
    /// together.
    /// </summary>
    readonly Dictionary<(string Name, string? Browser), (int Count, DateTimeOffset Last)> _wrongPasswords = [];

    /// <summary>
    /// How long this browser must wait before its next attempt with this name; 0 or less if it need not wait. After
    /// some wrong passwords, each further one doubles the time.
    /// </summary>
    public TimeSpan GetWaitTime(string name, string? browser)
    {
        var (count, last) = GetEntry(CreateBrowserKey(name, browser));
        if (count < MaxPerBrowser)
            return TimeSpan.Zero;

        // As a plain number, because after many attempts, the doubled time would be too long for a TimeSpan.
        double minutes = MinWaitTime.TotalMinutes * Math.Pow(2, count - MaxPerBrowser);
        var waitTime = TimeSpan.FromMinutes(Math.Min(minutes, MaxWaitTime.TotalMinutes));
        return last + waitTime - server.Now;
    }

    /// <summary>True if a name had so many wrong passwords that unknown browsers are slowed down.</summary>
    public bool IsUnderAttack(string name) => GetEntry(CreateTotalKey(name)).Count >= MaxPerName;

    /// <summary>
    /// Counts an attempt as wrong before the password is checked. Otherwise, a browser could send many attempts at once
    /// before the first one is counted.
    /// </summary>
    public void RecordAttempt(string name, string? browser)
    {
        AddToCount(CreateTotalKey(name), 1);
        AddToCount(CreateBrowserKey(name, browser), 1);
    }

    /// <summary>Called when the password was right after all.</summary>
    public void ClearAttempts(string name, string? browser)
    {
        if (_wrongPasswords.Remove(CreateBrowserKey(name, browser)))
            AddToCount(CreateTotalKey(name), -1); // only the last one: the earlier ones were wrong
    }

    void AddToCount((string, string?) key, int change)
    {
        int count = GetEntry(key).Count + change;
        bool needsRoom = _wrongPasswords.Count >= MaxEntries && !_wrongPasswords.ContainsKey(key);
        if (needsRoom)
            _wrongPasswords.Remove(_wrongPasswords.MinBy(entry => entry.Value.Last).Key);
        _wrongPasswords[key] = (count, server.Now);
    }

    (int Count, DateTimeOffset Last) GetEntry((string, string?) key) =>
        _wrongPasswords.TryGetValue(key, out var entry) && server.Now - entry.Last < EntryLifetime ? entry : default;

    static (string, string?) CreateTotalKey(string name) => (name.ToLowerInvariant(), null);

    /// <param name="browser">The browser's secret. All requests without one count as the same browser.</param>
    static (string, string?) CreateBrowserKey(string name, string? browser) =>
        (name.ToLowerInvariant(), WebAccounts.HashSecret(browser));
}
