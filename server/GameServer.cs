namespace Korvo.LocalServer;

/// <summary>
/// The game server without any transport. It does one thing at a time, whichever thread calls; it takes its time from
/// the clock it was given, and never waits. So it runs behind real sockets as well as inside a test.
/// </summary>
public sealed class GameServer : IDisposable
{
    /// <summary>The error of a request in which the server itself failed.</summary>
    public const string InternalError = ServerError.ERROR_SERVER;

    readonly Lock _gate = new();
    readonly RequestDispatcher _dispatcher;
    readonly TimerRunner _timerRunner;
    bool _hasOpened;
    bool _isInTurn;

    public GameServer(
        TimeProvider time,
        Store store,
        GameContent content,
        bool isTestRealm = false,
        HandlerRegistry? rules = null
    )
    {
        Store = store;
        Content = content;
        Handlers = rules ?? HandlerRegistry.Default;
        Clock = new(time, store);
        Realm = new(Clock, isTestRealm);
        ServerLog = new(Clock, line => Log?.Invoke(line));
        Accounts = new(store);
        Tokens = new(store, Accounts, Clock);
        Timers = new(store);
        Documents = new(store, JsonCache);
        _dispatcher = new(this);
        _timerRunner = new(this);
        Battles = new(this, _gate);
        Visitors = new(this);
        Desk = new(this);
        RecordIndexes.Create(store, Handlers.SharedRecordTypes);
    }

    /// <summary>
    /// Lines for whoever runs the server, each about something that went wrong. They never hold a token or the body of
    /// a request.
    /// </summary>
    public event Action<string>? Log;

    /// <summary>Where clients reach this server.</summary>
    public string Address { get; set; } = "127.0.0.1:9095";

    /// <summary>New players begin with the tutorial. Without it they have all that it would leave them with.</summary>
    public bool HasTutorial { get; set; }

    /// <summary>Decides every chance in the game; tests give it a seed.</summary>
    public Random Random { get; set; } = new();

    public Realm Realm { get; }
    internal GameContent Content { get; }
    internal HandlerRegistry Handlers { get; }
    internal ServerLog ServerLog { get; }
    internal Store Store { get; }
    internal GameClock Clock { get; }
    internal Accounts Accounts { get; }
    internal Tokens Tokens { get; }
    internal Timers Timers { get; }
    internal Documents Documents { get; }
    internal JsonCache JsonCache { get; } = new();
    internal Sessions Sessions { get; } = new();
    internal Visitors Visitors { get; }
    internal SignInDesk Desk { get; }
    internal Battles Battles { get; }
    internal DateTimeOffset Now => Clock.GetUtcNow();

    /// <summary>Opens a session for a client that has just connected.</summary>
    public Session Connect(IConnection connection)
    {
        lock (_gate)
        {
            var session = new Session(this, connection, Now);
            if (Realm.IsOpen)
                Sessions.Add(session);
            else
                session.Close();
            return session;
        }
    }

    /// <summary>Answers an HTTP request.</summary>
    public WebReply HandleRequest(WebRequest request)
    {
        var reply = RunWebStep(() => Pages.Answer(this, request));
        while (reply.Work != null)
            reply = RunWebStep(reply.Work());
        return reply;
    }

    /// <summary>Takes one step of an answer. Its work, if it has some, is left to the caller.</summary>
    internal WebReply RunWebStep(Func<WebReply> step)
    {
        lock (_gate)
            try
            {
                var reply = step();
                Store.Commit();
                return reply;
            }
            catch (Exception e)
            {
                Store.Rollback();
                if (e is not Refusal)
                    ServerLog.Error($"A page failed: {e}");
                string error = RequestDispatcher.GetErrorKey(e);
                return WebReply.Error(error == InternalError ? 500 : 400, error);
            }
    }

    /// <summary>Runs the timers that have become due.</summary>
    public void Step()
    {
        lock (_gate)
        {
            Sessions.CloseTimedOut(Now);
            if (!Realm.IsOpen)
                Sessions.CloseAll();
            RunDueTimers();
        }
    }

    /// <summary>Takes the steps of battles that have become due. Others are served meanwhile.</summary>
    public void StepBattles() => Battles.Step();

    /// <summary>
    /// The number of the account of a guest, who is known by the secret that his device has kept. It is made if there
    /// is none.
    /// </summary>
    public int GetOrCreateGuest(string secret) => RunTurn(0, _ => Accounts.GetOrCreateGuest(secret));

