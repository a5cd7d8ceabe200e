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
    internal const int MostStrangers = 1024;
    internal const int MostPlayers = 64;

    static readonly TimeSpan TimeToSignIn = TimeSpan.FromMinutes(3);

    readonly List<Session> _strangers = [];
    readonly Dictionary<Seat, Session> _seated = [];

    public IEnumerable<Session> Playing => _seated.Values.Where(session => !session.Seat.IsForBattle);

    public bool IsPlaying(int player) => _seated.ContainsKey(new(player));

    public bool HasRoomFor(int player) =>
        IsPlaying(player) || _seated.Keys.Select(seat => seat.Player).Distinct().Count() < MostPlayers;

    /// <summary>Those who are in no battle, whoever has been away from play for the longest time first.</summary>
    public IEnumerable<Session> Resting =>
        Playing
            .Where(session => !_seated.ContainsKey(session.Seat with { IsForBattle = true }))
            .OrderBy(session => session.LastPlayed);

    /// <summary>A connection may report its end long after it was given up, when its seat is somebody else's.</summary>
    public bool Has(Session session) =>
        session.IsSignedIn ? _seated.GetValueOrDefault(session.Seat) == session : _strangers.Contains(session);

    /// <summary>Where a player hears of an event; null when he is not there.</summary>
    public Session? For(int player, RemoteEventName name) => _seated.GetValueOrDefault(Seat.For(player, name));

    /// <summary>The stranger who has waited longest makes room, so that a crowd of them keeps nobody out.</summary>
    public void Add(Session session)
    {
        if (_strangers.Count == MostStrangers)
            _strangers[0].Close();
        _strangers.Add(session);
    }

    /// <returns>Whether a player has left.</returns>
    public bool Remove(Session session) => !_strangers.Remove(session) && Has(session) && _seated.Remove(session.Seat);

    /// <summary>
    /// Gives a connection its seat, and ends the one that had it. A sign-in elsewhere also ends the battle's
    /// connection; the battle's ends no other.
    /// </summary>
    public void Give(Session session, Seat seat)
    {
        if (session.Seat == seat)
            return;
        Remove(session);
        if (_seated.GetValueOrDefault(seat) is { } other)
        {
            if (!seat.IsForBattle)
                other.Send(Frames.Of(RemoteEventName.kick_by_device, new object()));
            other.Close();
            _seated.GetValueOrDefault(seat with { IsForBattle = true })?.Close();
        }
        session.Seat = seat;
        _seated[seat] = session;
    }

    public void CloseStrangers(DateTimeOffset now)
    {
        while (_strangers is [var first, ..] && now - first.Opened > TimeToSignIn)
            first.Close();
    }

    public void Close(int player)
    {
        foreach (var session in _seated.Values.Where(session => session.Seat.Player == player).ToList())
            session.Close();
    }

    public void CloseAll()
    {
        foreach (var session in _strangers.Concat(_seated.Values).ToList())
            session.Close();
    }
}
