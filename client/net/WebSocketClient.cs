namespace Korvo.Net;

using System.Collections.Concurrent;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// One connection to a game server: named events with JSON payloads in both directions, and a heartbeat that notices
/// when the server has gone silent. The project has two for its whole life, "MetaSocket" and "BattleSocket".
/// </summary>
/// <remarks>
/// The socket's own thread only takes frames apart and answers the server's pings. Everything else, all callbacks
/// included, happens on the main thread.
/// </remarks>
public sealed class WebSocketClient : Component
{
    const int _pingIntervalInMs = 1500;
    const int _pingTimeoutInMs = 30000;
    const int _pingReportInMs = 500;

    /// <summary>
    /// Many more than a sound server ever has to say at once. The rest waits for the next step, so that no flood holds
    /// up the frame.
    /// </summary>
    const int MostAtOnce = 500;

    /// <summary>In characters of events that wait, each with what it takes by itself.</summary>
    const int MostWaiting = 64 << 20;
    const int Overhead = 200;
    const int MostNews = 10 * MostAtOnce;

    static readonly Encoder _encoder = new();
    static readonly Decoder _decoder = new();
    static readonly Parser _parser = new();
    static readonly Packet _ping = new(EnginePacketType.PING);

    // What the sockets' threads have to tell, in order.
    readonly ConcurrentQueue<Action> _news = [];
    AsyncDeserialize _deserialize;
    Connection _ws;
    long _pingStart;
    bool _thPinging;
    double _nextReport;

    /// <summary>An event has arrived: its name and the JSON text of its payload.</summary>
    public event Action<string, string> ResponceEvent;

    /// <summary>The latency in milliseconds was measured, or is still growing because no answer comes.</summary>
    public event Action<double> PingUpdated;

    public bool IsConnected => _ws is { _connected: true };
    public double Ping { get; private set; }

    [Inject]
    void Construct(AsyncDeserialize deserialize) => _deserialize = deserialize;

    /// <summary>
    /// Starts to connect. <paramref name="onOpen"/> runs in a later frame, before anything else can be sent;
    /// <paramref name="onClose"/> once at the end, also when no connection comes about.
    /// </summary>
    public void Connect(string url, Action onOpen, Action<string> onClose)
    {
        if (_ws != null)
        {
            Leave();
            VantorLog.LogImportant(LogCategory.SYSTEM, "Double connect to server");
        }
        _ws = new Connection(this, onOpen, onClose);
        _ws.Open(url + "/socket.io/?EIO=4&transport=websocket");
    }

    /// <summary>
    /// Ends the connection and drops what has arrived but was not delivered. After a normal end the owner is not told
    /// of it.
    /// </summary>
    public void Stop(bool isNormal)
    {
        if (_ws == null)
            return;
        if (isNormal)
            _ws._onWebSocketCloseAction = null;
        Leave();
    }

    /// <summary>Sends an event. Without a connection nothing is sent.</summary>
    public void SendMessage(string ev, string data)
    {
        if (IsConnected)
            _ws.Send(Packet.Event(ev, data));
    }

    /// <summary>
    /// Events follow the game's time: a pause holds them up, and a battle played faster gets them sooner.
    /// </summary>
    protected override void FixedFrame()
    {
        // What is delivered waits to be read, on another thread that may be slower than the server.
        if (_deserialize is not ({ CountInQueue: > 2 * MostAtOnce } or { LengthInQueue: > MostWaiting }))
            DeliverEvents(MostAtOnce);
    }

    protected override void Frame()
    {
        for (int left = MostAtOnce; left > 0 && _news.TryDequeue(out var happened); left--)
            happened();
        if (IsConnected)
            WatchPing();
    }

    protected override void Destroyed() => Stop(true);

    void Leave()
    {
        _ws.Send(new Packet(EnginePacketType.MESSAGE, SocketPacketType.DISCONNECT, 0, "/", -1, ""));
        _ws.Send(new Packet(EnginePacketType.CLOSE));
        _ws.Close();
        _ws = null;
    }

    void DeliverEvents(int most)
    {
        for (; most > 0 && _ws != null && _ws.Next() is { } e; most--)
            ResponceEvent?.Invoke(e.name, e.data);
    }

    void Opened(Connection connection)
    {
        if (connection != _ws)
            return;
        connection._connected = true;
        _thPinging = false;
        Ping = 0;
        connection._onWebSocketOpenAction?.Invoke();
        if (IsConnected)
            SendPing();
    }

