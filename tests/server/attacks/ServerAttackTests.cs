namespace Korvo.Tests.Server;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// The real server under attack. Benchmarks measure how long other players wait, because the machine is too busy during
/// tests.
/// </summary>
public sealed class ServerAttackTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-attack-").FullName;

    public static TheoryData<string> Names => [.. Attacks.All.Keys];

    public void Dispose() => Directory.Delete(_folder, true);

    [Theory, MemberData(nameof(Names))]
    public void The_server_stays_small_and_responsive_under_attack(string attack)
    {
        using var server = new ServerProcess(_folder, "--content", Path.Combine(BuiltContent.Folder, "server"));
        using var bystander = new TestClient(server.Address);
        bystander.SignIn();
        var sockets = Attacks.Run(attack, server.Address, bystander).Sockets;
        try
        {
            using var newcomer = new TestClient(server.Address);
            Assert.Equal("ok", newcomer.SignIn());
            Assert.InRange(server.PeakMegabytes, 1, 300);

            // Of the clients that never sign in, the server disconnects the oldest.
            if (attack == Attacks.SilentSockets)
                Assert.True(
                    SpinWait.SpinUntil(
                        () => sockets.Count(socket => !socket.IsClosed) <= Sessions.MaxAnonymousSessions,
                        millisecondsTimeout: 20_000
                    )
                );

            var watch = Stopwatch.StartNew();
            server.CloseInput(); // This asks the server to stop.
            Assert.Equal(0, server.WaitForExit());
            Assert.InRange(watch.Elapsed.TotalSeconds, 0, 10);
            Assert.InRange(server.Errors.Length, 0, 10_000);
            Assert.InRange(new FileInfo(Path.Combine(_folder, "players.db")).Length, 0, 10 << 20);
        }
        finally
        {
            sockets.ForEach(socket => socket.Dispose());
        }
    }

    [Fact]
    public void Requests_from_other_web_sites_are_refused()
    {
        using var server = new ServerProcess(_folder);
        string own = server.Address;
        string named = own.Replace("127.0.0.1", "localhost");
        (string Headers, bool IsServed)[] cases =
        [
            ($"Host: {own}", true),
            ($"Host: {named}\r\nOrigin: http://{own}", true),
            ($"Host: {own}\r\nOrigin: http://site.example", false),
            ($"Host: {own}\r\nOrigin: http://{own}.site.example", false),
            ($"Host: {own}\r\nOrigin: http://127.0.0.1:1", false),
            ($"Host: {own}\r\nOrigin: null", false),
            ($"Host: {own.Replace("127.0.0.1", "site.example")}", false),
        ];
        Assert.All(
            cases,
            one =>
            {
                using RawSocket page = new(own),
                    socket = new(own);
                Assert.Equal(
                    one.IsServed ? 200 : 403,
                    page.GetResponseStatus($"GET /realm/local HTTP/1.1\r\n{one.Headers}\r\n\r\n")
                );
                Assert.Equal(
                    one.IsServed ? 101 : 403,
                    socket.GetResponseStatus($"GET /socket.io/ HTTP/1.1\r\n{one.Headers}\r\n{RawSocket.Upgrade}\r\n")
                );
            }
        );
    }

    [Fact]
    public void The_properties_that_a_client_can_store_are_limited()
    {
        using var server = new InProcessServer();
        var peer = new TestClient(server);
        peer.SignIn();

        Assert.Equal("ok", Store("a", size: 20_000));
        Assert.Equal("ok", Store("a", size: 30_000)); // This replaces the first value.
        Assert.Equal("error_too_much", Store("b", size: 30_000)); // Both together are too large.
        Assert.Equal("error_bad_request", Store(key: new('k', 101), size: 1)); // The key is too long.

        var manyProperties = Enumerable.Range(0, 600).Select(i => Store($"{i}", size: 0));
        Assert.Contains("error_too_much", manyProperties);

        string Store(string key, int size) =>
            peer.SendRequest(
                RemoteEventName.player_set_custom_prop,
                new PlayerSetCustomProperty { Key = key, Value = new('x', size) }
            ).Error;
    }

    [Fact]
    public void A_very_long_device_name_is_refused()
    {
        using var server = new InProcessServer();
        var peer = new TestClient(server) { Device = new('d', 1000) };
        Assert.Equal("error_token_verification_failed", peer.SignIn());
    }

    [Fact]
    public void Only_the_last_tokens_of_a_player_are_kept()
    {
        using var server = new InProcessServer();
        var peer = new TestClient(server);
        peer.SignIn();
        for (int i = 0; i < 50; i++)
            peer.FetchToken();
        Assert.InRange((long)server.Store.QueryScalar("SELECT count(*) FROM tokens"), 1, 20);
    }

    [Fact]
    public void A_document_of_more_than_four_megabytes_is_not_saved()
    {
        using var server = new InProcessServer();
        var peer = new TestClient(server);
        peer.SignIn();

        // The player's name is part of the document "Info".
        const int fiveMegabytes = 5 << 20;
        var refusal = Assert.Throws<Refusal>(() =>
            server.Game.RunTurn(peer.Player.ID, turn => turn.Account.Info.Name = new('x', fiveMegabytes))
        );
        Assert.Equal("error_too_much", refusal.Error);
    }

    [Fact]
    public void Idle_guest_accounts_are_replaced_but_real_players_can_fill_the_server()
    {
        using var server = new InProcessServer();
        string SignIn(string guest = null) => new TestClient(server, guest).SignIn();

        // A guest who never signs in takes no place.
        for (int i = 0; i < Accounts.MaxPlayers; i++)
            new TestClient(server).FetchToken();
        Assert.Null(server.Store.QueryScalar("SELECT 1 FROM accounts"));

        // These have signed in once. The document is what a sign-in saves, but so many sign-ins would take too long.
        for (int i = 0; i < Accounts.MaxPlayers; i++)
            server.Store.Execute(
                "INSERT INTO documents VALUES (?1, 'Info', '{\"Level\":1}')",
                server.Game.GetOrCreateGuest($"idler {i}")
            );
        server.Store.Commit();
        const string firstIdler = "idler 0";
        string lastIdler = $"idler {Accounts.MaxPlayers - 1}";

        // The new player replaces the first idler.
        Assert.Equal("ok", SignIn());
        Assert.Null(server.Game.Accounts.FindGuest(firstIdler));
        Assert.NotNull(server.Game.Accounts.FindGuest(lastIdler));
        Assert.Equal("ok", SignIn(lastIdler));
        Assert.Equal(
            (long)Accounts.MaxPlayers,
            server.Store.QueryScalar("SELECT count(DISTINCT account) FROM documents")
        );

        // An account with a higher level belongs to a real player.
        server.Store.Execute("UPDATE documents SET body = '{\"Level\":2}' WHERE name = 'Info'");
        server.Store.Commit();
        Assert.Equal("error_server_full", SignIn());
        Assert.Equal("ok", SignIn(lastIdler));
    }

    [Fact]
    public void A_full_server_refuses_new_players_until_an_idle_one_is_disconnected()
    {
        using var server = new InProcessServer(rules: new(GetType()));
        var players = Enumerable.Range(0, Sessions.MaxOnlinePlayers).Select(_ => new TestClient(server)).ToList();
        Assert.All(players, player => Assert.Equal("ok", player.SignIn()));
        var late = new TestClient(server);
        Assert.Equal("error_server_full", late.SignIn());
        players[0] = new(server, players[0].Guest);
        Assert.Equal("ok", players[0].SignIn());
        server.Step(TimeSpan.FromMinutes(4));
        late.WaitForClose();
        Assert.False(players[1].IsClosed);

        // The client that has only kept its connection busy loses its place.
        players[2].SendRequest(RemoteEventName.player_set_custom_prop, new PlayerSetCustomProperty { Key = "busy" });
        foreach (var busy in players.Where(player => player != players[2]))
            busy.SendRequest(RemoteEventName.quest_complete, new SimpleStringDto());
        server.Step(TimeSpan.FromMinutes(2));
        var newcomer = new TestClient(server);
        Assert.Equal("ok", newcomer.SignIn());
        Assert.Equal("error_server_full", new TestClient(server).SignIn());
        Assert.Equal([players[2]], players.Where(player => player.IsClosed));

        // A player can replace one who has never played, but not one who has.
        server.Game.RunTurn(players[2].Player.ID, Play);
        Assert.Equal("ok", players[2].SignIn());
        newcomer.WaitForClose();
        var other = new TestClient(server);
        server.Game.RunTurn(server.Game.GetOrCreateGuest(other.Guest), Play);
        Assert.Equal("error_server_full", other.SignIn());
        server.Step(TimeSpan.FromMinutes(4));
        Assert.Equal("ok", other.SignIn());
    }

    [Request(RemoteEventName.quest_complete)]
    static void Play(Turn turn, SimpleStringDto request) => Play(turn);

    static void Play(Turn turn)
    {
        turn.Account.Info.Exp++;
        turn.Publish(new ItemsGained([]));
    }
}