    /// <summary>
    /// A turn that no request asks for: of a page, a battle, a saved game or a test. What it throws undoes it and is
    /// passed on.
    /// </summary>
    /// <param name="player">0 for the realm itself.</param>
    /// <param name="occasion">What the statistics call it.</param>
    public void RunTurn(int player, Action<Turn> act, string occasion = "")
    {
        lock (_gate)
        {
            RunDueTimers();
            var transaction = new Transaction(this, Now) { Occasion = occasion };
            transaction.Run(() => act(transaction.GetPlayerOrRealmTurn(player)));
        }
    }

    /// <inheritdoc cref="RunTurn(int, Action{Turn}, string)"/>
    /// <returns>Documents that come out this way can be read, but no longer changed.</returns>
    public T RunTurn<T>(int player, Func<Turn, T> act)
    {
        T result = default!; // the turn gives it, or throws
        RunTurn(
            player,
            turn =>
            {
                result = act(turn);
            }
        );
        return result;
    }

    /// <summary>
    /// Makes everything that a sign-in shows, for the last player who was here, and throws it away. The first time takes
    /// long, and he would have to wait for it when he comes back.
    /// </summary>
    public void WarmUp()
    {
        try
        {
            if (RunTurn(0, _ => Tokens.LastPlayer) is { } player)
                foreach (var (name, view) in Handlers.Views)
                    RunTurn(player, turn => MessageEncoder.Encode(name, view(turn))); // others get their turn in between
        }
        catch (Exception e)
        {
            ServerLog.Error($"Expecting a player failed: {e}");
        }
    }

    /// <summary>Has the next request of this kind fail with an error.</summary>
    public void FailNextRequest(RemoteEventName request, string error)
    {
        lock (_gate)
            _dispatcher.PlannedErrors[request.ToString()] = error;
    }

    /// <summary>Closes the realm from one time to another. Who still plays when it begins is disconnected.</summary>
    public void PlanMaintenance(DateTimeOffset from, DateTimeOffset until)
    {
        lock (_gate)
            Realm.Plan(from, until);
    }

    /// <summary>Pushes an event to everybody who plays.</summary>
    public void Push(RemoteEventName name, object body)
    {
        lock (_gate)
            foreach (var session in Sessions.PlayerSessions)
                session.Send(MessageEncoder.Encode(name, body));
    }

    internal void Receive(Session session, string message)
    {
        lock (_gate)
        {
            if (!Sessions.Contains(session))
                return;
            session.LastHeard = Now;
            _dispatcher.HandleMessage(session, message);
        }
    }

    internal void OnSessionClosed(Session session)
    {
        lock (_gate)
        {
            if (!Sessions.Remove(session))
                return;
            Battles.LookAway(session.Key.Player);
            if (session.Key.IsForBattle && Sessions.FindForEvent(session.Key.Player, RemoteEventName.login) is { } town)
                town.LastPlayed = Now;
            if (_isInTurn || session.Key.IsForBattle)
                return;
            AnnounceDeparture(session.Key.Player);
            Documents.ReleasePlayer(session.Key.Player);
        }
    }

    void AnnounceDeparture(int player)
    {
        try
        {
            RunTurn(player, turn => turn.Announce(new PlayerLeft()));
        }
        catch (Exception e)
        {
            ServerLog.Error($"Telling that a player has left failed: {e}");
        }
    }

    /// <summary>
    /// Deletes all that is kept about a player. The next sign-in from his device or account makes a new one.
    /// </summary>
    internal void DeletePlayer(int player)
    {
        Sessions.Close(player);
        Visitors.Leave(player);
        foreach (string table in (string[])["documents", "timers", "tokens"])
            Store.Execute($"DELETE FROM {table} WHERE account = ?1", player);
        Accounts.Delete(player);
        Store.Commit();
        Documents.Evict(key => player.Equals(key.Owner));
    }

    /// <summary>
    /// Runs overdue timers before every other turn, so that no rule meets a state that is out of date.
    /// </summary>
    internal void RunDueTimers()
    {
        if (_isInTurn)
            throw new InvalidOperationException(
                "One turn cannot begin inside another. Use turn.With for another player."
            );
        _timerRunner.RunDueTimers();
        if (_hasOpened)
            return;
        _hasOpened = true;
        try
        {
            RunTurn(0, turn => turn.Announce(new RealmOpened()));
        }
        catch (Exception e)
        {
            ServerLog.Error($"Opening the realm failed: {e}");
        }
    }

    internal void BeginTurn() => _isInTurn = true;

    internal void EndTurn() => _isInTurn = false;

    public void Dispose()
    {
        lock (_gate)
            Store.Dispose();
    }
}
