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
            CountInvalidMessage(session, "An invalid message was ignored.");
        }
    }

    void HandleEvent(Session session, SocketEvent message)
    {
        var handler = server.Handlers.Requests.GetValueOrDefault(message.name);
        var request = handler?.Deserialize(message.data);
        bool needsSignIn = !session.IsSignedIn && handler is not { Attribute.AllowsAnonymous: true };
        if (handler == null || request == null)
        {
            string error =
                needsSignIn ? ServerError.ERROR_TOKEN_ERROR
                : handler == null ? Refusal.NoHandler
                : Refusal.BadRequest;
            var reply = handler?.CreateErrorReply(error) ?? new() { Error = error };
            SendError(session, reply, ReadRequestId(message.data), views: []);
            if (handler == null)
                server.ServerLog.Warn($"The request {SanitizeForLog(message.name)} has no handler.");
            else
                CountInvalidMessage(session, $"The request {message.name} could not be read.");
            return;
        }

        server.CatchUp();
        var transaction = new Transaction(server, server.Now, session) { AnalyticsContext = message.name };
        try
        {
            if (PlannedErrors.Remove(message.name, out var error))
                throw new Refusal(error);
            if (needsSignIn)
                throw new Refusal(ServerError.ERROR_TOKEN_ERROR);
            transaction.HandleRequest(handler, request);
            if (transaction.HasEvents)
                session.LastActionTime = server.Now;
        }
        catch (Exception e)
        {
            if (e is not (Refusal or OverflowException))
                server.ServerLog.Error($"The request {message.name} failed: {e}");
            // A failed sign-in sends no views.
            RemoteEventName[] views = handler.Attribute.AllowsAnonymous
                ? []
                : [.. transaction.GetViews(session.Key.Player)];
            SendError(session, handler.CreateErrorReply(GetErrorKey(e)), request.ID, views);
        }
    }

    /// <param name="views">The views that the rule wanted to refresh. They show the state after the rollback.</param>
    void SendError(Session session, RemoteModel reply, long id, RemoteEventName[] views)
    {
        if (views.Length > 0)
            try
            {
                var transaction = new Transaction(server, server.Now, session);
                transaction.Run(() => transaction.GetTurn(session.Key.Player).Refresh(views));
            }
            catch (Exception e)
            {
                server.ServerLog.Error($"Refreshing the views after a refusal failed: {e}");
            }
        reply.ID = id;
        if (id != 0)
            session.Send(MessageEncoder.Encode(RemoteEventName.callback, reply));
    }

    public static string GetErrorKey(Exception e) =>
        e switch
        {
            Refusal refusal => refusal.Error,
            OverflowException => Refusal.BadRequest,
            UnreadableDocumentException => ServerError.ERROR_GAME_UNREADABLE,
            SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL } => "error_disk_full",
            _ => GameServer.InternalError,
        };

    void CountInvalidMessage(Session session, string description)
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
