/*
 * Runs a WebSocketClient against an in-memory server, on a clock that moves when a test calls
 * Step. The test class is itself the server's listener: what the client sends is collected in
 * _sent, and what it reports to its callbacks in _events. The constructor replaces the global
 * clock and transport, connects and runs one frame, so each test starts with an open connection.
 * Dispose has to restore both globals, because other tests share them.
 */
namespace Korvo.Tests.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>The client's socket, with a server that sends only what the test tells it to send.</summary>
public sealed class TransportTests : IDisposable, ISocketListener
{
    const string Ping = "2";
    const string Pong = "3";

    readonly Game _game = new();
    readonly TestTime _time = new();
    /// <summary>
    /// Read in a field initializer, so before the constructor body replaces the global transport.
    /// Dispose puts this one back.
    /// </summary>
    readonly ISocketTransport _before = AsyncServices.Socket;
    readonly InlineSocketTransport _transport;
    readonly List<string> _log = LogRecorder.StartRecording().Records;
    readonly List<string> _sent = [];
    readonly List<string> _events = [];
    readonly WebSocketClient _client = new SceneObject().AddComponent<WebSocketClient>();
    /// <summary>
    /// Set whenever the transport calls the constructor's callback, so it holds the link that was
    /// handed over last.
    /// </summary>
    InlineSocketTransport.InlineSocket _server;
    bool _isPingAnswered;

    public TransportTests()
    {
        // The clock and the transport must both be replaced before Connect, or the connection
        // would be made with the real ones.
        Clock.WallClock = _time;
        _transport = new(
            (_, link) =>
            {
                _server = link;
                return this;
            }
        );
        AsyncServices.Socket = _transport;
        var container = new Container();
        container.Bind<AsyncDeserialize>();
        container.Inject(_client);
        _client.ResponceEvent += (name, data) => _events.Add($"{name} {data ?? "null"}");
        Connect();
        // Opens the connection, so _events already holds "open" when a test begins. The client
        // also sends its first ping in this frame, and the server gets it in the next Step.
        Step();
    }

    public void Dispose()
    {
        _game.Dispose();
        AsyncServices.Socket = _before;
        Clock.WallClock = TimeProvider.System;
    }

    void ISocketListener.OnOpened() { }

    void ISocketListener.OnReceived(string text)
    {
        _sent.Add(text);
        // The reply goes out while the ping is being delivered, so the client has it one frame
        // after it sent the ping.
        if (text == Ping && _isPingAnswered)
            _server.SendToClient(Pong);
    }

    void ISocketListener.OnClosed(string error) { }

    void Connect() =>
        _client.Connect(
            "ws://server",
            () => _events.Add("open"),
            error => _events.Add(error == "" ? "closed" : "closed: " + error)
        );

