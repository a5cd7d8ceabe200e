namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>
/// Checks that client and server agree on the damage to the clan's boss, the chest to collect, and whether the player
/// can fight.
/// </summary>
sealed class ClanBossConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeServerState(Account account) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair)
    {
        var boss = pair.GetService<ClansStorage>().BossData;
        return DescribeBoss(boss.ClanWounds, boss.PlayerWounds, boss.RewardChestLevel, boss.IsBossBattleAvailable);
    }

    public IEnumerable<string> DescribeServerState(Turn turn)
    {
        var hunt = turn.FindClan() is { } clan ? turn.GetRecords<ClanHunt>().Find(clan.Id) : null;
        return DescribeBoss(
            hunt?.Total ?? 0,
            hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0,
            turn.Account.ClanBoss.Chest,
            hunt != null && !turn.HasFoughtBoss()
        );
    }

    static IEnumerable<string> DescribeBoss(int clanWounds, int playerWounds, int chest, bool canFight) =>
        [$"boss wounds {clanWounds} own {playerWounds} chest {chest} open {canFight}"];
}
