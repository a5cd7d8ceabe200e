/*
 * Feeds an in-process server with broken, corrupted, late or oversized input, and checks that the
 * damage stays with the request or connection that caused it. A TestClient signs in and waits for
 * replies. Where replies do not matter, a test calls Game.Connect with a SilentConnection and
 * drives the session itself, so it must also report the end with OnClosed. Several tests sign in
 * more than once as the player of _peer, because the server then replaces the earlier connection.
 */
namespace Korvo.Tests.Server;

using System.Runtime.CompilerServices;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

public sealed class HostileClientTests : IDisposable
{
    readonly InProcessServer _server = new();
    readonly TestClient _peer;

    /// <summary>
    /// The test framework creates a new instance for each test case, so every case begins with its
    /// own server and a signed-in _peer.
    /// </summary>
    public HostileClientTests()
    {
        _peer = new(_server);
        _peer.SignIn();
    }

    /// <summary>
    /// A complete frame that signs in with the token and device of _peer. A raw session that
    /// receives it therefore belongs to the same player and takes the place of _peer.
    /// </summary>
    string Login =>
        new Encoder().Encode(
            Packet.Event(
                "login",
                Json.Write(
                    new LoginDto
                    {
                        Token = _peer.Token,
                        DeviceCode = _peer.Device,
                        ID = 5,
                    }
                )
            )
        );

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// The ID 7 in a frame is what the test later searches for among the replies. An expected error
    /// of null means that no reply may carry this ID.
    /// </summary>
    [Theory]
    [InlineData("""42["no_such_event",{"ID":7,"Anything":[1]}]""", "error_no_rule", Label = "an unknown event")]
    [InlineData(
        """42["player_set_custom_prop",{"Key":["a"],"Value":"b","ID":7}]""",
        "error_bad_request",
        Label = "a wrong type"
    )]
    [InlineData("""42["time"]""", null, Label = "no body")]
    [InlineData("""42["time",7]""", null, Label = "a body that is no record")]
    [InlineData("""42["time",{"ID":0}]""", null, Label = "no waiting for a reply")]
    [InlineData("""42["kick_by_device",{"ID":7}]""", "error_no_rule", Label = "an event that only the server sends")]
    [InlineData("hello", null, Label = "no packet")]
    [InlineData("", null, Label = "nothing")]
    public void Malformed_messages_get_an_error_or_are_ignored(string frame, string error)
    {
        _peer.Send(frame);
        // A valid request after the malformed one shows that the connection still works. Its reply
        // also marks the point from which the earlier replies can be counted.
        var next = _peer.SendRequest(RemoteEventName.time, new SimpleStringDto());
        Assert.Equal("ok", next.Error);
        var replies = _peer
            .ReceivedEvents.Where(e => e.name == "callback")
            .Select(e => Json.Read<RemoteModel>(e.data))
            .Where(r => r.ID == 7)
            .Select(r => r.Error);
        // Compares complete lists, so a second reply to the same frame would fail as well.
        Assert.Equal(error == null ? [] : [error], replies);
    }

