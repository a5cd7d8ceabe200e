/*
 * Puts the whole state of the boss fight into one sentence per side, so a single differing number
 * makes both sentences show up as differences. The client reads it from its clan storage, the
 * server from the clan's hunt and the account.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>How the fight against the clan's boss stands, and which chest waits.</summary>
sealed class ClanBossAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Real(Account account) => [];

    public IEnumerable<string> Known(Pair pair)
    {
        var boss = pair.Get<ClansStorage>().BossData;
        return Tell(boss.ClanWounds, boss.PlayerWounds, boss.RewardChestLevel, boss.IsBossBattleAvailable);
    }

    public IEnumerable<string> Real(Turn turn)
    {
        // Without a clan or a hunt both wounds are 0 and the fight is closed, but the chest still
        // comes from the account. A member without an entry in the hunt also counts as 0.
        var hunt = turn.Clan() is { } clan ? turn.All<ClanHunt>().Find(clan.Id) : null;
        return Tell(
            hunt?.Total ?? 0,
            hunt?.Wounds.GetValueOrDefault(turn.Account.Id) ?? 0,
            turn.Account.Hunter.Chest,
            hunt != null && !turn.HasFoughtBoss()
        );
    }

    static IEnumerable<string> Tell(int all, int own, int chest, bool canFight) =>
        [$"boss wounds {all} own {own} chest {chest} open {canFight}"];
}
