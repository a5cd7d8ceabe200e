namespace Korvo.LocalServer;

/// <summary>
/// One step of the game for all whom it touches. Everything in it is kept and then told, or nothing is.
/// </summary>
/// <param name="asker">The connection over which it was asked for, if any.</param>
sealed class Transaction(GameServer server, DateTimeOffset now, Session? asker = null)
{
    /// <summary>Listeners that set each other off without end must not hold the server.</summary>
    const int MostHappenings = 100_000;

    readonly Dictionary<int, Turn> _turns = [];
    readonly Queue<(Turn Turn, Happening Happening)> _happenings = [];
    readonly List<(int Player, RemoteEventName Name, object Body)> _news = [];
    Action? _afterwards;
    bool _isOver;

    public GameServer Server => server;
    public DateTimeOffset Now => now;
    public Documents Documents => Open().Server.Documents;

    /// <summary>The timer that has brought it about, if any; with its next time, once it has set one.</summary>
    public StoredTimer? Timer { get; set; }

    /// <summary>What has brought it about, as the statistics call it: a request, a timer, a battle.</summary>
    public string Occasion { get; init; } = "";

    /// <summary>What was asked for over the connection, if anything was.</summary>
    public IRemoteData? Request { get; private set; }

    /// <summary>Who the connection belongs to once the step is done.</summary>
    public Seat Seat { get; set; } = asker?.Seat ?? default;

    /// <summary>Whether anything was done that counts in the game.</summary>
    public bool HasHappened { get; private set; }

    /// <summary>The turn whose rule is putting its changes into the reply, if there is one.</summary>
    public Turn? Replying { get; private set; }

    public Turn Realm => _turns.GetValueOrDefault(0) ?? (_turns[0] = new(this));

    public Turn Of(int player)
    {
        if (player != 0 && _turns.TryGetValue(player, out var turn))
            return turn;
        return _turns[player] = server.Accounts.KindOf(player) is not AccountKind.None and var kind
            ? new(this, player, kind)
            : throw new Refusal("error_player_not_found");
    }

    public Turn OfPlayerOrRealm(int player) => player == 0 ? Realm : Of(player);

    /// <summary>The views that were asked for on behalf of a player.</summary>
    public IEnumerable<RemoteEventName> ViewsOf(int player) => _turns.GetValueOrDefault(player)?.Views ?? [];

    public Transaction Open() =>
        _isOver ? throw new InvalidOperationException("A turn or account was kept after its turn had ended.") : this;

    public void Push(int player, RemoteEventName name, object body) => _news.Add((player, name, body));

    public void Announce(Turn turn, Happening happening)
    {
        HasHappened = true;
        _happenings.Enqueue((turn, happening));
    }

    /// <summary>
    /// Changes what lives outside the store, and so cannot be undone, only once the step has been kept.
    /// </summary>
    public void Afterwards(Action change) => _afterwards += change;

    /// <summary>Has a rule answer the connection's request.</summary>
    public void Answer(RequestRule rule, IRemoteData request) =>
        Run(
            () =>
            {
                Request = request;
                var turn = OfPlayerOrRealm(Seat.Player);
                Replying = rule.Mark.RepliesWithChanges ? turn : null;
                Reply(rule.Answer(turn, request), request.ID);
                Replying = null;
            },
            rule.Mark.RepliesWithChanges
        );

    /// <param name="id">The request's number; 0 when the client waits for no reply.</param>
    public void Reply(RemoteModel reply, long id)
    {
        reply.ID = id;
        if (id != 0)
            Push(Seat.Player, RemoteEventName.callback, reply);
    }

    /// <summary>Whatever the work throws undoes it and is passed on.</summary>
    public void Run(Action work, bool repliesWithChanges = false)
    {
        List<Letter> mail;
        server.Begin();
        try
        {
            work();
            Settle();
            mail = Write(repliesWithChanges);
            server.Documents.Commit();
        }
        catch
        {
            server.Documents.Undo();
            server.End();
            throw;
        }
        finally
        {
            _isOver = true;
        }
        if (asker != null)
            server.Sessions.Give(asker, Seat);
        server.End();
        foreach (var letter in mail.Where(letter => !letter.Frame.IsWritten))
            server.Documents.LetRead(letter.Player, letter.Frame);
        _afterwards?.Invoke();
        foreach (var letter in mail)
        {
            bool isForAsker = IsForAsker(letter.Player, letter.Name);
            var session = isForAsker ? asker : server.Sessions.For(letter.Player, letter.Name);
            session?.Send(letter.Frame);
        }
    }

    void Settle()
    {
        for (int count = 0; _happenings.TryDequeue(out var next); count++)
        {
            if (count == MostHappenings)
                throw new InvalidOperationException($"{next.Happening} keeps happening.");
            foreach (var (kind, listener) in server.Rules.Listeners.Concat(server.Rules.LastListeners))
                if (kind.IsInstanceOfType(next.Happening))
                    Rulebook.Call(listener, next.Turn, next.Happening);
        }
    }

    /// <summary>
    /// Writes all that goes out, in order. That comes before the commit, so that what cannot be shown is not kept
    /// either.
    /// </summary>
    List<Letter> Write(bool repliesWithChanges)
    {
        var views =
            from turn in _turns.Values.ToList()
            from view in turn.Views.ToList()
            // Both are the player's whole state, which takes the client a while to fill in.
            where view != RemoteEventName.player || !turn.Views.Contains(RemoteEventName.login)
            where turn.Account != null && IsHeard(turn.Player, view)
            select (turn.Player, Name: view, Body: server.Rules.Views[view](turn));
        return
        [
            .. from news in views.ToList().Concat(_news)
            where IsHeard(news.Player, news.Name)
            orderby PushOrder.Of(news.Name, repliesWithChanges && news.Player == Seat.Player, news.Body)
            select new Letter(news.Player, news.Name, Write(news.Name, news.Body)),
        ];
    }

    /// <summary>
    /// A player's whole state is put together here, and written when it goes out: nobody else need wait for that.
    /// </summary>
    static Frame Write(RemoteEventName name, object body) =>
        body is Frames.State ? new Frame(() => Frames.Of(name, body)) : Frames.Of(name, body);

    bool IsForAsker(int player, RemoteEventName name) =>
        asker != null && (name == RemoteEventName.callback || Seat == Seat.For(player, name));

    bool IsHeard(int player, RemoteEventName name) =>
        IsForAsker(player, name) || server.Sessions.For(player, name) != null;

    readonly record struct Letter(int Player, RemoteEventName Name, Frame Frame);
}
