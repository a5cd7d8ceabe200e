/*
 * Plays a battle without a client, over a second connection that belongs only to the battle. The
 * constructor takes the last invitation pushed to the player, enters, reports ready and waits one
 * step. After that, Begin fills the field and starts a round, while Until and PlayToTheEnd move
 * the server on until a status is reached. Within the class, time passes only in Wait, and the
 * properties parse the latest messages again at each access.
 */
namespace Korvo.Tests.Server;

using Korvo.Const.Battle;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>The battle connection of a player without a client. It joins the battle of his latest invitation.</summary>
public sealed class BattlePeer
{
    /// <summary>
    /// Ten steps make one second of server time, so Wait(10) lets a second pass.
    /// </summary>
    public static readonly TimeSpan Step = TimeSpan.FromSeconds(0.1);

    readonly InProcessServer _server;

    public BattlePeer(InProcessServer server, Peer player)
    {
        _server = server;
        Socket = new(server);
        player.News();
        Invite = (BattleInviteCallbackModel)Enter(
            Socket,
            Json.Read<ServerInviteCallbackModel>(player.Last(battle_invite))
        );
        Assert.Equal("ok", Socket.Ask(battle_ready, new BattleReady()).Error);
        Wait(1);
    }

    public Peer Socket { get; }
    public BattleInviteCallbackModel Invite { get; }
    public BattleUpdateModel Last => Json.Read<BattleUpdateModel>(Socket.Last(battle));
    public BattlePrivateModel Hand => Json.Read<BattlePrivateModel>(Socket.Last(battle_private));
    public List<BattleUpdateModel> Snapshots =>
        [.. Socket.Heard.Where(e => e.name == "battle").Select(e => Json.Read<BattleUpdateModel>(e.data))];

    /// <summary>
    /// Returns the reply unchecked, so that a refusal can be examined too. The constructor casts it
    /// to BattleInviteCallbackModel and therefore fails on a refusal.
    /// </summary>
    public static RemoteModel Enter(Peer socket, ServerInviteCallbackModel invite)
    {
        socket.Connect();
        return socket.Ask(
            battle_enter,
            new ServerLoginRequestModel
            {
                BattleId = invite.BattleId,
                PlayerId = invite.PlayerId,
                InviteKey = invite.InviteKey,
            }
        );
    }

    public string Add(string uid, int x, int y) =>
        Socket.Ask(battle_unit_add, new MoveUnitModel { Uid = uid, Position = new(x, y) }).Error;

    public string Say(RemoteEventName name) => Socket.Ask(name, new SimpleStringDto()).Error;

    public BattleUnitCallbackModel Move(string uid, int x, int y) =>
        Socket.Ask<BattleUnitCallbackModel>(battle_unit_move, new AddUnitModel { Uid = uid, Position = new(x, y) });

    /// <summary>Fills the field with living heroes, and starts the round.</summary>
    public BattlePeer Begin()
    {
        // Heroes already on the field use up places: with MaxUnits 3 and one placed, at most two
        // are added. Zip stops at the shorter list, so missing heroes or cells only mean fewer
        // placements.
        var placed = Last.entities.FindAll(entity => entity.TeamId == Invite.TeamId);
        var cells = Invite.SpawnPositions.Except(placed.Select(entity => entity.Position));
        var placements = Hand.Units.Where(hero => hero.HP > 0).Take(Hand.MaxUnits - placed.Count).Zip(cells);
        foreach (var (hero, cell) in placements)
            Assert.Equal("ok", Add(hero.Id, (int)cell.X, (int)cell.Y));
        Assert.Equal("ok", Say(battle_ready_match));
        return Wait(1);
    }

    public BattlePeer Wait(int steps)
    {
        // The messages of all steps are delivered together after the loop, and Listen has to come
        // last to hear them.
        for (int i = 0; i < steps; i++)
            _server.Step(Step);
        _server.Socket.DeliverMessages();
        Socket.Listen();
        return this;
    }

    public BattlePeer Until(params BattleStatus[] statuses)
    {
        // The status is checked before the first step, so one that is already reached costs no
        // time. The limit of 2000 steps is 200 seconds of server time.
        for (int steps = 0; !statuses.Contains(Last.status); steps++, Wait(1))
            Assert.True(steps < 2000, $"It is still {Last.status}.");
        return this;
    }

    public void PlayToTheEnd()
    {
        while (Until(BattleStatus.WaitingForOpponent, BattleStatus.End).Last.status != BattleStatus.End)
            Begin();
    }
}
