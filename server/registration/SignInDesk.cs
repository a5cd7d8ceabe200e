namespace Korvo.LocalServer;

/// <summary>
/// The sign-ins that are under way, and the passwords that were wrong. Both may be forgotten with the server.
/// </summary>
/// <remarks>
/// Wrong passwords close a name only to the browser they came from, so nobody can shut out somebody else. Whoever
/// takes a new browser for each guess makes strangers slow where that name is concerned, and no more.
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

    /// <summary>By name for all browsers together, and by name and browser.</summary>
    readonly Dictionary<(string Name, string? Browser), (int Tries, DateTimeOffset Last)> _wrong = [];

    /// <summary>Whether this sign-in can still be finished. The first question about one begins it.</summary>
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
    /// How long this browser has to wait before it can try the name again: twice as long after each wrong password.
    /// </summary>
    public TimeSpan RestOf(string name, string? browser)
    {
        var (tries, last) = Wrong(KeyOf(name, browser));
        if (tries < MostTries)
            return TimeSpan.Zero;
        var rest = FirstRest * Math.Pow(2, tries - MostTries);
        return last + (rest < LongestRest ? rest : LongestRest) - server.Now;
    }

    /// <summary>Whether so many have guessed at this name that strangers must take their time.</summary>
    public bool IsBesieged(string name) => Wrong(KeyOf(name)).Tries >= MostTriesOfAll;

    /// <summary>
    /// Counts a password as wrong before it is looked at. Whoever tries many at once has then used them all up before
    /// the first is found wrong.
    /// </summary>
    public void Count(string name, string? browser)
    {
        Add(KeyOf(name), 1);
        Add(KeyOf(name, browser), 1);
    }

    /// <summary>The password was right after all.</summary>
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

    /// <summary>All who show no browser count as one.</summary>
    static (string, string?) KeyOf(string name, string? browser) => (name.ToLowerInvariant(), Registry.KeyOf(browser));
}
