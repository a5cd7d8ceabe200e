namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>What the player's heroes and spells have achieved in each round of a battle.</summary>
public sealed class BattleLogsModel(PrepareBattleModel prepareBattle, Player player)
{
    public List<BattleClientLogsModel.LogModel> RoundBattleLogs { get; private set; } = [];

    /// <summary>The server tells of both sides and of all rounds so far.</summary>
    public void AddClientLogs(BattleClientLogsModel logs) => RoundBattleLogs = logs.BattleLogs?.FindAll(IsOwn) ?? [];

    bool IsOwn(BattleClientLogsModel.LogModel entry) =>
        entry.LogType == BattleLogType.Unit ? entry.GetTeamAttitude(prepareBattle.Invite.Team) == TeamAttitude.Friendly : entry.PlayerId == player.ID;
}
