/*
 * Turns a raw socket message into a transaction and a reply. Receive decodes the packet, deals
 * with pings and closing itself, and passes events to Handle, which finds the rule by name, reads
 * the body and lets a Transaction answer. When that fails, Refuse sends the error under the
 * request's ID, after showing the affected views again. Messages that make no sense are counted on
 * the session by Mistake.
 */
namespace Korvo.LocalServer;

using Microsoft.Data.Sqlite;

/// <summary>Takes what clients send, and sees to it that every request gets its answer, whatever goes wrong.</summary>
sealed class Reception(GameServer server)
{
    /// <summary>A connection is closed when it has sent this many messages that make no sense.</summary>
    const int MostMistakes = 100;

    readonly Decoder _decoder = new();
    readonly Parser _parser = new();

    /// <summary>The errors with which the next requests of some kinds are to fail.</summary>
    public Dictionary<string, string> Refusals { get; } = [];

    public void Receive(Session session, string message)
    {
        try
        {
            // A packet of another type without json is dropped silently and does not count as a
            // mistake.
            var packet = _decoder.Decode(message);
            if (packet.enginePacketType == EnginePacketType.PING)
                session.Send(Frames.Pong);
            else if (packet.enginePacketType == EnginePacketType.CLOSE)
                session.Close();
            else if (packet.json != null)
                Handle(session, _parser.Parse(packet.json));
        }
        catch (SocketProtocolError)
        {
            Mistake(session, "A message that is no packet was ignored.");
        }
    }

    void Handle(Session session, SocketEvent message)
    {
        var rule = server.Rules.Requests.GetValueOrDefault(message.name);
        if (rule?.Read(message.data) is not { } request)
        {
            string error = rule == null ? Refusal.NoRule : Refusal.Nonsense;
            // Before the sign-in, an unknown name and an unreadable body both get the token error.
            // Only a known rule that is open keeps the more exact one.
            if (session.Seat.Player == 0 && rule is not { Mark.IsOpen: true })
                error = ServerError.ERROR_TOKEN_ERROR;
            // There is no request object here, so the ID is read from the raw body. No transaction
            // has run either, so there are no views to show again.
            Refuse(session, rule?.Refuse(error) ?? new() { Error = error }, IdOf(message.data), []);
            // An unknown name is only noted in the journal, whereas an unreadable body also brings
            // the session closer to being closed.
            if (rule == null)
                server.Journal.Complain($"The request {Printable(message.name)} has no rule.");
            else
                Mistake(session, $"The request {message.name} could not be read.");
            return;
        }

        server.CatchUp();
        var transaction = new Transaction(server, server.Now, session) { Occasion = message.name };
        try
        {
            // Remove takes the entry out, so a prepared error fails one request and the next of
            // that name runs normally. Throwing it here sends it through the same path as a rule's
            // own refusal.
            if (Refusals.Remove(message.name, out var error))
                throw new Refusal(error);
            if (session.Seat.Player == 0 && !rule.Mark.IsOpen)
                throw new Refusal(ServerError.ERROR_TOKEN_ERROR);
            transaction.Answer(rule, request);
            if (transaction.HasHappened)
                session.LastPlayed = server.Now;
        }
        catch (Exception e)
        {
            // Refusals and overflows are expected results of a request, so they are answered
            // without a fault in the journal.
            if (e is not (Refusal or OverflowException))
                server.Journal.Fault($"The request {message.name} failed: {e}");
            // A sign-in that came to nothing shows nothing anew.
            RemoteEventName[] views = rule.Mark.IsOpen ? [] : [.. transaction.ViewsOf(session.Seat.Player)];
            Refuse(session, rule.Refuse(ErrorOf(e)), request.ID, views);
        }
    }

    /// <param name="views">What the rule wanted shown anew is shown as it has remained.</param>
    void Refuse(Session session, RemoteModel reply, long id, RemoteEventName[] views)
    {
        if (views.Length > 0)
            try
            {
                // The views need a transaction of their own, as the first one has failed. They are
                // refreshed before the reply is sent, as in PushOrder, where the state precedes
                // the callback.
                var transaction = new Transaction(server, server.Now, session);
                transaction.Run(() => transaction.Of(session.Seat.Player).Refresh(views));
            }
            catch (Exception e)
            {
                // The error is only recorded, so that the client still gets its reply below.
                server.Journal.Fault($"Showing the state after a refusal failed: {e}");
            }
        reply.ID = id;
        // An ID of 0 means that no reply can be matched to a request, so none is sent.
        if (id != 0)
            session.Send(Frames.Of(RemoteEventName.callback, reply));
    }

    /// <summary>
    /// Only a refusal passes on its own error. Other exceptions are reduced to fixed codes, and a
    /// database error other than a full disk becomes the internal error.
    /// </summary>
    public static string ErrorOf(Exception e) =>
        e switch
        {
            Refusal refusal => refusal.Error,
            OverflowException => Refusal.Nonsense,
            UnreadableDocument => ServerError.ERROR_GAME_UNREADABLE,
            SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL } => "error_disk_full",
            _ => GameServer.InternalError,
        };

    void Mistake(Session session, string what)
    {
        server.Journal.Complain(what);
        session.Mistakes++;
        // Compared with == so that Close is called once: the 100th mistake closes the session, and
        // a 101st that still arrives does not close it again.
        if (session.Mistakes == MostMistakes)
            session.Close();
    }

    /// <summary>A request that cannot be read may still say which answer the client waits for.</summary>
    static long IdOf(string? body)
    {
        // The body has often just failed to be read as its own type, so any exception is expected
        // here and gives 0, for which Refuse sends nothing.
        try
        {
            return Json.Read<AnyRequest>(body ?? "")?.ID ?? 0;
        }
        catch (Exception)
        {
            return 0;
        }
    }

    /// <summary>
    /// The name comes from the client and goes into the journal. A name of 41 letters is cut to 40
    /// and written as a JSON string, which also escapes line breaks.
    /// </summary>
    static string Printable(string name) =>
        name.Length <= 40 && name.All(c => char.IsAsciiLetterOrDigit(c) || c == '_')
            ? name
            : Json.Write(name[..Math.Min(name.Length, 40)]);

    sealed class AnyRequest : RemoteRequest;
}