    [Fact]
    public void A_hundred_thousand_corrupted_packets_do_not_affect_other_players()
    {
        // A different player, whose saved property and working connection are checked after the
        // flood.
        var bystander = new TestClient(_server);
        bystander.SignIn();
        bystander.SendRequest(
            RemoteEventName.player_set_custom_prop,
            new PlayerSetCustomProperty { Key = "k", Value = "v" }
        );

        // Valid frames as raw material for the mutator. With Login among them, a session can get
        // past the sign-in, so that later packets reach handlers that need a player.
        string[] packets =
        [
            "2",
            "3",
            "40",
            "41",
            """42["time",{"Data":null,"ID":1,"DataType":"data"}]""",
            """42["missions_get",{"Data":null,"ID":0,"DataType":null}]""",
            """42["player_set_custom_prop",{"Key":"tutorEnd","Value":"1","ID":2,"DataType":"data"}]""",
            """42["init_hard_tutorial",{"Data":null,"ID":3,"DataType":"data"}]""",
            """42["craft_start",{"CraftId":"sword","ItemUIDs":["a","b"],"HouseType":"","ID":4,"DataType":"data"}]""",
            Login,
        ];
        var mutator = new PacketMutator(1);
        var connection = new SilentConnection();
        var session = _server.Game.Connect(connection);
        for (int i = 0; i < 100_000; i++)
        {
            session.Receive(mutator.Mutate(packets));
            // Once the server has closed a connection, more input to it would test nothing.
            // SilentConnection merely records the closing, so the session has to be told before a
            // new one takes over.
            if (!connection.IsClosed)
                continue;
            session.OnClosed();
            connection = new();
            session = _server.Game.Connect(connection);
        }
        session.OnClosed();

        // Login contains the token of _peer, so a log line that quotes a damaged packet in full
        // would be noticed here.
        Assert.DoesNotContain(_server.Log, line => line.Contains(" failed: ") || line.Contains(_peer.Token));
        Assert.Equal("ok", bystander.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
        // Reads the property through a new sign-in of the same guest. The pattern "is var again"
        // names the client within the expression, so that SignIn runs before Player is read. If
        // the sign-in fails, the value is null and the assertion fails.
        Assert.Equal(
            "v",
            new TestClient(_server, bystander.Guest) is var again && again.SignIn() == "ok"
                ? again.Player.AccountInfo.customProperties["k"]
                : null
        );
    }

    [Fact]
    public void A_late_disconnect_of_a_replaced_client_does_not_affect_its_successor()
    {
        // All four clients belong to the same player.
        var first = _server.Game.Connect(new SilentConnection());
        first.Receive(Login);

        // A second client replaces the first one. When it leaves, the server removes the player's data from memory.
        var second = new TestClient(_server, _peer.Guest);
        second.SignIn();
        second.Dispose();
        // Without this wait, the third client might sign in before the data has left the memory,
        // and the test would miss its case.
        second.WaitForClose();

        // For a third one, the server loads the data again. The end of the first connection must not remove it now.
        var third = new TestClient(_server, _peer.Guest);
        third.SignIn();
        first.OnClosed();
        var change = new PlayerSetCustomProperty { Key = "k", Value = "v" };
        Assert.Equal("ok", third.SendRequest(RemoteEventName.player_set_custom_prop, change).Error);

        // A fourth client receives the saved change.
        var fourth = new TestClient(_server, _peer.Guest);
        fourth.SignIn();
        Assert.Equal("v", fourth.Player.AccountInfo.customProperties.GetValueOrDefault("k"));

        // The server disconnects the third one for it, so it has not forgotten that one.
        third.WaitForPush(RemoteEventName.kick_by_device);
    }

    [Fact]
    public void Changes_that_do_not_fit_on_the_disk_are_refused_and_rolled_back()
    {
        // SQLite does not go below the current size of the database, so a limit of 1 means "no
        // more pages than now".
        _server.Store.QueryScalar("PRAGMA max_page_count = 1"); // The database cannot grow.
        var tooMuch = new PlayerSetCustomProperty { Key = "large", Value = new('x', 30_000) };
        Assert.Equal("error_disk_full", _peer.SendRequest(RemoteEventName.player_set_custom_prop, tooMuch).Error);
        // A new guest needs space for an account, so the sign-in itself is refused.
        Assert.Equal("error_disk_full", new TestClient(_server).SignIn());
        var page = _server.Game.RunWebStep(() =>
        {
            _server.Store.Execute("INSERT INTO documents VALUES (0, 'large', zeroblob(100000))");
            return null; // never reached, because the line above throws
        });
        Assert.Equal("error_disk_full", System.Text.Encoding.UTF8.GetString(page.Body));

        // Lifts the limit, to show that the refused changes have left the server and its database
        // usable.
        _server.Store.QueryScalar("PRAGMA max_page_count = 100000");
        Assert.Equal(
            "ok",
            _peer
                .SendRequest(
                    RemoteEventName.player_set_custom_prop,
                    new PlayerSetCustomProperty { Key = "small", Value = "x" }
                )
                .Error
        );

        // A new player already has the property "tutorEnd".
        _peer.SignIn();
        // "large" must be missing here, although the same player asked for it earlier: the refusal
        // has also removed it from the state in memory.
        Assert.Equal(["small", "tutorEnd"], _peer.Player.AccountInfo.customProperties.Keys.Order());
    }

    [Fact]
    public void A_closed_session_is_released_from_memory()
    {
        // Weak references do not keep their targets alive, so after a full collection they tell
        // whether anything else still does.
        WeakReference[] ofClosedSession = SignInAndLeave();
        GC.Collect();
        Assert.DoesNotContain(ofClosedSession, reference => reference.IsAlive);
    }

    /// <summary>A method of its own, so that no local variable of the test keeps the session in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference[] SignInAndLeave()
    {
        var session = _server.Game.Connect(new SilentConnection());
        session.Receive(Login);
        WeakReference[] made =
        [
            new(session),
            new(_server.Game.RunTurn(session.Key.Player, turn => turn.Account.Inventory)),
        ];
        session.OnClosed();
        // Login has replaced _peer, which belongs to the same player. The test waits for the end
        // of that connection too, since it could still hold on to the player's data.
        _peer.WaitForClose();
        return made;
    }

    /// <summary>
    /// Drops whatever the server sends and remembers that it was closed. Close does not call
    /// OnClosed on the session; that is left to the test.
    /// </summary>
    sealed class SilentConnection : IConnection
    {
        public bool IsClosed { get; private set; }

        public void Send(OutgoingMessage frame) { }

        public void Close() => IsClosed = true;
    }
}
