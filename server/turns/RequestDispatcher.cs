namespace Korvo.LocalServer;

using Microsoft.Data.Sqlite;

/// <summary>Handles the messages of clients. Every request gets a reply, whatever goes wrong.</summary>
sealed class RequestDispatcher(GameServer server)
{
    /// <summary>A connection with this many invalid messages is closed.</summary>
    const int MaxInvalidMessages = 100;

    readonly Decoder _decoder = new();
    readonly Parser _parser = new();

    /// <summary>The errors with which the next requests fail, by the name of the request. For tests.</summary>
    public Dictionary<string, string> PlannedErrors { get; } = [];

    public void HandleMessage(Session session, string message)
    {
        try
        {
            var packet = _decoder.Decode(message);
            if (packet.enginePacketType == EnginePacketType.PING)
                session.Send(MessageEncoder.Pong);
            else if (packet.enginePacketType == EnginePacketType.CLOSE)
                session.Close();
            else if (packet.json != null)
                HandleEvent(session, _parser.Parse(packet.json));
        }
        catch (SocketProtocolError)
        {
            HandleInvalidMessage(session, "An invalid message was ignored.");
        }
    }

    void HandleEvent(Session session, SocketEvent message)
    {
        var handler = server.Handlers.Requests.GetValueOrDefault(message.name);
        if (handler == null)
        {
            string error = session.IsSignedIn ? Refusal.NoHandler : ServerError.ERROR_TOKEN_ERROR;
            SendReply(session, new() { Error = error }, ReadRequestId(message.data));
            server.ServerLog.Warn($"The request {SanitizeForLog(message.name)} has no handler.");
            return;
        }

        var request = handler.Deserialize(message.data);
        if (request == null)
        {
            string error = NeedsSignIn(session, handler) ? ServerError.ERROR_TOKEN_ERROR : Refusal.BadRequest;
            SendReply(session, handler.CreateErrorReply(error), ReadRequestId(message.data));
            HandleInvalidMessage(session, $"The request {message.name} could not be read.");
            return;
        }

        HandleRequest(session, message.name, handler, request);
    }

    static bool NeedsSignIn(Session session, RequestHandler handler) =>
        !session.IsSignedIn && !handler.Attribute.AllowsAnonymous;

    void HandleRequest(Session session, string name, RequestHandler handler, IRemoteData request)
    {
        server.CatchUp();
        var transaction = new Transaction(server, server.Now, session) { AnalyticsContext = name };
        try
        {
            if (PlannedErrors.Remove(name, out var error))
                throw new Refusal(error);
            if (NeedsSignIn(session, handler))
                throw new Refusal(ServerError.ERROR_TOKEN_ERROR);
            transaction.HandleRequest(handler, request);
            bool hasPlayerActed = transaction.HasEvents; // Clients also send requests by themselves.
            if (hasPlayerActed)
                session.LastActionTime = server.Now;
        }
        catch (Exception e)
        {
            if (e is not (Refusal or OverflowException))
                server.ServerLog.Error($"The request {name} failed: {e}");
            // A failed sign-in sends no views.
            if (!handler.Attribute.AllowsAnonymous)
                SendUnchangedViews(session, [.. transaction.GetViews(session.Key.Player)]);
            SendReply(session, handler.CreateErrorReply(GetErrorKey(e)), request.ID);
        }
    }

    /// <summary>
    /// Sends the views that a failed request wanted to refresh. The client may already show the change, or still show
    /// something that is gone, so it needs the real state.
    /// </summary>
    void SendUnchangedViews(Session session, RemoteEventName[] views)
    {
        if (views.Length == 0)
            return;
        try
        {
            var transaction = new Transaction(server, server.Now, session);
            transaction.Run(() => transaction.GetTurn(session.Key.Player).Refresh(views));
        }
        catch (Exception e)
        {
            server.ServerLog.Error($"Refreshing the views after a refusal failed: {e}");
        }
    }

    /// <param name="id">The id of the request; 0 if the client expects no reply.</param>
    static void SendReply(Session session, RemoteModel reply, long id)
    {
        reply.ID = id;
        if (id != 0)
            session.Send(MessageEncoder.Encode(RemoteEventName.callback, reply));
    }

    public static string GetErrorKey(Exception e) =>
        e switch
        {
            Refusal refusal => refusal.Error,
            OverflowException => Refusal.BadRequest, // the request contained a huge number
            UnreadableDocumentException => ServerError.ERROR_GAME_UNREADABLE,
            SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL } => "error_disk_full",
            _ => ServerError.ERROR_SERVER,
        };

    void HandleInvalidMessage(Session session, string description)
    {
        server.ServerLog.Warn(description);
        session.InvalidMessages++;
        if (session.InvalidMessages == MaxInvalidMessages)
            session.Close();
    }

    /// <summary>Tries to read the id of an invalid request, because the client waits for a reply with it.</summary>
    static long ReadRequestId(string? body)
    {
        try
        {
            return Json.Read<AnyRequest>(body ?? "")?.ID ?? 0;
        }
        catch (Exception)
        {
            return 0;
        }
    }

    static string SanitizeForLog(string name) =>
        name.Length <= 40 && name.All(c => char.IsAsciiLetterOrDigit(c) || c == '_')
            ? name
            : Json.Write(name[..Math.Min(name.Length, 40)]);

    sealed class AnyRequest : RemoteRequest;
}