    void Closed(Connection connection, string reason)
    {
        if (connection == _ws)
        {
            // What the server said last may be why it closed.
            DeliverEvents(int.MaxValue);
            _ws = null;
        }
        connection._onWebSocketCloseAction?.Invoke(reason);
    }

    void SendPing()
    {
        _thPinging = true;
        _nextReport = _pingReportInMs;
        _pingStart = Clock.Source.GetTimestamp();
        _ws.Send(_ping);
    }

    void Pong(Connection connection, long time)
    {
        if (connection != _ws || !_thPinging)
            return;
        _thPinging = false;
        UpdatePing(Clock.Source.GetElapsedTime(_pingStart, time).TotalMilliseconds);
    }

    void WatchPing()
    {
        double waited = Clock.Source.GetElapsedTime(_pingStart).TotalMilliseconds;
        if (!_thPinging)
        {
            if (waited >= _pingIntervalInMs)
                SendPing();
        }
        else if (waited >= _pingTimeoutInMs)
        {
            EngineConsole.WriteError("Lost internet connection");
            _ws.Close();
        }
        else if (waited >= _nextReport)
        {
            _nextReport = waited + _pingReportInMs;
            UpdatePing(waited);
        }
    }

    void UpdatePing(double milliseconds)
    {
        Ping = Math.Round(milliseconds);
        PingUpdated?.Invoke(Ping);
    }

    /// <summary>
    /// One socket from its opening to its end, with the callbacks and the undelivered events that belong to it.
    /// </summary>
    sealed class Connection(WebSocketClient client, Action onOpen, Action<string> onClose) : ISocketListener
    {
        readonly Lock _opening = new();
        readonly ConcurrentQueue<SocketEvent> _eventQueue = [];
        ISocket _socket;
        long _waiting;
        volatile bool _isGivenUp;

        public readonly Action _onWebSocketOpenAction = onOpen;
        public Action<string> _onWebSocketCloseAction = onClose;
        public bool _connected;

        // The other thread may already hear the server before this one holds the socket.
        public void Open(string url)
        {
            lock (_opening)
                _socket = Lanes.Socket.Open(url, this);
        }

        public void Send(Packet packet)
        {
            lock (_opening)
                _socket.Send(_encoder.Encode(packet));
        }

        public void Close()
        {
            _connected = false;
            _socket.Close();
        }

        /// <summary>The event that has waited longest, or null.</summary>
        public SocketEvent Next()
        {
            if (_eventQueue.TryDequeue(out var e))
                Interlocked.Add(ref _waiting, -SizeOf(e));
            return e;
        }

        static int SizeOf(SocketEvent e) => Overhead + (e.data?.Length ?? 0);

        void ISocketListener.Opened() => client._news.Enqueue(() => client.Opened(this));

        void ISocketListener.Closed(string error) => client._news.Enqueue(() => client.Closed(this, error ?? ""));

        void ISocketListener.Received(string text)
        {
            if (_isGivenUp)
                return;
            try
            {
                Take(_decoder.Decode(text));
                if (Interlocked.Read(ref _waiting) > MostWaiting || client._news.Count > MostNews)
                    GiveUp();
            }
            catch (SocketProtocolError e)
            {
                client._news.Enqueue(() => VantorLog.LogError(LogCategory.REMOTE, e.Message));
            }
        }

        /// <summary>A server that says more than anybody could take in is left, as one that has gone silent.</summary>
        void GiveUp()
        {
            _isGivenUp = true;
            _eventQueue.Clear();
            client._news.Enqueue(() => VantorLog.LogError(LogCategory.REMOTE, "The server floods the game"));
            lock (_opening)
                _socket.Close();
        }

        void Take(Packet packet)
        {
            switch (packet.enginePacketType)
            {
                case EnginePacketType.OPEN:
                    client._news.Enqueue(() =>
                        EngineConsole.Write("HandleOpen " + SocketProtocolError.Excerpt(packet.json))
                    );
                    break;
                case EnginePacketType.CLOSE:
                    client._news.Enqueue(Close);
                    break;
                case EnginePacketType.PING:
                    Send(new Packet(EnginePacketType.PONG));
                    break;
                case EnginePacketType.PONG:
                    long time = Clock.Source.GetTimestamp();
                    client._news.Enqueue(() => client.Pong(this, time));
                    break;
                case EnginePacketType.MESSAGE when packet.json != null:
                    var e = _parser.Parse(packet.json);
                    Interlocked.Add(ref _waiting, SizeOf(e));
                    _eventQueue.Enqueue(e);
                    break;
            }
        }
    }
}
