namespace Korvo.LocalServer;

/// <summary>
/// The open connections. There is a bound to those who play, and to the number and stay of those who never sign in.
/// </summary>
sealed class Sessions
{
    /// <summary>
    /// Enough for somebody to sign in while a thousand others come in the same second. With half a message from each
    /// they take 20 MB.
    /// </summary>
    internal const int MaxAnonymous = 1024;
    internal const int MaxPlayers = 64;

    static readonly TimeSpan SignInTimeout = TimeSpan.FromMinutes(3);

    readonly List<Session> _anonymous = [];
    readonly Dictionary<SessionKey, Session> _byKey = [];

    public IEnumerable<Session> PlayerSessions => _byKey.Values.Where(session => !session.Key.IsForBattle);

    public bool IsPlaying(int player) => _byKey.ContainsKey(new(player));

    public bool HasRoomFor(int player) =>
        IsPlaying(player) || _byKey.Keys.Select(key => key.Player).Distinct().Count() < MaxPlayers;

    /// <summary>Those who are in no battle, whoever has been away from play for the longest time first.</summary>
    public IEnumerable<Session> IdleSessions =>
        PlayerSessions
            .Where(session => !_byKey.ContainsKey(session.Key with { IsForBattle = true }))
            .OrderBy(session => session.LastPlayed);

    /// <summary>A connection may report its end long after it was given up, when its seat is somebody else's.</summary>
    public bool Contains(Session session) =>
        session.IsSignedIn ? _byKey.GetValueOrDefault(session.Key) == session : _anonymous.Contains(session);

    /// <summary>Where a player hears of an event; null when he is not there.</summary>
    public Session? FindForEvent(int player, RemoteEventName name) =>
        _byKey.GetValueOrDefault(SessionKey.ForEvent(player, name));

    /// <summary>The stranger who has waited longest makes room, so that a crowd of them keeps nobody out.</summary>
    public void Add(Session session)
    {
        if (_anonymous.Count == MaxAnonymous)
            _anonymous[0].Close();
        _anonymous.Add(session);
    }

    /// <returns>Whether a player has left.</returns>
    public bool Remove(Session session) =>
        !_anonymous.Remove(session) && Contains(session) && _byKey.Remove(session.Key);

    /// <summary>
    /// Gives a connection its seat, and ends the one that had it. A sign-in elsewhere also ends the battle's
    /// connection; the battle's ends no other.
    /// </summary>
    public void Assign(Session session, SessionKey key)
    {
        if (session.Key == key)
            return;
        Remove(session);
        if (_byKey.GetValueOrDefault(key) is { } other)
        {
            if (!key.IsForBattle)
                other.Send(MessageEncoder.Encode(RemoteEventName.kick_by_device, new object()));
            other.Close();
            _byKey.GetValueOrDefault(key with { IsForBattle = true })?.Close();
        }
        session.Key = key;
        _byKey[key] = session;
    }

    public void CloseTimedOut(DateTimeOffset now)
    {
        while (_anonymous is [var first, ..] && now - first.Opened > SignInTimeout)
            first.Close();
    }

    public void Close(int player)
    {
        foreach (var session in _byKey.Values.Where(session => session.Key.Player == player).ToList())
            session.Close();
    }

    public void CloseAll()
    {
        foreach (var session in _anonymous.Concat(_byKey.Values).ToList())
            session.Close();
    }
}
