/*
 * Drives a server inside the test process through sign-in, from the HTTP status and realm requests
 * over the login to the pushes around it, and checks what the client is told at each stage. A
 * TestClient sends the requests, steps the server while it waits, and records each event that it
 * receives, so most asserts read pushes back from that record. Tests of the protocol share
 * _server, which has almost no content, while tests of a player's starting state make a server
 * with BuiltContent.Game. Time passes by moving the server's clock, not by waiting.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

public sealed class ServerSignInTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so a moved clock, a scheduled
    /// maintenance or a changed version status does not reach the next test. The first text comes
    /// back to the client as config.cache.
    /// </summary>
    readonly InProcessServer _server = new(content: new("""{"HouseUpgrades":[]}""", "{}"));

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_guest_can_discover_the_server_and_sign_in()
    {
        var peer = new TestClient(_server);
        var found = peer.Fetch<ServerMetadata>("POST", "status?isLocal=False", new { Version = "1.0", Revision = 1 });
        var realm = peer.Fetch<RealmInfo>("GET", "realm/local");
        Assert.Equal(ClientVersionStatus.Ok, found.VersionStatus);
        Assert.Equal("http://127.0.0.1:9095", found.AuthHost);
        Assert.Equal(RealmInfo.RealmStatus.Run, realm.Status);
        Assert.Equal("ws://127.0.0.1:9095", realm.Host);
        // -1 means that no maintenance is planned; otherwise this holds the start in Unix seconds.
        Assert.Equal(-1, realm.NextStartDownTime);

        Assert.Equal("ok", peer.SignIn());
        // SignIn returns as soon as the login is answered, and the scene comes after that answer.
        // Without this wait, it could be missing from the order checked below.
        peer.WaitForPush(RemoteEventName.game_scene);

        // The tables come before the player, who is built from them; the scene comes last.
        string[] order = [.. peer.ReceivedEvents.Select(e => e.name)];
        Assert.Equal(["config", "login", "player_limit"], order[..3]);
        Assert.Equal(["callback", "game_scene"], order[^2..]);
        // No event may come twice, which also means that the login gets a single "callback".
        Assert.Equal(order.Length, order.Distinct().Count());
        var config = Json.Read<ConfigJson>(peer.GetLastReceived(RemoteEventName.config));
        Assert.Equal(realm.ConfigVersion, config.hash.ToString());
        // The client's ConfigCode is still -1, which matches no configuration it holds, so the
        // tables are sent in full.
        Assert.Equal("""{"HouseUpgrades":[]}""", config.cache);
        Assert.True(peer.Player.IsNewAccount);

        // After the jump, a time remembered from the sign-in would be two hours behind. The
        // expected text is computed before the request is sent, so the clock must not move while
        // the client steps the server.
        _server.Time.Advance(TimeSpan.FromHours(2));
        Assert.Equal(
            _server.Time.Now.ToUnixTimeSeconds().ToString(),
            peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Body
        );
        Assert.Equal(
            "0",
            peer.SendRequest(RemoteEventName.player_stage, new PlayerStageDTO { Token = peer.Token }).Body
        );
    }

    [Fact]
    public void A_new_player_gets_the_items_recipes_and_limits_of_the_tables()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        var peer = new TestClient(server);
        peer.SignIn();

        // The expected values come from the same tables that the server uses, so the test still
        // holds when the content changes.
        var defined = BuiltContent.Game.CreateNewPlayer();
        // Without this check, two empty inventories would count as equal below.
        Assert.Contains(peer.Player.Inventory, item => item is { TemplateId: "soft", Count: > 0 });
        Assert.Equal(
            defined.Player.Inventory.Select(item => (item.TemplateId, item.Count)),
            peer.Player.Inventory.Select(item => (item.TemplateId, item.Count))
        );

        var recipes = defined.Player.CraftRecipes.Select(recipe => recipe.Id);
        // The recipes reach the client twice, in the player's state and as a push of their own,
        // and both must list the same IDs in the same order.
        Assert.Equal(recipes, peer.Player.CraftRecipes.Select(recipe => recipe.Id));
        Assert.Equal(
            recipes,
            ReadPush<PlayerCraftRecipeViewContainer>(peer, RemoteEventName.craft_recipe_list).CraftRecipeIds
        );

        var limits = ReadPush<PlayerLimitClientView>(peer, RemoteEventName.player_limit);
        // Rules out that both sides are equal only because the limit was left at zero.
        Assert.True(limits.BattleHeroLimit > 0);
        Assert.Equal(defined.Limits.BattleHeroLimit, limits.BattleHeroLimit);
    }

    [Fact]
    public void A_new_player_can_fight_only_the_first_battle_of_the_story()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        var peer = new TestClient(server);
        peer.SignIn();

        var mission = Assert.Single(ReadPush<PlayerMissionDto>(peer, RemoteEventName.missions).PlayerMissions);
        Assert.Equal("camp_1_1", mission.Tid);
        Assert.Equal(MissionState.Active, mission.Status);

        // All four levels of each expedition are still locked.
        var expeditions = ReadPush<PlayerBattleProgression>(
            peer,
            RemoteEventName.grind_battle_progression_list
        ).GrindMissionProgressions;
        // Assert.All passes on an empty list, so the list must be checked first.
        Assert.NotEmpty(expeditions);
        // Comparing whole lists also fixes the number of levels: an expedition with three or five
        // locked ones would fail.
        Assert.All(
            expeditions,
            expedition =>
                Assert.Equal([false, false, false, false], expedition.LevelsMissionId.Select(level => level.IsUnlocked))
        );
    }

    [Fact]
    public void A_sign_in_tells_how_fast_the_houses_work_and_when_the_daily_quests_change()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        var peer = new TestClient(server);
        peer.SignIn();

        var speeds = ReadPush<Dictionary<string, int>>(peer, RemoteEventName.player_state_buildings_effectiveness);
        Assert.Contains("house_forge", speeds.Keys);
        var quests = ReadPush<QuestListDto>(peer, RemoteEventName.quest_list);
        Assert.True(quests.DailyUpdateTime > server.Time.Now.ToUnixTimeSeconds());
    }

    /// <summary>Reads a push that came before the reply to the sign-in.</summary>
    static T ReadPush<T>(TestClient peer, RemoteEventName name) => Json.Read<T>(peer.GetLastReceived(name));

    /// <summary>The client sends this request when it has received a new configuration.</summary>
    [Fact]
    public void A_request_for_the_missions_is_answered_by_pushes_instead_of_a_reply()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        var peer = new TestClient(server);
        peer.SignIn();

        // In Socket.IO framing, 42 marks a message that carries an event. The frame is written by
        // hand because Send with a name would number the request, and those numbers start at 1, so
        // ID 0 belongs to none of them.
        peer.Send("""42["missions_get",{"Data":null,"ID":0,"DataType":null}]""");
        peer.WaitForPush(RemoteEventName.missions);

        // The first two still belong to the sign-in. Another reply would be listed here as a second "callback".
        Assert.Equal(
            ["callback", "game_scene", "missions", "grind_battle_progression_list"],
            peer.TakeEventNames()[^4..]
        );
    }

    [Fact]
    public void A_returning_guest_keeps_the_account_and_the_configuration_is_not_sent_again()
    {
        var first = new TestClient(_server);
        first.SignIn();
        // Waits for the reply, so the property is set before the second client signs in.
        first.SendRequest(
            RemoteEventName.player_set_custom_prop,
            new PlayerSetCustomProperty { Key = "tab", Value = "heroes" }
        );

        // Only the guest secret is shared: this client has a new device and fetches its own token.
        // It reports the hash of the tables it already has, as a client with a cache does.
        var again = new TestClient(_server, first.Guest)
        {
            ConfigCode = Json.Read<ConfigJson>(first.GetLastReceived(RemoteEventName.config)).hash,
        };
        again.SignIn();
        Assert.Equal(first.Player.ID, again.Player.ID);
        Assert.False(again.Player.IsNewAccount);
        Assert.Equal("heroes", again.Player.AccountInfo.customProperties["tab"]);

        var config = Json.Read<ConfigJson>(again.GetLastReceived(RemoteEventName.config));
        Assert.Equal(again.ConfigCode, config.hash);
        // The hash is still sent, but an empty cache tells the client to keep its own tables.
        Assert.Equal("", config.cache);

        var stranger = new TestClient(_server);
        stranger.SignIn();
        Assert.NotEqual(first.Player.ID, stranger.Player.ID);
    }

    [Theory]
    [InlineData("expired", "error_token_expired")]
    [InlineData("forged", "error_token_verification_failed")]
    [InlineData("of another device", "error_token_invalidated")]
    public void Each_kind_of_invalid_token_gets_its_own_error(string token, string error)
    {
        var owner = new TestClient(_server);
        owner.SignIn();
        string forged = owner.Token[..^1] + "x"; // Real tokens contain only digits and A to F.
        // The owner's token was issued before this jump, so the case relies on tokens living less
        // than 31 days.
        if (token == "expired")
            _server.Time.Advance(TimeSpan.FromDays(31));

        // SignIn fetches a token only if none is set, so the one given here is really used.
        var peer = new TestClient(_server)
        {
            Token = token == "forged" ? forged : owner.Token,
            Device = token == "of another device" ? "another" : owner.Device,
        };
        Assert.Equal(error, peer.SignIn());
        Assert.Null(peer.Player);
        // A refused login leaves the connection open but not signed in, so later requests fail,
        // too.
        Assert.Equal("error_token_error", peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);

        // The owner notices nothing, and the log does not reveal the token.
        Assert.False(owner.IsClosed);
        Assert.DoesNotContain(_server.Log, line => line.Contains(owner.Token));
    }

    [Fact]
    public void A_second_sign_in_disconnects_the_first_client()
    {
        var first = new TestClient(_server);
        first.SignIn();
        var second = new TestClient(_server, first.Guest);
        Assert.Equal("ok", second.SignIn());

        // The push must be awaited before the close: WaitForClose takes everything out of the
        // queue, and a later WaitForPush would find nothing and throw.
        first.WaitForPush(RemoteEventName.kick_by_device);
        first.WaitForClose();
        Assert.Equal("ok", second.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
    }

    [Fact]
    public void A_tester_can_make_the_next_request_fail()
    {
        var peer = new TestClient(_server);
        peer.SignIn();

        _server.Game.FailNextRequest(RemoteEventName.time, "error_no_money");
        Assert.Equal("error_no_money", peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
        // The prepared error is used up by one request.
        Assert.Equal("ok", peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
    }

    [Fact]
    public void An_outdated_client_is_told_so_but_not_refused()
    {
        var peer = new TestClient(_server);
        _server.Game.Realm.VersionStatus = ClientVersionStatus.UpdateRequired;
        Assert.Equal(ClientVersionStatus.UpdateRequired, peer.Fetch<ServerMetadata>("POST", "status").VersionStatus);
        Assert.Equal("ok", peer.SignIn());
    }

    [Fact]
    public void Maintenance_is_announced_and_disconnects_all_clients_until_it_ends()
    {
        var peer = new TestClient(_server);
        peer.SignIn();

        var start = _server.Time.Now.AddMinutes(4);
        _server.Game.ScheduleMaintenance(start, start.AddHours(1));
        var realm = peer.Fetch<RealmInfo>("GET", "realm/local");
        Assert.Equal(RealmInfo.RealmStatus.Run, realm.Status);
        // A planned maintenance is announced by its start while the realm still runs.
        Assert.Equal(start.ToUnixTimeSeconds(), realm.NextStartDownTime);

        // Moves the clock exactly to the start, so the start itself already counts as maintenance.
        _server.Step(TimeSpan.FromMinutes(4));
        peer.WaitForClose();
        Assert.Equal(RealmInfo.RealmStatus.Down, peer.Fetch<RealmInfo>("GET", "realm/local").Status);

        // A new connection is closed at once.
        peer.Connect();
        // Connect has reset IsClosed, so this waits for the end of the new connection, not of the
        // old one.
        peer.WaitForClose();

        _server.Step(TimeSpan.FromHours(1));
        var running = peer.Fetch<RealmInfo>("GET", "realm/local");
        Assert.Equal(RealmInfo.RealmStatus.Run, running.Status);
        Assert.Equal(-1, running.NextStartDownTime);
        // The client still has its token from before the maintenance, and SignIn uses it again on
        // a new connection.
        Assert.Equal("ok", peer.SignIn());
    }
}
