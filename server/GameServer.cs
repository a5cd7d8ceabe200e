namespace Korvo.LocalServer;

/// <summary>
/// The game server without any transport. It does one thing at a time, whichever thread calls; it takes its time from the
/// clock it was given, and never waits. So it runs behind real sockets as well as inside a test.
/// </summary>
public sealed class GameServer : IDisposable
{
    /// <summary>The error of a request that could not be read, or in which the server itself failed.</summary>
    public const string InternalError = "error_server";

    static readonly string Pong = new Encoder().Encode(new(EnginePacketType.PONG));

    readonly Lock _gate = new();
    readonly Decoder _decoder = new();
    readonly Parser _parser = new();
    readonly TimeProvider _time;
    readonly Store _store;
    readonly Schedule _schedule;
    readonly HashSet<Session> _sessions = [];
    readonly Dictionary<string, string> _refusals = [];

    public GameServer(TimeProvider time, Store store, GameContent content)
    {
        (_time, _store, Content) = (time, store, content);
        _schedule = new(time);
        Accounts = new(store, content);
        Tokens = new(store, time);
        Realm = new(time);
    }

    /// <summary>Lines for whoever runs the server. They never hold a token or the body of a request.</summary>
    public event Action<string> Log;

    /// <summary>Where clients reach this server.</summary>
    public string Address { get; set; } = "127.0.0.1:9095";

    public Realm Realm { get; }
    internal GameContent Content { get; }
    internal Accounts Accounts { get; }
    internal Tokens Tokens { get; }
    internal DateTimeOffset Now => _time.GetUtcNow();

    /// <summary>Opens a session for a client that has just connected.</summary>
    public Session Connect(IConnection connection)
    {
        lock (_gate)
        {
            var session = new Session(this, connection);
            if (Realm.IsOpen)
                _sessions.Add(session);
            else
                session.Close();
            return session;
        }
    }

    /// <summary>Answers an HTTP request.</summary>
    public WebReply Answer(WebRequest request)
    {
        lock (_gate)
            try
            {
                var reply = Pages.Answer(this, request);
                _store.Commit();
                return reply;
            }
            catch (Exception e)
            {
                _store.Undo();
                if (e is Refusal refusal)
                    return WebReply.Error(400, refusal.Error);
                Write($"{request.Method} {request.Path} failed: {e}");
                return WebReply.Error(500, InternalError);
            }
    }

    /// <summary>Does what has become due.</summary>
    public void Step()
    {
        lock (_gate)
            while (_schedule.Next() is { } action)
                action();
    }

    /// <summary>Has the next request of this kind fail with an error.</summary>
    public void RefuseNext(RemoteEventName request, string error)
    {
        lock (_gate)
            _refusals[request.ToString()] = error;
    }

    /// <summary>Closes the realm from one time to another. Who still plays when it begins is disconnected.</summary>
    public void PlanMaintenance(DateTimeOffset from, DateTimeOffset until)
    {
        lock (_gate)
        {
            Realm.Plan(from, until);
            _schedule.At(from, () =>
            {
                if (Realm.IsOpen)
                    return;
                foreach (var session in _sessions.ToList())
                    session.Close();
            });
        }
    }

    /// <summary>Pushes an event to everybody who plays.</summary>
    public void Push(RemoteEventName name, object body)
    {
        lock (_gate)
            foreach (var session in _sessions.Where(s => s.Account != null))
                session.Send(Turn.Frame(name, body));
    }

    internal void Receive(Session session, string message)
    {
        lock (_gate)
        {
            if (!_sessions.Contains(session))
                return;
            try
            {
                var packet = _decoder.Decode(message);
                if (packet.enginePacketType == EnginePacketType.PING)
                    session.Send(Pong);
                else if (packet.enginePacketType == EnginePacketType.CLOSE)
                    session.Close();
                else if (packet.json != null)
                    Handle(session, _parser.Parse(packet.json));
            }
            catch (SocketProtocolError)
            {
                Write("A message that is no packet was ignored.");
            }
        }
    }

    internal void Leave(Session session)
    {
        lock (_gate)
        {
            _sessions.Remove(session);
            // A connection may report its end long after it was given up, when the account is somebody else's again.
            var account = session.Account;
            session.Account = null;
            if (account != null && !_sessions.Any(s => s.Account == account))
                Accounts.Forget(account);
        }
    }

    internal void Write(string line) => Log?.Invoke(line);

    void Handle(Session session, SocketEvent message)
    {
        if (!Handlers.Requests.TryGetValue(message.name, out var rule))
        {
            Write($"The request {Printable(message.name)} is unknown and answered with ok.");
            rule = Handlers.Unknown;
        }

        var turn = new Turn(this, session.Account);
        IRemoteData request = null;
        List<string> answer;
        try
        {
            request = rule.Read(message.data);
            if (_refusals.Remove(message.name, out string error))
                throw new Refusal(error);
            if (turn.Account == null && !rule.IsOpen)
                throw new Refusal(ServerError.ERROR_TOKEN_ERROR);
            answer = turn.Write(rule.Answer(turn, request), request.ID);
            Accounts.Save();
        }
        catch (Exception e)
        {
            Accounts.Undo();
            turn = new(this, session.Account, e is Refusal ? turn : null);
            if (e is not Refusal)
                Write(request == null ? $"The request {Printable(message.name)} could not be read." : $"The request {message.name} failed: {e}");
            if (!TryReadId(request, message.data, out long id))
                return;
            answer = turn.Write(rule.Refuse(e is Refusal refusal ? refusal.Error : InternalError), id);
        }

        if (turn.Account != session.Account)
            Seat(session, turn.Account);
        foreach (string text in answer)
            session.Send(text);
    }

    /// <summary>Gives the connection to a player. Wherever else the account is signed in, it is signed out.</summary>
    void Seat(Session session, Account account)
    {
        Leave(session);
        session.Account = account;
        _sessions.Add(session);
        foreach (var other in _sessions.Where(s => s != session && s.Account == account).ToList())
        {
            other.Send(Turn.Frame(RemoteEventName.kick_by_device, new object()));
            other.Close();
        }
    }

    /// <summary>A request that could not be read may still say which answer the client waits for.</summary>
    static bool TryReadId(IRemoteData request, string body, out long id)
    {
        try
        {
            id = (request ?? Handlers.Unknown.Read(body)).ID;
            return true;
        }
        catch
        {
            id = 0;
            return false;
        }
    }

    static string Printable(string name) => name.Length <= 40 && name.All(char.IsAsciiLetterOrDigit) ? name : Json.Write(name[..Math.Min(name.Length, 40)]);

    public void Dispose()
    {
        lock (_gate)
            _store.Dispose();
    }
}
