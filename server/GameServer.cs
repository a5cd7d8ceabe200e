namespace Korvo.LocalServer;

/// <summary>
/// The game server without any transport, so that it runs behind real sockets as well as in a test. Its methods can be
/// called from any thread. It takes the time from the given clock and never sleeps.
/// </summary>
public sealed class GameServer : IDisposable
{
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
        HandlerRegistry? handlers = null
    )
    {
        Store = store;
        Content = content;
        Handlers = handlers ?? HandlerRegistry.Default;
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
        WebSessions = new(this);
        SignInLimiter = new(this);
        OpenSignIns = new(this);
        RecordIndexes.CreateIndexes(store, Handlers.SharedRecordTypes);
    }

    /// <summary>Raised for each error or warning. The text never contains a token or the body of a request.</summary>
    public event Action<string>? Log;

    /// <summary>The host and port at which clients reach this server.</summary>
    public string Address { get; set; } = "127.0.0.1:9095";

    /// <summary>If true, new players start with the tutorial. Otherwise they start with all that it gives.</summary>
    public bool HasTutorial { get; set; }

    /// <summary>The random numbers for all rules of the game. Tests set a seed.</summary>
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
    internal WebSessions WebSessions { get; }
    internal SignInLimiter SignInLimiter { get; }
    internal OpenSignIns OpenSignIns { get; }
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

    /// <summary>Answers an HTTP request without sockets, for tests. Long work is done in the calling thread.</summary>
    public WebReply HandleRequest(WebRequest request)
    {
        var reply = RunWebStep(() => PageRouter.HandleRequest(this, request));
        while (reply.Work != null)
        {
            var nextStep = reply.Work(); // the long work itself, during which the server is not locked
            reply = RunWebStep(nextStep);
        }
        return reply;
    }

    /// <summary>
    /// Runs one step of an HTTP reply. If the result has <see cref="WebReply.Work"/>, the caller must run it.
    /// </summary>
    internal WebReply RunWebStep(Func<WebReply> step)
    {
        lock (_gate)
            try
            {
                var reply = step();
                Store.Commit(); // Saves tokens, which pages also issue outside a turn.
                return reply;
            }
            catch (Exception e)
            {
                Store.Rollback();
                if (e is not Refusal)
                    ServerLog.Error($"A web page failed: {e}");
                string error = RequestDispatcher.GetErrorKey(e);
                return WebReply.Error(error == ServerError.ERROR_SERVER ? 500 : 400, error);
            }
    }

    /// <summary>
    /// Must be called regularly, for everything that no request starts: it runs the due timers, and closes connections
    /// that have timed out, or all of them during maintenance.
    /// </summary>
    public void Tick()
    {
        lock (_gate)
        {
            Sessions.CloseTimedOut(Now);
            if (!Realm.IsOpen)
                Sessions.CloseAll();
            CatchUp();
        }
    }

    /// <summary>Runs the due steps of all battles. Other requests are handled meanwhile.</summary>
    public void TickBattles() => Battles.RunDueSteps();

    /// <summary>Finds or creates a guest's account by the secret that his device stores. Returns its id.</summary>
    public int GetOrCreateGuest(string secret) => RunRealmTurn(_ => Accounts.GetOrCreateGuest(secret));

    /// <summary>
    /// Runs a turn that no client has requested: for a web page, a battle, a saved game or a test. An exception undoes
    /// the turn and is thrown to the caller.
    /// </summary>
    /// <param name="playerId">0 for the realm itself.</param>
    /// <param name="analyticsContext">The cause of the turn, for the analytics.</param>
    public void RunTurn(int playerId, Action<Turn> action, string analyticsContext = "")
    {
        lock (_gate)
        {
            CatchUp();
            var transaction = new Transaction(this, Now) { AnalyticsContext = analyticsContext };
            transaction.Run(() => action(transaction.GetPlayerOrRealmTurn(playerId)));
        }
    }

    /// <inheritdoc cref="RunTurn(int, Action{Turn}, string)"/>
    /// <returns>The result of the action. Documents in it can be read, but no longer changed.</returns>
    public T RunTurn<T>(int playerId, Func<Turn, T> action)
    {
        T result = default!; // set by the turn, unless it throws
        RunTurn(
            playerId,
            turn =>
            {
                // A statement, because with an expression, this method would call itself.
                result = action(turn);
            }
        );
        return result;
    }

    /// <summary>Runs a turn of the realm itself, for work that belongs to no player.</summary>
    public void RunRealmTurn(Action<Turn> action, string analyticsContext = "") => RunTurn(0, action, analyticsContext);

    /// <inheritdoc cref="RunRealmTurn(Action{Turn}, string)"/>
    public T RunRealmTurn<T>(Func<Turn, T> action) => RunTurn(0, action);

    /// <summary>
    /// Creates all messages of a sign-in for the last player, and discards them. The first time is slow, and the player
    /// would otherwise have to wait for it when he returns.
    /// </summary>
    public void WarmUp()
    {
        try
        {
            if (RunRealmTurn(_ => Tokens.LastPlayer) is { } player)
                foreach (var (name, view) in Handlers.Views)
                    RunTurn(player, turn => MessageEncoder.Encode(name, view(turn))); // other requests can run between
        }
        catch (Exception e)
        {
            ServerLog.Error($"The warm-up failed: {e}");
        }
    }

    /// <summary>Lets the next request of this kind fail with an error.</summary>
    public void FailNextRequest(RemoteEventName request, string error)
    {
        lock (_gate)
            _dispatcher.PlannedErrors[request.ToString()] = error;
    }

    /// <summary>Closes the realm for a period. Players who are still online when it starts are disconnected.</summary>
    public void ScheduleMaintenance(DateTimeOffset start, DateTimeOffset end)
    {
        lock (_gate)
            Realm.ScheduleMaintenance(start, end);
    }

    /// <summary>Sends an event to all online players.</summary>
    public void Broadcast(RemoteEventName name, object body)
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
            session.LastMessageTime = Now;
            _dispatcher.HandleMessage(session, message);
        }
    }

    internal void OnSessionClosed(Session session)
    {
        lock (_gate)
        {
            if (!Sessions.Remove(session))
                return; // it was not a player's current session

            int player = session.Key.Player;
            Battles.StopWatching(player);
            if (session.Key.IsForBattle)
            {
                // The player was busy until now, although he has done nothing in the town.
                var townSession = Sessions.FindForEvent(player, RemoteEventName.login);
                townSession?.LastActionTime = Now;
                return;
            }

            // During a turn, a session is only closed because the same player has opened a new one.
            bool isReplaced = _isInTurn;
            if (isReplaced)
                return;
            PublishInOwnTurn(player, new PlayerDisconnected());
            Documents.ReleasePlayerDocuments(player);
        }
    }

    /// <summary>
    /// Deletes all data of a player. His device or account gets a new player at the next sign-in. Must not be called
    /// during a turn, because it would save the turn's unfinished changes.
    /// </summary>
    internal void DeletePlayer(int playerId)
    {
        lock (_gate)
        {
            Sessions.Close(playerId);
            WebSessions.EndSessions(playerId);
            foreach (string table in (string[])["documents", "timers", "tokens"])
                Store.Execute($"DELETE FROM {table} WHERE account = ?1", playerId);
            Accounts.Delete(playerId);
            Store.Commit();
            Documents.Evict(key => key.BelongsTo(playerId));
        }
    }

    /// <summary>
    /// Does everything that is due: runs the timers and, after the start, publishes <see cref="RealmOpened"/>. Called
    /// before every turn, so that no rule sees an outdated state.
    /// </summary>
    internal void CatchUp()
    {
        if (_isInTurn)
            throw new InvalidOperationException(
                "A turn cannot start inside another one. Use turn.ForPlayer for another player."
            );
        _timerRunner.RunDueTimers();

        if (_hasOpened)
            return;
        _hasOpened = true; // Set first, because the turn below calls this method again.
        PublishInOwnTurn(playerId: 0, new RealmOpened());
    }

    /// <summary>Publishes something that has already happened. If a handler fails, that is only logged.</summary>
    void PublishInOwnTurn(int playerId, DomainEvent domainEvent)
    {
        try
        {
            RunTurn(playerId, turn => turn.Publish(domainEvent));
        }
        catch (Exception e)
        {
            ServerLog.Error($"Publishing {domainEvent.GetType().Name} failed: {e}");
        }
    }

    internal void StartTurn() => _isInTurn = true;

    internal void EndTurn() => _isInTurn = false;

    public void Dispose()
    {
        lock (_gate)
            Store.Dispose();
    }
}
