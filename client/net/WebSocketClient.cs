namespace Korvo.Net;

using System.Collections.Concurrent;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// A connection to a game server. Both sides send named events with JSON data, and pings detect a lost connection.
/// There are two instances: "MetaSocket" and "BattleSocket".
/// </summary>
/// <remarks>
/// The socket's thread only decodes messages and answers the server's pings. All other code and all callbacks run on
/// the main thread.
/// </remarks>
public sealed class WebSocketClient : Component
{
    const int _pingIntervalInMs = 1500;
    const int _pingTimeoutInMs = 30000;
    const int _pingReportInMs = 500;

    /// <summary>The maximum number of events per step. Without it, a flood of events could block the game.</summary>
    const int MaxEventsPerStep = 500;

    /// <summary>The maximum length of all waiting events in characters, including an overhead for each.</summary>
    const int MaxWaitingCharacters = 64 << 20;
    const int EventOverhead = 200;
    const int MaxMainThreadActions = 10 * MaxEventsPerStep;

    // These have no state, so all threads can use them.
    static readonly Encoder _encoder = new();
    static readonly Decoder _decoder = new();
    static readonly Parser _parser = new();
    static readonly Packet _ping = new(EnginePacketType.PING);

    // Actions for the main thread. The sockets' threads add them in order.
    readonly ConcurrentQueue<Action> _mainThreadActions = [];
    AsyncDeserialize _deserialize;
    Connection _ws;
    long _pingStart;

    /// <summary>Whether the client waits for the reply to a ping.</summary>
    bool _thPinging;
    double _nextReport;

    /// <summary>Raised with the name and the JSON data of an event from the server.</summary>
    public event Action<string, string> ResponceEvent;

    /// <summary>
    /// Raised with the latency in milliseconds. While the client waits for a reply, it is raised again with the time so
    /// far.
    /// </summary>
    public event Action<double> PingUpdated;

    public bool IsConnected => _ws is { _connected: true };
    public double Ping { get; private set; }

    [Inject]
    void Construct(AsyncDeserialize deserialize) => _deserialize = deserialize;

    /// <summary>
    /// Starts to connect. An earlier connection is closed, and its <c>onClose</c> is called. To prevent this, call
    /// <see cref="Stop"/> first.
    /// </summary>
    /// <param name="onOpen">Called in a later frame, before any other code can send an event.</param>
    /// <param name="onClose">Called once when the connection has ended, even if it could not be opened.</param>
    public void Connect(string url, Action onOpen, Action<string> onClose)
    {
        if (_ws != null)
        {
            CloseSocket();
            VantorLog.LogImportant(LogCategory.SYSTEM, "Double connect to server");
        }
        _ws = new Connection(this, onOpen, onClose);
        _ws.Open(url + "/socket.io/?EIO=4&transport=websocket");
    }

    /// <summary>Closes the connection, and discards events that were not delivered yet.</summary>
    /// <param name="isNormal">If true, the <c>onClose</c> callback is not called.</param>
    public void Stop(bool isNormal)
    {
        if (_ws == null)
            return;
        if (isNormal)
            _ws._onWebSocketCloseAction = null;
        CloseSocket();
    }

    /// <summary>Sends an event. Does nothing if there is no connection.</summary>
    public void SendMessage(string ev, string data)
    {
        if (IsConnected)
            _ws.Send(Packet.Event(ev, data));
    }

    /// <summary>
    /// Delivers the events in game time: no events during a pause, and more events per second in a faster battle.
    /// </summary>
    protected override void FixedFrame()
    {
        // The events wait here while the worker thread still has too many others to parse.
        bool isWorkerBusy =
            _deserialize.CountInQueue > 2 * MaxEventsPerStep || _deserialize.LengthInQueue > MaxWaitingCharacters;
        if (!isWorkerBusy)
            DeliverEvents(MaxEventsPerStep);
    }

    protected override void Frame()
    {
        for (int i = 0; i < MaxEventsPerStep && _mainThreadActions.TryDequeue(out var action); i++)
            action();

        if (IsConnected)
            CheckPing();
    }

    protected override void Destroyed() => Stop(isNormal: true);

    void CloseSocket()
    {
        _ws.Send(
            new Packet(
                EnginePacketType.MESSAGE,
                SocketPacketType.DISCONNECT,
                attachments: 0,
                nsp: "/",
                id: -1,
                json: ""
            )
        );
        _ws.Send(new Packet(EnginePacketType.CLOSE));
        _ws.Close();
        _ws = null;
    }

    void DeliverEvents(int maxCount)
    {
        // Checks the connection each time, because a handler can close it.
        for (int i = 0; i < maxCount && _ws != null; i++)
        {
            var next = _ws.Next();
            if (next == null)
                return;

            ResponceEvent?.Invoke(next.name, next.data);
        }
    }

