namespace Korvo.LocalServer;

/// <summary>Limits attempts to sign in, by the number of wrong passwords. A restart clears all counts.</summary>
/// <remarks>
/// Wrong passwords block a name only for the browser that has sent them, so that nobody can lock out another user. If
/// there are very many for a name, sign-ins from browsers that the user has never used are slowed down.
/// </remarks>
sealed class SignInDesk(GameServer server)
{
    const int MostWaiting = 256;
    const int MostTries = 5;
    const int MostTriesOfAll = 100;
    const int MostKept = 2000;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(15);
    static readonly TimeSpan FirstRest = TimeSpan.FromMinutes(1);
    static readonly TimeSpan LongestRest = TimeSpan.FromMinutes(30);
    static readonly TimeSpan Memory = TimeSpan.FromHours(1);

    readonly OrderedDictionary<string, DateTimeOffset> _waiting = [];

    /// <summary>The wrong passwords by name and browser. The entry without a browser counts all of them.</summary>
    readonly Dictionary<(string Name, string? Browser), (int Tries, DateTimeOffset Last)> _wrong = [];

    /// <summary>Whether this sign-in can still be completed. The first call for it starts the time limit.</summary>
    public bool IsOpen(string state)
    {
        string key = Registry.KeyOf(state);
        if (_waiting.TryGetValue(key, out var since))
            return server.Now - since < Patience;
        if (_waiting.Count == MostWaiting)
            _waiting.RemoveAt(0);
        _waiting[key] = server.Now;
        return true;
    }

    /// <summary>
    /// How long this browser must wait before its next attempt with this name. After some wrong passwords, each further
    /// one doubles the time.
    /// </summary>
    public TimeSpan RestOf(string name, string? browser)
    {
        var (tries, last) = Wrong(KeyOf(name, browser));
        if (tries < MostTries)
            return TimeSpan.Zero;
        var rest = FirstRest * Math.Pow(2, tries - MostTries);
        return last + (rest < LongestRest ? rest : LongestRest) - server.Now;
    }

    /// <summary>Whether there were so many wrong passwords for a name that unknown browsers are slowed down.</summary>
    public bool IsBesieged(string name) => Wrong(KeyOf(name)).Tries >= MostTriesOfAll;

    /// <summary>
    /// Counts an attempt as wrong before the password is checked. Otherwise, a browser could send many attempts at once
    /// before the first one is counted.
    /// </summary>
    public void Count(string name, string? browser)
    {
        Add(KeyOf(name), 1);
        Add(KeyOf(name, browser), 1);
    }

    /// <summary>Called when the password was right after all.</summary>
    public void Forgive(string name, string? browser)
    {
        if (_wrong.Remove(KeyOf(name, browser)))
            Add(KeyOf(name), -1);
    }

    void Add((string, string?) key, int tries)
    {
        tries += Wrong(key).Tries;
        if (_wrong.Count >= MostKept)
            _wrong.Remove(_wrong.MinBy(wrong => wrong.Value.Last).Key);
        _wrong[key] = (tries, server.Now);
    }

    (int Tries, DateTimeOffset Last) Wrong((string, string?) key) =>
        _wrong.TryGetValue(key, out var wrong) && server.Now - wrong.Last < Memory ? wrong : default;

    static (string, string?) KeyOf(string name) => (name.ToLowerInvariant(), null);

    /// <summary>All requests without a browser secret count as one browser.</summary>
    static (string, string?) KeyOf(string name, string? browser) => (name.ToLowerInvariant(), Registry.KeyOf(browser));
}