    void Step(double seconds = 0.02)
    {
        // The order matters. Time moves first, so that the delivery and the frame both see the new
        // time. Messages come before the frame, so what the server sent earlier is handled in this
        // Step, while what the client sends during the frame waits for the next one.
        _time.Advance(TimeSpan.FromSeconds(seconds));
        _transport.DeliverMessages();
        _game.Step(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Runs the frames that the end of a connection takes at most.</summary>
    void StepThreeTimes()
    {
        for (int i = 0; i < 3; i++)
            Step();
    }

    /// <summary>Sends a frame from the server, and returns what the client has received.</summary>
    string[] ReceiveFrame(string frame)
    {
        // Removes earlier entries such as "open", so that the result holds only what this frame
        // caused.
        _events.Clear();
        _server.SendToClient(frame);
        Step();
        return [.. _events];
    }

    /// <summary>
    /// The payload is passed on as raw JSON text, so its inner commas must not split it. A missing
    /// payload arrives as null, and "/other,17" before the bracket is skipped. A null expectation
    /// means that the frame causes no event, and it must not end the connection either.
    /// </summary>
    [Theory]
    [InlineData("""42["time",{"a":[1,2],"b":"x,y"}]""", """time {"a":[1,2],"b":"x,y"}""")]
    [InlineData("""42["time"]""", "time null")]
    [InlineData("""42/other,17["time",{}]""", "time {}")]
    [InlineData("40", null)]
    [InlineData("""41["time",{}]""", null)]
    [InlineData("""43["time",{}]""", null)]
    [InlineData("""0{"sid":"x"}""", null)]
    [InlineData("3probe", null)]
    [InlineData("42{}", null)]
    [InlineData("", null)]
    public void Only_event_messages_are_passed_on(string frame, string expected)
    {
        Assert.Equal(expected == null ? [] : [expected], ReceiveFrame(frame));
        Assert.True(_client.IsConnected);
    }

    [Fact]
    public void Events_received_while_paused_are_delivered_before_the_disconnect()
    {
        const string close = "1";
        Clock.TimeScale = 0;
        // The event has reached the client but waits because of the pause. It must still come out
        // first in the list below.
        Assert.Empty(ReceiveFrame("""42["a",1]"""));

        // The game is still paused, but the last events may contain the reason for the disconnect.
        _server.SendToClient("""42["b",2]""");
        _server.SendToClient(close);
        StepThreeTimes();
        Assert.Equal(["a 1", "b 2", "closed"], _events);
        Assert.False(_client.IsConnected);
    }

    [Fact]
    public void The_latency_is_measured_with_regular_pings()
    {
        var latencies = new List<double>();
        _client.PingUpdated += latencies.Add;
        // Early enough for the first ping too: it was sent in the constructor's frame but is
        // delivered in the first Step below.
        _isPingAnswered = true;
        for (int frame = 0; frame < 4 * 50; frame++) // Four seconds.
            Step();

        Assert.Equal([Ping, Ping, Ping], _sent); // After 0, 1.5 and 3 seconds.
        Assert.Equal([20, 20, 20], latencies); // In the test, each reply arrives after one frame of 20 ms.
    }

    [Fact]
    public void The_latency_is_the_time_between_a_ping_and_its_reply()
    {
        var latencies = new List<double>();
        _client.PingUpdated += latencies.Add;
        // Delivers the ping from the constructor's frame, which gets no reply yet. The reply sent
        // below arrives one frame later, hence 40 ms instead of 20.
        Step();
        Assert.Equal([Ping], _sent);

        _server.SendToClient(Pong);
        Step();
        Assert.Equal([40], latencies); // Two steps of 20 ms.

        // The client sends the next one after 1.5 seconds, and it arrives in the next frame.
        Step(1.5);
        Step();
        Assert.Equal([Ping, Ping], _sent);
    }

    [Fact]
    public void A_server_that_does_not_reply_to_a_ping_is_disconnected_after_30_seconds()
    {
        SendUnansweredPing();

        // The ping left in the last frame of SendUnansweredPing, so 29.9 and 0.1 add up to exactly
        // the 30 seconds. As this is a single frame, the limit must depend on time, not on the
        // number of frames.
        Step(29.9);
        Assert.True(_client.IsConnected);

        Step(0.1);
        Assert.False(_client.IsConnected);
        Step();
        Assert.Equal(["open", "closed"], _events);
    }

    [Fact]
    public void While_a_ping_has_no_reply_its_latency_is_updated_every_half_second()
    {
        SendUnansweredPing();
        var latencies = new List<double>();
        _client.PingUpdated += latencies.Add;

        // With steps of 0.25 seconds, every second frame brings an update. At 30 seconds the
        // client disconnects instead of reporting, which leaves 29,500 as the last value.
        while (_client.IsConnected)
            Step(0.25);

        Assert.Equal([500, 1000, 1500], latencies[..3]);
        Assert.Equal(29_500, latencies[^1]); // After 30 seconds, the client disconnects.
    }

    /// <summary>Answers the first ping, and waits until the client sends the second.</summary>
    void SendUnansweredPing()
    {
        _isPingAnswered = true;
        Step();
        // Must be switched off before the next Step delivers the second ping, which is sent in the
        // frame below.
        _isPingAnswered = false;
        Step(1.5);
    }

    [Fact]
    public void A_flood_of_events_is_delivered_in_order_over_several_frames()
    {
        const int maxEventsPerFrame = 500;
        _events.Clear();
        // 1200 events take three frames: 500, 500 and the remaining 200.
        for (int i = 0; i < 1200; i++)
            _server.SendToClient($"42[\"e\",{i}]");
        Step();
        Assert.Equal(maxEventsPerFrame, _events.Count);
        Step();
        Step();
        Assert.Equal(Enumerable.Range(0, 1200).Select(i => $"e {i}"), _events);
    }

    [Fact]
    public void The_connection_is_closed_if_too_much_data_waits_for_the_client()
    {
        const int maxWaitingMegabytes = 64;
        // Each message is 1,048,576 characters plus a few around them, so slightly more than a
        // megabyte. The 63 messages of the loop stay below the limit, and the 64th crosses it.
        string megabyte = $"42[\"e\",\"{new string('x', 1 << 20)}\"]";
        Clock.TimeScale = 0; // No event is delivered while the game is paused.
        for (int i = 1; i < maxWaitingMegabytes; i++)
            _server.SendToClient(megabyte);
        StepThreeTimes();
        Assert.True(_client.IsConnected);

        _server.SendToClient(megabyte);
        StepThreeTimes();
        Assert.False(_client.IsConnected);
        Assert.Equal("closed", _events[^1]);
        Assert.Contains("REMOTE ERROR |The server sent too many messages, so the connection was closed", _log);
    }

    [Fact]
    public void A_ping_from_the_server_is_answered()
    {
        ReceiveFrame(Ping);
        // Step delivers messages before it runs the frame, so an answer sent during the frame
        // needs this second Step to reach the server.
        Step();
        Assert.Contains(Pong, _sent);
    }

    [Theory]
    [InlineData(true, new string[0])]
    [InlineData(false, new[] { "closed" })]
    public void Stop_drops_pending_events_and_reports_only_abnormal_closing(bool isNormal, string[] expected)
    {
        _events.Clear();
        Clock.TimeScale = 0; // The pause keeps the event waiting.
        _server.SendToClient("""42["late",{}]""");
        Step();
        _client.Stop(isNormal);
        // Ending the pause shows that the event was really dropped. If it were still waiting,
        // "late" would now appear in _events.
        Clock.TimeScale = 1;
        _client.SendMessage("time", "{}");
        for (int i = 0; i < 5; i++)
            Step();
        Assert.Equal(expected, _events);
        Assert.Equal(["41", "1"], _sent[^2..]); // The messages that end a connection. "time" was not sent.
    }

    [Fact]
    public void A_second_connection_closes_the_first()
    {
        // Removes the "open" of the first connection, so the one expected below belongs to the
        // second.
        _events.Clear();
        Connect();
        StepThreeTimes();
        Assert.Equal(["open", "closed"], _events); // The end of the first one is reported last.
        Assert.True(_client.IsConnected);
        Assert.Contains("SYSTEM IMPORTANT |Double connect to server", _log);
    }
}
