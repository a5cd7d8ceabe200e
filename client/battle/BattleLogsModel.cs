namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>What the player's heroes and spells have achieved in each round of a battle.</summary>
public sealed class BattleLogsModel(BattleInviteCallbackModel invite, Player player, BattleUnitSource unitSource)
{
    public List<BattleClientLogsModel.LogModel> RoundBattleLogs { get; private set; } = [];
    public List<RoundLog> RoundLogs { get; private set; } = [];
    public List<BattleLog> BattleLog => [.. RoundLogs];
    public bool IsShowClientsLogs => RoundBattleLogs.Count > 0;
    /// <summary>Counted from 1.</summary>
    public int SelectedRound { get; set; } = 1;

    public List<UnitRoundBattleLog> SelectedRoundBattleLogs =>
    [
        .. from entry in RoundBattleLogs
           where entry.LogType == BattleLogType.Unit && entry.Round + 1 == SelectedRound
           let hero = unitSource.GetBattleDeckSlotModel(invite.Type, entry.Id)
           where hero != null
           orderby entry.Id
           select new UnitRoundBattleLog(hero, entry),
    ];

    /// <summary>The server tells of both sides and of all rounds so far.</summary>
    public void AddClientLogs(BattleClientLogsModel logs)
    {
        RoundBattleLogs = logs.BattleLogs?.FindAll(IsOwn) ?? [];
        RoundLogs = [.. RoundBattleLogs.Select(entry => entry.Round + 1).Distinct().Order().Select(round => new RoundLog(round))];
    }

    public void UpdateRoundLogs()
    {
        foreach (var round in RoundLogs) round.IsSelected = round.Round == SelectedRound;
    }

    bool IsOwn(BattleClientLogsModel.LogModel entry) =>
        entry.LogType == BattleLogType.Unit ? entry.GetTeamAttitude(invite.Team) == TeamAttitude.Friendly : entry.PlayerId == player.ID;
}
