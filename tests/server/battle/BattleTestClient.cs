/*
 * Plays a battle as one player by sending requests to an in-process server whose clock moves only
 * when a test steps it. The constructor opens a separate connection, enters the battle and reports
 * ready. After that, StartRound and WaitForStatus both advance through WaitSteps, and PlayToTheEnd
 * alternates between them. The state properties parse the latest received message again at each
 * read, so keep the result if you need to compare it with a later state.
 */
namespace Korvo.Tests.Server;

using Korvo.Const.Battle;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>The battle connection of a player without a client. It joins the battle of his latest invitation.</summary>
public sealed class BattleTestClient
{
    public static readonly TimeSpan StepTime = TimeSpan.FromSeconds(0.1);

    readonly InProcessServer _server;

    /// <summary>
    /// The player must already have received a battle_invite push, so request the battle first.
    /// </summary>
    public BattleTestClient(InProcessServer server, TestClient player)
    {
        _server = server;
        Socket = new(server);
        Invite = (BattleInviteCallbackModel)EnterBattle(
            Socket,
            Json.Read<ServerInviteCallbackModel>(player.GetLastPush(battle_invite))
        );
        Assert.Equal("ok", Socket.SendRequest(battle_ready, new BattleReady()).Error);
        WaitSteps(1);
    }

    public TestClient Socket { get; }
    public BattleInviteCallbackModel Invite { get; }
    public BattleUpdateModel LastUpdate => Json.Read<BattleUpdateModel>(Socket.GetLastReceived(battle));
    public BattlePrivateModel PlayerState => Json.Read<BattlePrivateModel>(Socket.GetLastReceived(battle_private));
    public List<BattleUpdateModel> Snapshots =>
        [.. Socket.ReceivedEvents.Where(e => e.name == "battle").Select(e => Json.Read<BattleUpdateModel>(e.data))];

    public static RemoteModel EnterBattle(TestClient socket, ServerInviteCallbackModel invite)
    {
        socket.Connect();
        return socket.SendRequest(
            battle_enter,
            new ServerLoginRequestModel
            {
                BattleId = invite.BattleId,
                PlayerId = invite.PlayerId,
                InviteKey = invite.InviteKey,
            }
        );
    }

    public string PlaceUnit(string uid, int x, int y) =>
        Socket.SendRequest(battle_unit_add, new MoveUnitModel { Uid = uid, Position = new(x, y) }).Error;

    public string SendEvent(RemoteEventName name) => Socket.SendRequest(name, new SimpleStringDto()).Error;

    public BattleUnitCallbackModel MoveUnit(string uid, int x, int y) =>
        Socket.SendRequest<BattleUnitCallbackModel>(
            battle_unit_move,
            new AddUnitModel { Uid = uid, Position = new(x, y) }
        );

    /// <summary>Fills the field with living heroes, and starts the round.</summary>
    public BattleTestClient StartRound()
    {
        // Units already on the field count towards the limit and keep their cells: with MaxUnits 5
        // and two units placed, at most three heroes are added. Zip stops at the shorter list, so
        // too few free cells also means fewer heroes.
        var placed = LastUpdate.entities.FindAll(entity => entity.TeamId == Invite.TeamId);
        var cells = Invite.SpawnPositions.Except(placed.Select(entity => entity.Position));
        var placements = PlayerState
            .Units.Where(hero => hero.HP > 0)
            .Take(PlayerState.MaxUnits - placed.Count)
            .Zip(cells);
        foreach (var (hero, cell) in placements)
            Assert.Equal("ok", PlaceUnit(hero.Id, (int)cell.X, (int)cell.Y));
        Assert.Equal("ok", SendEvent(battle_ready_match));
        return WaitSteps(1);
    }

    public BattleTestClient WaitSteps(int steps)
    {
        // All steps run before anything is delivered, so LastUpdate then shows the newest state.
        // Even zero steps deliver waiting messages.
        for (int i = 0; i < steps; i++)
            _server.Step(StepTime);
        _server.Socket.DeliverMessages();
        Socket.ReceiveArrived();
        return this;
    }

    public BattleTestClient WaitForStatus(params BattleStatus[] statuses)
    {
        // The status is checked before the first step, so a status already reached costs no time.
        // The limit of 2000 steps is 200 seconds of server time, and it applies to each wait, not
        // to the whole battle.
        for (int steps = 0; !statuses.Contains(LastUpdate.status); steps++, WaitSteps(1))
            Assert.True(steps < 2000, $"The battle is still in the state {LastUpdate.status}.");
        return this;
    }

    public void PlayToTheEnd()
    {
        while (WaitForStatus(BattleStatus.WaitingForOpponent, BattleStatus.End).LastUpdate.status != BattleStatus.End)
            StartRound();
    }
}
