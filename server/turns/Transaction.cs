namespace Korvo.LocalServer;

/// <summary>
/// One step of the server, such as a request or a timer, with the <see cref="Turn"/> of each player involved. Either
/// all changes are saved and sent, or none.
/// </summary>
/// <param name="requester">The session that has sent the request, if any.</param>
sealed class Transaction(GameServer server, DateTimeOffset now, Session? requester = null)
{
    /// <summary>Stops event handlers that trigger each other endlessly.</summary>
    const int MaxEvents = 100_000;

    readonly Dictionary<int, Turn> _turns = [];
    readonly Queue<(Turn Turn, DomainEvent Event)> _events = [];
    readonly List<(int Player, RemoteEventName Name, object Body)> _pushes = [];
    Action? _afterwards;
    bool _repliesWithChanges;
    bool _isClosed;

    public GameServer Server => server;
    public DateTimeOffset Now => now;
    public Documents Documents => ThrowIfClosed().Server.Documents;

    /// <summary>The timer that has started this step, if any.</summary>
    public StoredTimer? Timer { get; init; }

    /// <summary>
    /// The next run of <see cref="Timer"/>, if its method has set one. It takes place even after a refusal.
    /// </summary>
    public StoredTimer? NextRun { get; set; }

    /// <summary>The cause of the transaction in the analytics: the name of a request or timer, or "battle".</summary>
    public string AnalyticsContext { get; init; } = "";

    /// <summary>The request that is being handled, if any.</summary>
    public IRemoteData? Request { get; private set; }

    /// <summary>
    /// The key of the requester's session. A sign-in changes it, which takes effect after the commit.
    /// </summary>
    public SessionKey RequesterKey { get; set; } = requester?.Key ?? default;

    /// <summary>Whether any event was published, which means that the player has done something in the game.</summary>
    public bool HasEvents { get; private set; }

    /// <summary>The turn whose changes go into the reply, if the request needs that.</summary>
    public Turn? ReplyingTurn { get; private set; }

    public Turn RealmTurn => _turns.GetValueOrDefault(0) ?? (_turns[0] = new(this));

    public Turn GetTurn(int playerId)
    {
        // The id 0 stands for the realm, and is refused below like any other id that no player has.
        if (playerId != 0 && _turns.TryGetValue(playerId, out var turn))
            return turn;

        var kind = server.Accounts.GetKind(playerId);
        if (kind == AccountKind.None)
            throw new Refusal("error_player_not_found");

        turn = new Turn(this, playerId, kind);
        _turns[playerId] = turn;
        return turn;
    }

    public Turn GetPlayerOrRealmTurn(int playerId) => playerId == 0 ? RealmTurn : GetTurn(playerId);

    /// <summary>The views that a player's turn has refreshed.</summary>
    public IEnumerable<RemoteEventName> GetViews(int playerId) => _turns.GetValueOrDefault(playerId)?.Views ?? [];

    public Transaction ThrowIfClosed() =>
        _isClosed ? throw new InvalidOperationException("A turn or account was used after the turn had ended.") : this;

    public void Push(int playerId, RemoteEventName name, object body) => _pushes.Add((playerId, name, body));

    public void Publish(Turn turn, DomainEvent domainEvent)
    {
        HasEvents = true;
        _events.Enqueue((turn, domainEvent));
    }

    /// <summary>
    /// Runs an action after the commit, for changes outside the database, which cannot be undone. It must not fail,
    /// because the messages of this step are sent after it.
    /// </summary>
    public void RunAfterCommit(Action action) => _afterwards += action;

    /// <summary>Runs the rule for a request of this session, and sends its reply.</summary>
    public void HandleRequest(RequestHandler handler, IRemoteData request)
    {
        _repliesWithChanges = handler.Attribute.RepliesWithChanges;
        Run(() =>
        {
            Request = request;
            var turn = GetPlayerOrRealmTurn(RequesterKey.Player);
            ReplyingTurn = _repliesWithChanges ? turn : null;
            SendReply(handler.Handle(turn, request), request.ID);
            ReplyingTurn = null; // the event handlers run later, so their changes are not in the reply
        });
    }

