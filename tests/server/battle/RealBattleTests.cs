/*
 * Tests what a second server process makes of a battle when the first one ended in the middle of
 * it. Both tests call EndServerDuringBattle, which starts a server, fights until the first attack,
 * ends the process and returns the food count from before the battle. They then start another
 * server on the same folder, sign in the same player, and judge the outcome by the pushed scene
 * and the food left.
 */
namespace Korvo.Tests.Server;

using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>A battle on a server in another process, with real sockets and in real time.</summary>
public sealed class RealBattleTests : IDisposable
{
    /// <summary>
    /// The only link between the two servers of a test. xUnit creates a new instance of the class
    /// for each test, so no test sees the data of another.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_battle_is_refunded_if_the_server_was_killed_meanwhile()
    {
        long foodBefore = EndServerDuringBattle(server => server.Kill());

        using var server = Start();
        using var player = SignIn(server);
        Assert.Equal(GameScene.TOWN, GetScene(player));
        Assert.Equal(foodBefore, GetFood(player));
    }

    [Fact]
    public void A_battle_goes_on_if_the_server_was_closed_normally_meanwhile()
    {
        // The server ends when the game closes its input.
        long foodBefore = EndServerDuringBattle(server => server.CloseInput());

        using var server = Start();
        using var player = SignIn(server);
        Assert.Equal(GameScene.BATTLE, GetScene(player));
        Assert.InRange(GetFood(player), 0, foodBefore - 1); // The battle has cost some food.
    }

    /// <summary>Returns how much food the player had before the battle.</summary>
    long EndServerDuringBattle(Action<ServerProcess> end)
    {
        using var server = Start();
        using TestClient player = SignIn(server),
            socket = new(server.Address);
        // Read before the battle is requested, because the start costs food and both tests compare
        // with the full amount.
        long foodBefore = GetFood(player);
        player.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" });
        var invite = Json.Read<ServerInviteCallbackModel>(player.WaitForPush(battle_invite));
        Assert.Equal($"ws://{server.Address}", invite.NodeUrl);
        Assert.Equal("ok", BattleTestClient.EnterBattle(socket, invite).Error);
        FightUntilFirstAttack(socket);

        end(server);
        // Waits for the socket to close and the process to exit, so that the next server does not
        // open the folder while this one is still using it.
        socket.WaitForClose();
        server.WaitForExit();
        return foodBefore;
    }

    /// <summary>Places a hero, and waits until the fight is certainly going on.</summary>
    static void FightUntilFirstAttack(TestClient socket)
    {
        socket.SendRequest(battle_ready, new BattleReady());
        // The id of the hero is known only from this push, so it has to arrive before a unit can
        // be placed.
        string hero = Json.Read<BattlePrivateModel>(socket.WaitForPush(battle_private)).Units[0].Id;
        socket.SendRequest(battle_unit_add, new MoveUnitModel { Uid = hero, Position = new(2, 3) });
        Assert.Equal("ok", socket.SendRequest(battle_ready_match, new SimpleStringDto()).Error);

        BattleUpdateModel step;
        // Skips steps until one has the status Update and at least one entry in fire. An empty or
        // missing list does not match the pattern, so the loop goes on.
        do step = Json.Read<BattleUpdateModel>(socket.WaitForPush(battle));
        while (step is not { status: BattleStatus.Update, fire.Count: > 0 });
    }

    ServerProcess Start() => new(_folder, "--content", Path.Combine(BuiltContent.Folder, "server"));

    static TestClient SignIn(ServerProcess server)
    {
        var player = new TestClient(server.Address, "ada");
        Assert.Equal("ok", player.SignIn());
        return player;
    }

    static GameScene GetScene(TestClient player) =>
        Json.Read<InitialGameSceneDTO>(player.WaitForPush(game_scene)).Scene;

    /// <summary>
    /// Counts the first food entry only, as the client knows it.
    /// </summary>
    static long GetFood(TestClient player) => player.Player.Inventory.Find(item => item.TemplateId == "food").Count;
}
