/*
 * Sends broken, unexpected and oversized messages through the server's side of a signed-in
 * connection and checks what the client makes of them. After single bad frames, the client must
 * still answer requests and keep its scene; after a long run of corrupted packets, it must still
 * be connected and able to sign in again. The last test stalls the parsing of events to show how
 * much unfinished data the client accepts before it gives up the connection.
 */
namespace Korvo.Tests.Net;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Protocol;
using Korvo.Tests.Server;

/// <summary>A signed-in client must survive messages that a working server never sends.</summary>
public sealed class HostileServerTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// A text in the second argument must appear in the log, whereas null means that the message is
    /// dropped without any error. Event names have to match exactly: neither other capitals nor a
    /// number in place of the name may reach a handler.
    /// </summary>
    [Theory]
    [InlineData(
        """42["callback",{"ID":4711,"Error":"ok","DataType":"TimeData"}]""",
        "ServerEvent callback 4711 not found"
    )]
    [InlineData("""42["callback",{"ID":"x"}]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["callback",null]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["callback"]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["config",null]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["config",{"hash":5,"cache":"{"}]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["login",{"b":[1,2,3]}]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["player",{"b":null}]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["game_scene",null]""", "DESERIALIZATION ERROR")]
    [InlineData("""42["no_such_event",{}]""", null)]
    [InlineData("""42["GAME_SCENE",{"scene":1}]""", null)]
    [InlineData("""42["6",{"scene":1}]""", null)]
    [InlineData("hello", "Packet decoding failed: hello")]
    public void An_invalid_message_is_logged_or_ignored(string frame, string logged)
    {
        _pair.Log.Clear();
        _pair.Server.Connections[0].Send(frame);
        _pair.Step(5);
        if (logged != null)
            Assert.Contains(_pair.Log, line => line.Contains(logged));
        // The null check is part of the condition, so this assertion has an effect only in the
        // cases that must stay silent.
        Assert.DoesNotContain(_pair.Log, line => logged == null && line.Contains("ERROR"));
        // Two of the ignored messages name scene 1, so an unchanged scene shows that they were not
        // handled. The request then proves that the connection still works in both directions.
        Assert.Equal(GameScene.TOWN, _pair.GetService<InitialGameScene>().GameScene.Value);
        Assert.Equal("ok", _pair.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
    }

    [Fact]
    public void The_client_survives_a_hundred_thousand_corrupted_packets()
    {
        // Remembered to show after the restart that no corrupted packet has led to another
        // account. The player packet below carries the same number.
        int player = _pair.GetService<Player>().ID;
        string[] packets =
        [
            "2",
            "3",
            "40",
            "0{}",
            """42["callback",{"ID":3,"DataType":"TimeData","Error":"ok","Body":"1893499200"}]""",
            """42["callback",{"ErrorMessage":"x","ID":1,"DataType":"AuthorizationCallbackModel","Error":"error_token_expired","Body":null}]""",
            """42["config",{"hash":17,"cache":"{\"Dialogs\":[{\"Id\":\"a\"}],\"CraftRecipes\":[{\"Id\":\"b\"}]}"}]""",
            """42["game_scene",{"scene":2}]""",
            """42["player_limit",{"SpellLimit":1,"ResourceLimits":{"a":1}}]""",
            EncodePacket("player", SimpleBytesModel.Pack(new PlayerDTO { ID = player, AccountId = "a" })),
            .. from push in RemoteEvents.Pushes
            where push.Value != null && push.Value != typeof(PlayerDTO)
            select EncodePacket($"{push.Key}", SampleRecords.Create(push.Value)),
        ];
        var mutator = new PacketMutator(2);
        for (int i = 0; i < 100_000; i++)
        {
            string packet = mutator.Mutate(packets);
            if (!packet.StartsWith('1'))
                _pair.Server.Connections[0].Send(packet); // Packets with 1 would close the connection properly.
            // The client runs in rounds 0, 200, 400 and so on up to 99,800, so it usually finds a
            // batch of packets waiting. Clearing the log then keeps it from growing through the
            // whole run.
            if (i % 200 > 0)
                continue;
            _pair.Step();
            _pair.Log.Clear();
        }
        _pair.Step(5);

        Assert.True(_pair.GetService<WebSocketClient>("MetaSocket").IsConnected);
        // A new start also reads what the client has stored, so this would reveal damage that the
        // corrupted packets left behind on the device.
        _pair.RestartClient().SignIn();
        Assert.Equal(player, _pair.GetService<Player>().ID);
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipesMap);
    }

    /// <summary>A worker that never finishes a job, because it is slower than the server.</summary>
    sealed class SlowWorkQueue : IWorkQueue
    {
        /// <summary>
        /// Neither runs the work nor reports its end, so whatever is handed to it counts as being
        /// parsed forever.
        /// </summary>
        public void Enqueue<T>(Func<T> work, Action<T, Exception> done) { }

        public void RunCallbacks() { }

        public void Dispose() { }
    }

    [Fact]
    public void A_backlog_of_huge_events_closes_the_connection()
    {
        var socket = _pair.GetService<WebSocketClient>("MetaSocket");
        AsyncServices.Worker = new SlowWorkQueue();
        // The frame adds 15 characters to 16,777,216. Four such events have 67,108,924 characters,
        // which is 60 more than 64 MB; three stay far below.
        string large = $"42[\"player\",\"{new string('x', 16 << 20)}\"]"; // A little more than 16 MB.
        int sent = 0;
        // The bound of 20 ends the loop if the connection stays open, and the count below then
        // fails.
        while (socket.IsConnected && sent < 20)
        {
            _pair.Server.Connections[0].Send(large);
            _pair.Step(2);
            sent++;
        }
        // With the fourth event, more than 64 MB are being parsed, so the next ones have to wait. When more than 64 MB
        // are waiting, too, the connection is closed.
        Assert.Equal(4 + 4, sent);
    }

    static string EncodePacket(string name, object body) =>
        new Encoder().Encode(Korvo.Protocol.Packet.Event(name, Json.Write(body)));
}