    /// <param name="id">The id of the request; 0 if the client expects no reply.</param>
    public void SendReply(RemoteModel reply, long id)
    {
        reply.ID = id;
        if (id != 0)
            Push(RequesterKey.Player, RemoteEventName.callback, reply);
    }

    /// <summary>Runs the work and saves its changes. An exception undoes them and is thrown to the caller.</summary>
    public void Run(Action work)
    {
        List<PendingMessage> messages;
        server.StartTurn();
        try
        {
            messages = RunAndCommit(work);

            // After a sign-in, this closes the player's earlier session. The server must still be in the turn then, so
            // that it does not treat the player as disconnected.
            if (requester != null)
                server.Sessions.AssignKey(requester, RequesterKey);
        }
        finally
        {
            server.EndTurn();
        }

        // Some messages are only written when they are sent. Until then, no turn may change the documents in them. The
        // actions after the commit can already start the next turn.
        foreach (var message in messages.Where(message => !message.Message.IsSerialized))
            server.Documents.UnwrittenMessages.Add(message.Player, message.Message);
        _afterwards?.Invoke();

        foreach (var message in messages)
        {
            bool isForRequester = IsForRequester(message.Player, message.Name);
            var session = isForRequester ? requester : server.Sessions.FindForEvent(message.Player, message.Name);
            session?.Send(message.Message);
        }
    }

    List<PendingMessage> RunAndCommit(Action work)
    {
        try
        {
            work();
            DispatchEvents();
            var messages = CreateMessages();
            server.Documents.Commit();
            return messages;
        }
        catch
        {
            server.Documents.Rollback();
            throw;
        }
        finally
        {
            _isClosed = true;
        }
    }

    void DispatchEvents()
    {
        for (int count = 0; _events.TryDequeue(out var next); count++)
        {
            if (count == MaxEvents)
                throw new InvalidOperationException(
                    $"The turn has more than {MaxEvents} events. The next one is {next.Event}."
                );

            foreach (var (kind, handler) in server.Handlers.EventHandlers.Concat(server.Handlers.LastEventHandlers))
                if (kind.IsInstanceOfType(next.Event))
                    HandlerRegistry.Invoke(handler, next.Turn, next.Event);
        }
    }

    /// <summary>
    /// Creates all messages, in the order of sending. This happens before the commit, so that changes are not saved if
    /// they cannot be sent.
    /// </summary>
    List<PendingMessage> CreateMessages()
    {
        var views =
            from turn in _turns.Values.ToList() // A view can ask for other players' turns, which are then added.
            from view in turn.Views
            // The login view already contains the player's complete state, which the client takes a while to load.
            where view != RemoteEventName.player || !turn.Views.Contains(RemoteEventName.login)
            where turn.Account != null && HasReceiver(turn.Player, view) // other views are not even created
            select (turn.Player, Name: view, Body: server.Handlers.Views[view](turn));
        return
        [
            .. from push in views.Concat(_pushes)
            where HasReceiver(push.Player, push.Name)
            orderby PushOrder.GetPosition(
                push.Name,
                _repliesWithChanges && push.Player == RequesterKey.Player,
                push.Body
            )
            select new PendingMessage(push.Player, push.Name, CreateMessage(push.Name, push.Body)),
        ];
    }

    /// <summary>A player's complete state is only written when it is sent, so that others need not wait.</summary>
    static OutgoingMessage CreateMessage(RemoteEventName name, object body) =>
        body is MessageEncoder.PlayerState
            ? new OutgoingMessage(() => MessageEncoder.Encode(name, body))
            : MessageEncoder.Encode(name, body);

    bool IsForRequester(int playerId, RemoteEventName name) =>
        requester != null && (name == RemoteEventName.callback || RequesterKey == SessionKey.ForEvent(playerId, name));

    bool HasReceiver(int playerId, RemoteEventName name) =>
        IsForRequester(playerId, name) || server.Sessions.FindForEvent(playerId, name) != null;

    readonly record struct PendingMessage(int Player, RemoteEventName Name, OutgoingMessage Message);
}
