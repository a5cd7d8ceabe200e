/*
 * Starts one battle per case and checks that debug mode is granted only if the realm is a test
 * realm and the player asks for it. The grant has to show in the invitation, in the extra data of
 * the updates, and in the answers to four debug requests. Finally the battle is played to its end,
 * so refused requests must leave it playable and the server log empty.
 */
namespace Korvo.Tests.Server;

using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>Who can start a debug battle, and which requests it accepts.</summary>
public sealed class DebugBattleRequestTests
{
    [Theory]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void A_debug_battle_starts_only_on_request_in_a_test_realm(bool isTestRealm, bool asks, bool isGranted)
    {
        using var server = new InProcessServer(content: BuiltContent.Game, isTestRealm: isTestRealm);
        var player = new TestClient(server);
        player.SignIn();
        // The request succeeds in all three cases; without the grant, an ordinary battle starts.
        Assert.Equal(
            "ok",
            player
                .SendRequest(
                    try_battle_start,
                    new TryBattleStartData
                    {
                        MissionId = "camp_1_1",
                        Debug = asks,
                        Step = true,
                    }
                )
                .Error
        );
        var fight = new BattleTestClient(server, player);
        Assert.Equal(isGranted, fight.Invite.Debug);
        Assert.Equal(isGranted, fight.Invite.Step);

        var enemies = fight.LastUpdate.entities.FindAll(entity => entity.TeamId == 2);
        Assert.Equal(isGranted, fight.LastUpdate.cells.Count > 0);
        Assert.All(
            enemies,
            enemy =>
            {
                Assert.Equal(isGranted, enemy.FullPathDebug != null);
                Assert.Equal(isGranted, enemy.RowData != null);
            }
        );
        // The map is indexed by column first, so this finds the first empty row in column 6, the x
        // of the move below.
        int row = Array.IndexOf(fight.Invite.Map[6], (int)CellType.Empty);
        // The same enemy is moved and then killed, so the order matters.
        string[] answers =
        [
            fight.MoveUnit(enemies[0].Id, 6, row).Error,
            Kill(enemies[0]),
            fight.SendEvent(battle_next_step),
            fight.SendEvent(battle_cheat_switch_step_update),
        ];
        // A refusal may have any text but "ok".
        Assert.All(answers, answer => Assert.True(isGranted == (answer == "ok"), answer));
        // The list of enemies dates from before the kill, so one fewer must remain if it was
        // granted.
        Assert.Equal(
            isGranted ? enemies.Count - 1 : enemies.Count,
            fight.WaitSteps(1).LastUpdate.entities.Count(entity => entity.TeamId == 2)
        );
        fight.PlayToTheEnd();
        Assert.Empty(server.Log);

        string Kill(BattleEntity enemy) =>
            fight.Socket.SendRequest(battle_cheat_kill_unit, new RemoveUnitModel { Uid = enemy.Id }).Error;
    }
}
