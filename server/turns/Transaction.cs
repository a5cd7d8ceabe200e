namespace Korvo.LocalServer;

/// <summary>
/// One step of the game for all whom it touches. Everything in it is kept and then told, or nothing is.
/// </summary>
/// <param name="asker">The connection over which it was asked for, if any.</param>
sealed class Transaction(GameServer server, DateTimeOffset now, Session? asker = null)
{
    /// <summary>Listeners that set each other off without end must not hold the server.</summary>
    const int MaxEvents = 100_000;

    readonly Dictionary<int, Turn> _turns = [];
    readonly Queue<(Turn Turn, DomainEvent Event)> _events = [];
    readonly List<(int Player, RemoteEventName Name, object Body)> _pushes = [];
    Action? _afterwards;
    bool _isOver;

    public GameServer Server => server;
    public DateTimeOffset Now => now;
    public Documents Documents => EnsureOpen().Server.Documents;

    /// <summary>The timer that has brought it about, if any; with its next time, once it has set one.</summary>
    public StoredTimer? Timer { get; set; }

    /// <summary>What has brought it about, as the statistics call it: a request, a timer, a battle.</summary>
    public string Occasion { get; init; } = "";

    /// <summary>What was asked for over the connection, if anything was.</summary>
    public IRemoteData? Request { get; private set; }

    /// <summary>Who the connection belongs to once the step is done.</summary>
    public SessionKey SessionKey { get; set; } = asker?.Key ?? default;

    /// <summary>Whether anything was done that counts in the game.</summary>
    public bool HasEvents { get; private set; }

    /// <summary>The turn whose rule is putting its changes into the reply, if there is one.</summary>
    public Turn? Replying { get; private set; }

    public Turn Realm => _turns.GetValueOrDefault(0) ?? (_turns[0] = new(this));

    public Turn GetTurn(int player)
    {
        if (player != 0 && _turns.TryGetValue(player, out var turn))
            return turn;
        return _turns[player] = server.Accounts.GetKind(player) is not AccountKind.None and var kind
            ? new(this, player, kind)
            : throw new Refusal("error_player_not_found");
    }

    public Turn GetPlayerOrRealmTurn(int player) => player == 0 ? Realm : GetTurn(player);

    /// <summary>The views that were asked for on behalf of a player.</summary>
    public IEnumerable<RemoteEventName> GetViews(int player) => _turns.GetValueOrDefault(player)?.Views ?? [];

    public Transaction EnsureOpen() =>
        _isOver ? throw new InvalidOperationException("A turn or account was kept after its turn had ended.") : this;

    public void Push(int player, RemoteEventName name, object body) => _pushes.Add((player, name, body));

    public void Announce(Turn turn, DomainEvent domainEvent)
    {
        HasEvents = true;
        _events.Enqueue((turn, domainEvent));
    }

    /// <summary>
    /// Changes what lives outside the store, and so cannot be undone, only once the step has been kept.
    /// </summary>
    public void RunAfterCommit(Action change) => _afterwards += change;

    /// <summary>Has a rule answer the connection's request.</summary>
    public void HandleRequest(RequestHandler rule, IRemoteData request) =>
        Run(
            () =>
            {
                Request = request;
                var turn = GetPlayerOrRealmTurn(SessionKey.Player);
                Replying = rule.Attribute.RepliesWithChanges ? turn : null;
                SendReply(rule.Handle(turn, request), request.ID);
                Replying = null;
            },
            rule.Attribute.RepliesWithChanges
        );

    /// <param name="id">The request's number; 0 when the client waits for no reply.</param>
    public void SendReply(RemoteModel reply, long id)
    {
        reply.ID = id;
        if (id != 0)
            Push(SessionKey.Player, RemoteEventName.callback, reply);
    }

    /// <summary>Whatever the work throws undoes it and is passed on.</summary>
    public void Run(Action work, bool repliesWithChanges = false)
    {
        List<PendingMessage> mail;
        server.BeginTurn();
        try
        {
            work();
            DispatchEvents();
            mail = CreateMessages(repliesWithChanges);
            server.Documents.Commit();
        }
        catch
        {
            server.Documents.Rollback();
            server.EndTurn();
            throw;
        }
        finally
        {
            _isOver = true;
        }
        if (asker != null)
            server.Sessions.Assign(asker, SessionKey);
        server.EndTurn();
        foreach (var letter in mail.Where(letter => !letter.Message.IsSerialized))
            server.Documents.RegisterReader(letter.Player, letter.Message);
        _afterwards?.Invoke();
        foreach (var letter in mail)
        {
            bool isForAsker = IsForRequester(letter.Player, letter.Name);
            var session = isForAsker ? asker : server.Sessions.FindForEvent(letter.Player, letter.Name);
            session?.Send(letter.Message);
        }
    }

    void DispatchEvents()
    {
        for (int count = 0; _events.TryDequeue(out var next); count++)
        {
            if (count == MaxEvents)
                throw new InvalidOperationException($"{next.Event} keeps happening.");
            foreach (var (kind, listener) in server.Handlers.EventHandlers.Concat(server.Handlers.LastEventHandlers))
                if (kind.IsInstanceOfType(next.Event))
                    HandlerRegistry.Invoke(listener, next.Turn, next.Event);
        }
    }

    /// <summary>
    /// Writes all that goes out, in order. That comes before the commit, so that what cannot be shown is not kept
    /// either.
    /// </summary>
    List<PendingMessage> CreateMessages(bool repliesWithChanges)
    {
        var views =
            from turn in _turns.Values.ToList()
            from view in turn.Views.ToList()
            // Both are the player's whole state, which takes the client a while to fill in.
            where view != RemoteEventName.player || !turn.Views.Contains(RemoteEventName.login)
            where turn.Account != null && HasReceiver(turn.Player, view)
            select (turn.Player, Name: view, Body: server.Handlers.Views[view](turn));
        return
        [
            .. from news in views.ToList().Concat(_pushes)
            where HasReceiver(news.Player, news.Name)
            orderby PushOrder.GetPosition(news.Name, repliesWithChanges && news.Player == SessionKey.Player, news.Body)
            select new PendingMessage(news.Player, news.Name, CreateMessage(news.Name, news.Body)),
        ];
    }

    /// <summary>
    /// A player's whole state is put together here, and written when it goes out: nobody else need wait for that.
    /// </summary>
    static OutgoingMessage CreateMessage(RemoteEventName name, object body) =>
        body is MessageEncoder.PlayerState
            ? new OutgoingMessage(() => MessageEncoder.Encode(name, body))
            : MessageEncoder.Encode(name, body);

    bool IsForRequester(int player, RemoteEventName name) =>
        asker != null && (name == RemoteEventName.callback || SessionKey == SessionKey.ForEvent(player, name));

    bool HasReceiver(int player, RemoteEventName name) =>
        IsForRequester(player, name) || server.Sessions.FindForEvent(player, name) != null;

    readonly record struct PendingMessage(int Player, RemoteEventName Name, OutgoingMessage Message);
}
