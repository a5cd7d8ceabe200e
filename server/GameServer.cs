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
    readonly Reception _reception;
    readonly Timekeeper _timekeeper;
    bool _hasOpened;
    bool _isInTurn;

    public GameServer(
        TimeProvider time,
        Store store,
        GameContent content,
        bool isTestRealm = false,
        Rulebook? rules = null
    )
    {
        Store = store;
        Content = content;
        Rules = rules ?? Rulebook.Game;
        Clock = new(time, store);
        Realm = new(Clock, isTestRealm);
        Journal = new(Clock, line => Log?.Invoke(line));
        Accounts = new(store);
        Tokens = new(store, Accounts, Clock);
        Timers = new(store);
        Documents = new(store, Memo);
        _reception = new(this);
        _timekeeper = new(this);
        Battles = new(this, _gate);
        Visitors = new(this);
        Desk = new(this);
        RecordIndexes.Create(store, Rules.SharedKinds);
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
    internal Rulebook Rules { get; }
    internal Journal Journal { get; }
    internal Store Store { get; }
    internal GameClock Clock { get; }
    internal Accounts Accounts { get; }
    internal Tokens Tokens { get; }
    internal Timers Timers { get; }
    internal Documents Documents { get; }
    internal JsonMemo Memo { get; } = new();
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
    public WebReply Answer(WebRequest request)
    {
        var reply = Serve(() => Pages.Answer(this, request));
        while (reply.Work != null)
            reply = Serve(reply.Work());
        return reply;
    }

    /// <summary>Takes one step of an answer. Its work, if it has some, is left to the caller.</summary>
    internal WebReply Serve(Func<WebReply> step)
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
                Store.Undo();
                if (e is not Refusal)
                    Journal.Fault($"A page failed: {e}");
                string error = Reception.ErrorOf(e);
                return WebReply.Error(error == InternalError ? 500 : 400, error);
            }
    }

    /// <summary>Runs the timers that have become due.</summary>
    public void Step()
    {
        lock (_gate)
        {
            Sessions.CloseStrangers(Now);
            if (!Realm.IsOpen)
                Sessions.CloseAll();
            CatchUp();
        }
    }

    /// <summary>Takes the steps of battles that have become due. Others are served meanwhile.</summary>
    public void StepBattles() => Battles.Step();

    /// <summary>
    /// The number of the account of a guest, who is known by the secret that his device has kept. It is made if there
    /// is none.
    /// </summary>
    public int Guest(string secret) => Act(0, _ => Accounts.Guest(secret));

    /// <summary>
    /// A turn that no request asks for: of a page, a battle, a saved game or a test. What it throws undoes it and is
    /// passed on.
    /// </summary>
    /// <param name="player">0 for the realm itself.</param>
    /// <param name="occasion">What the statistics call it.</param>
    public void Act(int player, Action<Turn> act, string occasion = "")
    {
        lock (_gate)
        {
            CatchUp();
            var transaction = new Transaction(this, Now) { Occasion = occasion };
            transaction.Run(() => act(transaction.OfPlayerOrRealm(player)));
        }
    }

    /// <inheritdoc cref="Act(int, Action{Turn}, string)"/>
    /// <returns>Documents that come out this way can be read, but no longer changed.</returns>
    public T Act<T>(int player, Func<Turn, T> act)
    {
        T result = default!; // the turn gives it, or throws
        Act(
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
    public void Expect()
    {
        try
        {
            if (Act(0, _ => Tokens.LastPlayer) is { } player)
                foreach (var (name, view) in Rules.Views)
                    Act(player, turn => Frames.Of(name, view(turn))); // others get their turn in between
        }
        catch (Exception e)
        {
            Journal.Fault($"Expecting a player failed: {e}");
        }
    }

    /// <summary>Has the next request of this kind fail with an error.</summary>
    public void RefuseNext(RemoteEventName request, string error)
    {
        lock (_gate)
            _reception.Refusals[request.ToString()] = error;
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
            foreach (var session in Sessions.Playing)
                session.Send(Frames.Of(name, body));
    }

    internal void Receive(Session session, string message)
    {
        lock (_gate)
        {
            if (!Sessions.Has(session))
                return;
            session.LastHeard = Now;
            _reception.Receive(session, message);
        }
    }

    internal void Leave(Session session)
    {
        lock (_gate)
        {
            if (!Sessions.Remove(session))
                return;
            Battles.LookAway(session.Seat.Player);
            if (session.Seat.IsForBattle && Sessions.For(session.Seat.Player, RemoteEventName.login) is { } town)
                town.LastPlayed = Now;
            if (_isInTurn || session.Seat.IsForBattle)
                return;
            SayGoodbye(session.Seat.Player);
            Documents.LetGo(session.Seat.Player);
        }
    }

    void SayGoodbye(int player)
    {
        try
        {
            Act(player, turn => turn.Announce(new Departed()));
        }
        catch (Exception e)
        {
            Journal.Fault($"Telling that a player has left failed: {e}");
        }
    }

    /// <summary>
    /// Deletes all that is kept about a player. The next sign-in from his device or account makes a new one.
    /// </summary>
    internal void Forget(int player)
    {
        Sessions.Close(player);
        Visitors.Leave(player);
        foreach (string table in (string[])["documents", "timers", "tokens"])
            Store.Change($"DELETE FROM {table} WHERE account = ?1", player);
        Accounts.Delete(player);
        Store.Commit();
        Documents.Forget(shelf => player.Equals(shelf.Owner));
    }

    /// <summary>
    /// Runs overdue timers before every other turn, so that no rule meets a state that is out of date.
    /// </summary>
    internal void CatchUp()
    {
        if (_isInTurn)
            throw new InvalidOperationException(
                "One turn cannot begin inside another. Use turn.With for another player."
            );
        _timekeeper.CatchUp();
        if (_hasOpened)
            return;
        _hasOpened = true;
        try
        {
            Act(0, turn => turn.Announce(new RealmOpened()));
        }
        catch (Exception e)
        {
            Journal.Fault($"Opening the realm failed: {e}");
        }
    }

    internal void Begin() => _isInTurn = true;

    internal void End() => _isInTurn = false;

    public void Dispose()
    {
        lock (_gate)
            Store.Dispose();
    }
}
