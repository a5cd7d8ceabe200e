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
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <param name="isKilled">If true, the server is killed. Otherwise, it ends together with the game.</param>
    [Theory, InlineData(true, GameScene.TOWN), InlineData(false, GameScene.BATTLE)]
    public void A_killed_server_refunds_the_battle_and_a_normally_closed_one_resumes_it(bool isKilled, GameScene scene)
    {
        long food;
        using (var server = Start())
        {
            using TestClient player = SignIn(server),
                socket = new(server.Address);
            food = GetFood(player);
            player.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" });
            var invite = Json.Read<ServerInviteCallbackModel>(player.WaitForPush(battle_invite));
            Assert.Equal($"ws://{server.Address}", invite.NodeUrl);
            Assert.Equal("ok", BattleTestClient.EnterBattle(socket, invite).Error);
            FightUntilFirstAttack(socket);

            if (isKilled)
                server.Kill();
            else
                server.CloseInput();
            socket.WaitForClose();
            server.WaitForExit();
        }

        using var again = Start();
        using var back = SignIn(again);
        Assert.Equal(scene, Json.Read<InitialGameSceneDTO>(back.WaitForPush(game_scene)).Scene);
        bool hasRefund = GetFood(back) == food;
        Assert.Equal(isKilled, hasRefund);
    }

    /// <summary>Places a hero, and waits until the fight is certainly going on.</summary>
    static void FightUntilFirstAttack(TestClient socket)
    {
        socket.SendRequest(battle_ready, new BattleReady());
        string hero = Json.Read<BattlePrivateModel>(socket.WaitForPush(battle_private)).Units[0].Id;
        socket.SendRequest(battle_unit_add, new MoveUnitModel { Uid = hero, Position = new(2, 3) });
        Assert.Equal("ok", socket.SendRequest(battle_ready_match, new SimpleStringDto()).Error);

        BattleUpdateModel step;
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

    static long GetFood(TestClient player) => player.Player.Inventory.Find(item => item.TemplateId == "food").Count;
}
