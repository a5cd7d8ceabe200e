namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Compares the damage to the clan's boss, the chest to collect, and whether the player can fight.</summary>
sealed class ClanBossConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> GetClientState(Player player) => [];

    public IEnumerable<string> GetServerState(Account account) => [];

    public IEnumerable<string> GetClientState(ClientServerPair pair)
    {
        var boss = pair.Get<ClansStorage>().BossData;
        return Describe(boss.ClanWounds, boss.PlayerWounds, boss.RewardChestLevel, boss.IsBossBattleAvailable);
    }

    public IEnumerable<string> GetServerState(Turn turn)
    {
        var hunt = turn.Clan() is { } clan ? turn.GetRecords<ClanHunt>().Find(clan.Id) : null;
        return Describe(
            hunt?.Total ?? 0,
            hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0,
            turn.Account.Hunter.Chest,
            hunt != null && !turn.HasFoughtBoss()
        );
    }

    static IEnumerable<string> Describe(int all, int own, int chest, bool canFight) =>
        [$"boss wounds {all} own {own} chest {chest} open {canFight}"];
}
