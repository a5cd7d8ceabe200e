namespace Korvo.Tests.Server;

using System.Collections.Concurrent;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Const.SocialConst;

/// <summary>
/// A player without a client. It speaks the client's side of the protocol, and records what it receives. Tests use it
/// as a second player, and benchmarks use it to measure the server alone.
/// </summary>
public sealed class TestClient : ISocketListener, IDisposable
{
    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(60);

    readonly ISocketTransport _sockets;
    readonly IHttpTransport _http;
    readonly string _address;
    readonly Action _stepServer;
    readonly BlockingCollection<SocketEvent> _arrived = [];
    readonly Encoder _encoder = new();
    readonly Decoder _decoder = new();
    readonly Parser _parser = new();
    ISocket _socket;
    long _lastId;
    int _readEvents;
    string _closeReason;

    /// <summary>Connects to a server inside the test.</summary>
    public TestClient(InProcessServer server, string guest = null)
        : this(server.Socket, server.Http, server.Game.Address, () => server.Step(), guest) { }

    /// <summary>Connects over real sockets.</summary>
    public TestClient(string address, string guest = null)
        : this(new ThreadedSocketTransport(), new ThreadedHttpTransport(), address, null, guest) { }

    TestClient(ISocketTransport sockets, IHttpTransport http, string address, Action turn, string guest)
    {
        _sockets = sockets;
        _http = http;
        _address = address;
        _stepServer = turn;
        Guest = guest ?? Guid.NewGuid().ToString("N");
    }

    /// <summary>The secret by which the server identifies the guest.</summary>
    public string Guest { get; }
    public string Device { get; init; } = Guid.NewGuid().ToString();
    public string Token { get; set; }
    public int ConfigCode { get; set; } = -1;

    /// <summary>Every event since the start, replies included.</summary>
    public List<SocketEvent> ReceivedEvents { get; } = [];
    public PlayerDTO Player { get; private set; }
    public volatile bool IsClosed;

    /// <summary>Signs in, from the discovery of the server to the player's state. Returns the error, if any.</summary>
    public string SignIn()
    {
        Token ??= FetchToken();
        Connect();
        var reply = SendRequest(
            RemoteEventName.login,
            new LoginDto
            {
                Token = Token,
                DeviceCode = Device,
                ConfigCode = ConfigCode,
            }
        );
        if (reply.Error == ServerError.OK)
            Player = SimpleBytesModel.Unpack<PlayerDTO>(GetLastReceived(RemoteEventName.login));
        return reply.Error;
    }

    public string FetchToken() =>
        Fetch<AuthTokenData>(
            "POST",
            "auth",
            new AuthRequestModel { AppId = "korvo", Credential = new(CredentialType.DEVICE, Guest) }
        ).Token;

    /// <summary>Waits until everything that the server has sent so far has arrived.</summary>
    public void WaitForEvents()
    {
        // The server answers in order, so everything it sent before has arrived by then.
        SendRequest(RemoteEventName.time, new SimpleStringDto());
        ReceivedEvents.RemoveAt(ReceivedEvents.Count - 1); // The reply to this request is no news.
    }

    /// <summary>The next <see cref="TakeEventNames"/> only returns events that come after this call.</summary>
    public void SkipEvents() => TakeEventNames();

    /// <summary>Waits for all events, and returns the names of those since the last call.</summary>
    public string[] TakeEventNames()
    {
        WaitForEvents();
        string[] news = [.. ReceivedEvents.Skip(_readEvents).Select(message => message.name)];
        _readEvents = ReceivedEvents.Count;
        return news;
    }

    public void Connect()
    {
        IsClosed = false;
        _socket = _sockets.Open($"ws://{_address}/socket.io/?EIO=4&transport=websocket", this);
    }

    public T Fetch<T>(string method, string path, object body = null)
    {
        var reply = Fetch(method, path, body);
        return reply.IsSuccess
            ? Json.Read<T>(reply.Text)
            : throw new InvalidOperationException($"{path}: {reply.Status} {reply.Error} {reply.Text}");
    }

