namespace Korvo.LocalServer;

/// <summary>One request on its way through the server: whose it is, and what the client will be told when it is done.</summary>
public sealed class Turn
{
    static readonly Encoder Encoder = new();

    readonly GameServer _server;
    readonly List<(RemoteEventName Name, object Body)> _news = [];
    readonly HashSet<RemoteEventName> _views;

    /// <param name="refused">A request that came to nothing. What it wanted shown anew is shown as it has remained.</param>
    internal Turn(GameServer server, Account account, Turn refused = null)
    {
        (_server, Account) = (server, account);
        _views = refused?._views ?? [];
    }

    /// <summary>The player who asks; null before the sign-in.</summary>
    public Account Account { get; private set; }

    public GameContent Content => _server.Content;
    public DateTimeOffset Now => _server.Now;

    /// <summary>Tells the client something that happened. Nothing is told when the request is refused.</summary>
    public void Push(RemoteEventName name, object body) => _news.Add((name, body));

    /// <summary>Sends these parts of the state anew, as they are when the request is done; also after a refusal.</summary>
    public void Refresh(params ReadOnlySpan<RemoteEventName> views)
    {
        foreach (var view in views)
            _views.Add(view);
    }

    /// <summary>Gives the connection to the holder of a token.</summary>
    public void SignIn(string token, string device) => Account = _server.Accounts.Get(_server.Tokens.Admit(token, device));

    /// <summary>Everything that goes out, in order. A push that cannot be written is logged and left out.</summary>
    /// <param name="id">The request's number; 0 when the client waits for no reply.</param>
    internal List<string> Write(RemoteModel reply, long id)
    {
        reply.ID = id;
        reply.Error ??= ServerError.OK;
        var frames = new List<(int Place, string Text)>();
        foreach (var name in _views)
            Add(name, () => Handlers.Views[name](this));
        foreach (var (name, body) in _news)
            Add(name, () => body);
        if (id != 0)
            frames.Add((PushOrder.Of(RemoteEventName.callback), Frame(RemoteEventName.callback, reply)));
        return [.. frames.OrderBy(f => f.Place).Select(f => f.Text)];

        void Add(RemoteEventName name, Func<object> body)
        {
            try
            {
                frames.Add((PushOrder.Of(name), Frame(name, body())));
            }
            catch (Exception e)
            {
                _server.Write($"The push {name} failed: {e}");
            }
        }
    }

    internal static string Frame(RemoteEventName name, object body) => Encoder.Encode(Packet.Event(name.ToString(), Json.Write(body)));
}