    void OnOpened(Connection connection)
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

    void OnClosed(Connection connection, string reason)
    {
        if (connection == _ws)
        {
            // First delivers the last events, because they may contain the reason why the connection has ended. None of
            // the handlers connects again here, because they only store or parse events.
            DeliverEvents(int.MaxValue);
            _ws = null;
        }
        connection._onWebSocketCloseAction?.Invoke(reason);
    }

    void SendPing()
    {
        _thPinging = true;
        _nextReport = _pingReportInMs;
        _pingStart = Clock.WallClock.GetTimestamp();
        _ws.Send(_ping);
    }

    void OnPong(Connection connection, long time)
    {
        if (connection != _ws || !_thPinging)
            return;
        _thPinging = false;
        UpdatePing(Clock.WallClock.GetElapsedTime(_pingStart, time).TotalMilliseconds);
    }

    void CheckPing()
    {
        double waited = Clock.WallClock.GetElapsedTime(_pingStart).TotalMilliseconds;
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

    /// <summary>A socket with its callbacks, and the events that were not delivered yet.</summary>
    sealed class Connection(WebSocketClient client, Action onOpen, Action<string> onClose) : ISocketListener
    {
        readonly Lock _opening = new();
        readonly ConcurrentQueue<SocketEvent> _eventQueue = [];
        ISocket _socket;
        long _waitingCharacters;
        volatile bool _isAborted;

        public readonly Action _onWebSocketOpenAction = onOpen;
        public Action<string> _onWebSocketCloseAction = onClose;
        public bool _connected;

        // Locked, because the socket's thread may receive data before this method has stored the socket.
        public void Open(string url)
        {
            lock (_opening)
                _socket = AsyncServices.Socket.Open(url, this);
        }

        public void Send(Packet packet)
        {
            lock (_opening)
                _socket.Send(_encoder.Encode(packet));
        }

        // Not locked, because the main thread only calls this after Open.
        public void Close()
        {
            _connected = false;
            _socket.Close();
        }

        /// <summary>Removes and returns the oldest event; null if there is none.</summary>
        public SocketEvent Next()
        {
            if (_eventQueue.TryDequeue(out var e))
                Interlocked.Add(ref _waitingCharacters, -GetSize(e));
            return e;
        }

        static int GetSize(SocketEvent e) => EventOverhead + (e.data?.Length ?? 0);

        void ISocketListener.OnOpened() => client._mainThreadActions.Enqueue(() => client.OnOpened(this));

        void ISocketListener.OnClosed(string error) =>
            client._mainThreadActions.Enqueue(() => client.OnClosed(this, error ?? ""));

        void ISocketListener.OnReceived(string text)
        {
            if (_isAborted)
                return;
            try
            {
                HandlePacket(_decoder.Decode(text));
                if (
                    Interlocked.Read(ref _waitingCharacters) > MaxWaitingCharacters
                    || client._mainThreadActions.Count > MaxMainThreadActions
                )
                    Abort();
            }
            catch (SocketProtocolError e)
            {
                client._mainThreadActions.Enqueue(() => VantorLog.LogError(LogCategory.REMOTE, e.Message));
            }
        }

        /// <summary>Closes the connection if the server sends more events than the client can process.</summary>
        void Abort()
        {
            _isAborted = true;
            _eventQueue.Clear();
            client._mainThreadActions.Enqueue(() =>
                VantorLog.LogError(
                    LogCategory.REMOTE,
                    "The server sent too many messages, so the connection was closed"
                )
            );
            lock (_opening)
                _socket.Close();
        }

        void HandlePacket(Packet packet)
        {
            switch (packet.enginePacketType)
            {
                case EnginePacketType.OPEN:
                    client._mainThreadActions.Enqueue(() =>
                        EngineConsole.Write("HandleOpen " + SocketProtocolError.GetExcerpt(packet.json))
                    );
                    break;
                case EnginePacketType.CLOSE:
                    client._mainThreadActions.Enqueue(Close);
                    break;
                case EnginePacketType.PING:
                    Send(new Packet(EnginePacketType.PONG));
                    break;
                case EnginePacketType.PONG:
                    long time = Clock.WallClock.GetTimestamp();
                    client._mainThreadActions.Enqueue(() => client.OnPong(this, time));
                    break;
                case EnginePacketType.MESSAGE when packet.json != null:
                    var e = _parser.Parse(packet.json);
                    Interlocked.Add(ref _waitingCharacters, GetSize(e));
                    _eventQueue.Enqueue(e);
                    break;
            }
        }
    }
}
