namespace Korvo.Workshop;

using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The game server inside the test, and the connections to it. Time passes and messages arrive only in
/// <see cref="Step"/>.
/// </summary>
public sealed class InProcessServer : IDisposable
{
    public readonly TestTime Time;
    public readonly Store Store;
    public GameServer Game { get; private set; }
    public readonly InlineHttpTransport Http;
    public readonly InlineSocketTransport Socket;
    public readonly List<string> Log = [];

    /// <summary>
    /// The open connections, the newest last. A test can send messages over them that the server never would.
    /// </summary>
    public readonly List<IConnection> Connections = [];

    /// <summary>
    /// Replies that are sent instead of the server's own, to show windows with faked data. Null for no reply at all.
    /// </summary>
    public readonly Dictionary<RemoteEventName, RemoteModel> FakeReplies = [];

    readonly Func<GameServer> _createServer;

    /// <summary>Raised for each event that is sent to a client.</summary>
    public event Action<SocketEvent> EventSent;

    /// <param name="data">The database file. By default, the data is only in memory.</param>
    /// <param name="rules">By default, those of the game, and a check of the items that they use up.</param>
    public InProcessServer(
        string data = Store.InMemory,
        GameContent content = null,
        HandlerRegistry rules = null,
        bool isTestRealm = true,
        TestTime time = null
    )
    {
        Time = time ?? new();
        Store = new(data);
        content ??= new();
        rules ??= ItemUseGuard.Handlers;
        // Also called for a restart. The new server then inherits these properties from the old one.
        _createServer = () =>
        {
            var game = new GameServer(Time, Store, content, isTestRealm, rules)
            {
                Random = Game?.Random ?? new(1),
                HasTutorial = Game?.HasTutorial ?? false,
            };
            game.Log += Log.Add;
            return game;
        };
        Game = _createServer();

        Http = new(call =>
        {
            if (IsDown)
                throw new HttpRequestException("Connection refused");
            var reply = Game.HandleRequest(new(call.Method, new(call.Url), call.Body));
            return new(reply.Status, reply.File == null ? reply.Body : File.ReadAllBytes(reply.File));
        });
        Socket = new((_, link) => IsDown ? null : new Listener(this, link));
    }

    /// <summary>If true, the server is down as if it had been killed: connections close, and requests fail.</summary>
    public bool IsDown
    {
        get;
        set
        {
            field = value;
            if (value)
                Connections.ForEach(connection => connection.Close());
        }
    }

    /// <summary>If true, the server hangs: connections stay open, but messages are not delivered.</summary>
    public bool IsHanging { get; set; }

    /// <summary>The names of events that never reach a client.</summary>
    public readonly HashSet<string> DroppedEvents = [];

    /// <summary>
    /// The time that the server's messages need to reach a client. They arrive in order, even if it changes meanwhile.
    /// </summary>
    public TimeSpan Delay { get; set; }

    /// <summary>
    /// If true, the connections stay open but nothing arrives in either direction, and neither side knows it.
    /// </summary>
    public bool IsConnectionDead { get; set; }

    /// <summary>Breaks all connections. Messages that have not arrived yet are lost in both directions.</summary>
    public void DropConnections()
    {
        foreach (var connection in Connections.Cast<Listener>())
            connection.DropMessages();
    }

    /// <summary>Restarts the server as after a crash: only its database remains.</summary>
    public void Restart()
    {
        DropConnections();
        Game = _createServer();
    }

    public void Step(TimeSpan time = default)
    {
        Time.Advance(time);
        Http.RunCallbacks();
        DeliverMessages();
        Game.Tick();
        Game.TickBattles();
    }

    /// <summary>Delivers all messages of both sides that are due.</summary>
    public void DeliverMessages()
    {
        foreach (var connection in Connections.Cast<Listener>())
            connection.DeliverDueMessages();
        Socket.DeliverMessages();
    }

    public void Dispose() => Game.Dispose();

    sealed class Listener(InProcessServer server, InlineSocketTransport.InlineSocket link)
        : ISocketListener,
            IConnection
    {
        readonly Queue<(long Due, Action Arrive)> _messages = [];
        GameServer _game;
        Session _session;

        public void OnOpened()
        {
            server.Connections.Add(this);
            _game = server.Game;
            _session = _game.Connect(this);
        }

        public void OnReceived(string text)
        {
            if (server.IsConnectionDead)
                return;
            if (
                server.FakeReplies.Count > 0
                && DecodeEvent(text) is { } request
                && Enum.TryParse(request.name, out RemoteEventName name)
                && server.FakeReplies.TryGetValue(name, out var reply)
            )
            {
                if (reply == null)
                    return;
                reply.ID = Json.Read<RemoteModel>(request.data).ID;
                reply.Error ??= ServerError.OK;
                Send(MessageEncoder.Encode(RemoteEventName.callback, reply));
            }
            else
                _session.Receive(text);
        }

        public void OnClosed(string error)
        {
            server.Connections.Remove(this);
            if (_game == server.Game)
                _session?.OnClosed(); // A server that was killed cannot notice this.
        }

        public void Send(OutgoingMessage message)
        {
            string frame = message.Text;
            if (server.EventSent != null && DecodeEvent(frame) is { } sentEvent)
                server.EventSent(sentEvent);

            bool isDropped =
                server.DroppedEvents.Count > 0
                && DecodeEvent(frame) is { } decoded
                && server.DroppedEvents.Contains(decoded.name);
            if (!server.IsConnectionDead && !isDropped)
                SendDelayed(() => link.SendToClient(frame));
        }

        public void Close() => SendDelayed(link.Close);

        void SendDelayed(Action deliver)
        {
            _messages.Enqueue((server.Time.GetTimestamp() + server.Delay.Ticks, deliver));
            DeliverDueMessages();
        }

        public void DeliverDueMessages()
        {
            while (_messages.TryPeek(out var next) && next.Due <= server.Time.GetTimestamp())
                _messages.Dequeue().Arrive();
        }

        public void DropMessages()
        {
            _messages.Clear();
            link.Abort();
        }

        static SocketEvent DecodeEvent(string frame) =>
            new Decoder().Decode(frame).json is { } json ? new Parser().Parse(json) : null;
    }
}
