namespace Korvo.LocalServer;

/// <summary>
/// The sign-ins that are under way, and the bound to wrong passwords. Both may be forgotten with the server.
/// </summary>
sealed class SignInDesk(GameServer server)
{
    const int MostWaiting = 256;
    const int MostTries = 5;
    const int MostNames = 1000;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(15);
    static readonly TimeSpan Rest = TimeSpan.FromMinutes(5);

    readonly OrderedDictionary<string, DateTimeOffset> _waiting = [];
    readonly Dictionary<string, (int Tries, DateTimeOffset Last)> _wrong = [];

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

    /// <summary>Too many wrong passwords for this name, a short while ago.</summary>
    public bool IsClosedFor(string name) =>
        _wrong.TryGetValue(name.ToLowerInvariant(), out var wrong)
        && wrong.Tries >= MostTries
        && server.Now - wrong.Last < Rest;

    public void Count(string name, bool isRight)
    {
        name = name.ToLowerInvariant();
        if (isRight)
        {
            _wrong.Remove(name);
            return;
        }
        if (_wrong.Count >= MostNames)
            _wrong.Remove(_wrong.MinBy(wrong => wrong.Value.Last).Key);
        var before = _wrong.GetValueOrDefault(name);
        _wrong[name] = (server.Now - before.Last < Rest ? before.Tries + 1 : 1, server.Now);
    }
}
