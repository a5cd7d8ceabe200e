namespace Korvo.LocalServer;

/// <summary>
/// The battle against a clan boss. He cannot be killed: the result is how often he is wounded before all heroes are
/// dead or the time is up.
/// </summary>
static class ClanBossBattles
{
    public static BattlePlan CreateBattlePlan(
        this GameContent content,
        ClanBossTemplate boss,
        Party party,
        string id,
        int seed
    )
    {
        var arena = content.Tables.Battle.Arenas[boss.Arena];
        var enemy = new MissionEnemyDto
        {
            VisualId = boss.Id,
            Level = boss.Level,
            IsBoss = true,
        };
        var bossFighter = content.CreateFighter(enemy, boss.Id) with
        {
            Power = boss.Power,
            HasManySkins = true, // so that he cannot die
        };
        var onlyRound = new Round(arena.Maps[0], [bossFighter]);
        return new(id, BattleType.CLAN_BOSS, MissionId: null, arena.Scene, [onlyRound], [party], seed);
    }

    /// <summary>Whether the player has fought the boss in this period, or is fighting him now.</summary>
    public static bool HasFoughtBoss(this Turn turn) => turn.Account.ClanBoss.Fought == turn.GetBossPeriod().Number;

    /// <summary>Whether the period of this battle's boss is still running.</summary>
    public static bool IsBossBattleOpen(this Turn turn, string battleId) =>
        turn.HasFoughtBoss() && turn.Account.ClanBoss.Battle == battleId;

    public static ClanHunt GetOrCreateHunt(this Turn turn, Clan clan) =>
        turn.GetRecords<ClanHunt>().Find(clan.Id) ?? turn.GetRecords<ClanHunt>().Add(new() { Id = clan.Id });

    public static void RecordBossWounds(this Turn turn, int wounds)
    {
        // The player may have left his clan during the battle.
        var clan = turn.FindClan();
        if (clan != null)
        {
            var hunt = turn.GetOrCreateHunt(clan);
            hunt.Wounds[turn.Account.Id] = hunt.Wounds.GetValueOrDefault(turn.Account.Id) + wounds;
            turn.Account.ClanBoss.Wounds += wounds;
        }

        // Without a clan, this only refreshes the player himself.
        turn.RefreshClan(RemoteEventName.clan_chest, RemoteEventName.clan_get_member_info);
    }
}
