namespace Korvo.LocalServer;

/// <summary>
/// The open connections. The number of players is limited, and so are the number and duration of connections without a
/// sign-in.
/// </summary>
sealed class Sessions
{
    /// <summary>
    /// The maximum number of connections without a sign-in. A player can still sign in while a thousand others connect
    /// in the same second. If each of them has sent half a message, they use 20 MB.
    /// </summary>
    internal const int MaxAnonymousSessions = 1024;
    internal const int MaxOnlinePlayers = 64;

    static readonly TimeSpan SignInTimeout = TimeSpan.FromMinutes(3);

    readonly List<Session> _anonymous = [];
    readonly Dictionary<SessionKey, Session> _byKey = [];

    public IEnumerable<Session> PlayerSessions => _byKey.Values.Where(session => !session.Key.IsForBattle);

    public bool IsConnected(int playerId) => _byKey.ContainsKey(new(playerId));

    public bool HasRoomFor(int playerId) =>
        IsConnected(playerId) || _byKey.Keys.Select(key => key.Player).Distinct().Count() < MaxOnlinePlayers;

    /// <summary>The sessions of players who are in no battle, the longest inactive one first.</summary>
    public IEnumerable<Session> IdleSessions =>
        PlayerSessions
            .Where(session => !_byKey.ContainsKey(session.Key with { IsForBattle = true }))
            .OrderBy(session => session.LastActionTime);

    /// <summary>False for a replaced session, whose connection can report its end much later.</summary>
    public bool Contains(Session session) =>
        session.IsSignedIn ? _byKey.GetValueOrDefault(session.Key) == session : _anonymous.Contains(session);

    /// <summary>The session over which a player receives this event; null if it is not open.</summary>
    public Session? FindForEvent(int playerId, RemoteEventName eventName) =>
        _byKey.GetValueOrDefault(SessionKey.ForEvent(playerId, eventName));

    /// <summary>When too many connections have no sign-in, closes the oldest, so that new ones still get in.</summary>
    public void Add(Session session)
    {
        if (_anonymous.Count == MaxAnonymousSessions)
            _anonymous[0].Close(); // also removes it from the list
        _anonymous.Add(session);
    }

    /// <returns>
    /// True if this was a player's current session; false if it had no sign-in, or if the player has opened another
    /// one.
    /// </returns>
    public bool Remove(Session session)
    {
        bool wasAnonymous = _anonymous.Remove(session);
        if (wasAnonymous)
            return false;

        // If the session was replaced, its key belongs to the new session.
        return Contains(session) && _byKey.Remove(session.Key);
    }

    /// <summary>
    /// Gives a session its key, and closes the session that had the key before. If that was the player's main session,
    /// its connection for a battle is closed too.
    /// </summary>
    public void AssignKey(Session session, SessionKey key)
    {
        if (session.Key == key)
            return;

        Remove(session); // It had no key until now, or another one.
        var oldSession = _byKey.GetValueOrDefault(key);
        if (oldSession != null && key.IsForBattle)
            oldSession.Close(); // the client has connected to the battle again
        else if (oldSession != null)
        {
            oldSession.Send(MessageEncoder.Encode(RemoteEventName.kick_by_device, new object()));
            oldSession.Close();
            _byKey.GetValueOrDefault(key with { IsForBattle = true })?.Close();
        }

        session.Key = key;
        _byKey[key] = session;
    }

    public void CloseTimedOut(DateTimeOffset now)
    {
        while (_anonymous.Count > 0 && now - _anonymous[0].Opened > SignInTimeout)
            _anonymous[0].Close(); // also removes it from the list
    }

    public void Close(int playerId)
    {
        foreach (var session in _byKey.Values.Where(session => session.Key.Player == playerId).ToList())
            session.Close();
    }

    public void CloseAll()
    {
        foreach (var session in _anonymous.Concat(_byKey.Values).ToList())
            session.Close();
    }
}