    public HttpReply Fetch(string method, string path, object body = null)
    {
        HttpReply reply = null;
        _http.Send(
            new()
            {
                Method = method,
                Url = $"http://{_address}/{path}",
                Body = body == null ? null : System.Text.Encoding.UTF8.GetBytes(Json.Write(body)),
            },
            r => reply = r
        );
        WaitUntil(() => reply != null, path);
        return reply;
    }

    /// <summary>Sends a request and waits for its reply.</summary>
    public RemoteModel SendRequest(RemoteEventName name, IRemoteData request) =>
        SendRequest<RemoteModel>(name, request);

    /// <inheritdoc cref="SendRequest(RemoteEventName, IRemoteData)"/>
    public T SendRequest<T>(RemoteEventName name, IRemoteData request)
        where T : RemoteModel
    {
        long id = Send(name, request);
        RemoteModel reply = null;
        do reply = ReceiveNext(name.ToString()) is { name: "callback", data: var data }
            ? Json.Read<RemoteModel>(data)
            : null;
        while (reply?.ID != id);
        return (T)reply;
    }

    /// <summary>Sends a request without waiting; returns its number.</summary>
    public long Send(RemoteEventName name, IRemoteData request)
    {
        request.ID = ++_lastId;
        request.DataType = "data";
        Send(_encoder.Encode(Packet.Event(name.ToString(), Json.Write(request))));
        return request.ID;
    }

    /// <summary>Sends a frame as it is.</summary>
    public void Send(string frame) => _socket.Send(frame);

    /// <summary>Waits for a push, and returns its data.</summary>
    public string WaitForPush(RemoteEventName name)
    {
        while (true)
            if (ReceiveNext(name.ToString()) is var message && message.name == name.ToString())
                return message.data;
    }

    /// <summary>Waits for all events, and returns the data of the last push with this name.</summary>
    public string GetLastPush(RemoteEventName name)
    {
        if (!IsClosed)
            WaitForEvents();
        return GetLastReceived(name);
    }

    /// <summary>Returns the data of the last push with this name that has already arrived.</summary>
    public string GetLastReceived(RemoteEventName name) => ReceivedEvents.Last(e => e.name == name.ToString()).data;

    /// <summary>Waits until the connection has ended, and receives everything that came before.</summary>
    public void WaitForClose()
    {
        WaitUntil(() => IsClosed, "the end of the connection");
        ReceiveArrived();
    }

    /// <summary>Receives what has arrived, without waiting for more.</summary>
    public void ReceiveArrived()
    {
        while (_arrived.TryTake(out var message))
            ReceivedEvents.Add(message);
    }

    SocketEvent ReceiveNext(string description)
    {
        SocketEvent message = null;
        WaitUntil(
            () => _arrived.TryTake(out message, _stepServer == null ? 20 : 0) || (IsClosed && _arrived.Count == 0),
            description
        );
        ReceivedEvents.Add(
            message
                ?? throw new InvalidOperationException(
                    $"The connection ended while waiting for {description}. {_closeReason}"
                )
        );
        return message;
    }

    void WaitUntil(Func<bool> isDone, string description)
    {
        long start = Environment.TickCount64;
        for (int turns = 0; !isDone(); turns++)
        {
            if (_stepServer == null ? Environment.TickCount64 - start > Timeout.TotalMilliseconds : turns > 20)
                throw new TimeoutException($"Timed out waiting for {description}.");
            if (_stepServer != null)
            {
                _stepServer();
                continue;
            }
            _http.RunCallbacks();
            Thread.Sleep(1); // Without a pause, this loop would use a whole processor core.
        }
    }

    void ISocketListener.OnOpened() { }

    void ISocketListener.OnReceived(string text)
    {
        var packet = _decoder.Decode(text);
        if (packet.enginePacketType == EnginePacketType.PING)
            _socket.Send(_encoder.Encode(new(EnginePacketType.PONG)));
        else if (packet.json != null)
            _arrived.Add(_parser.Parse(packet.json));
    }

    void ISocketListener.OnClosed(string error)
    {
        _closeReason = error;
        IsClosed = true;
    }

    public void Dispose() => _socket?.Close();
}
