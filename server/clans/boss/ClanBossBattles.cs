namespace Korvo.LocalServer;

/// <summary>The battle against a clan's boss: nobody can fell him, so it is about how often he is wounded before all heroes lie or the time is up.</summary>
static class ClanBossBattles
{
    public static BattlePlan PlanOf(this GameContent content, ClanBossTemplate boss, Party party, string id, int seed)
    {
        var lair = content.Rules.Battle.Arenas[BattleTables.Lair];
        var beast = content.FighterOf(new MissionEnemyDto { VisualId = boss.Id, Level = boss.Level, IsBoss = true }, boss.Id) with
        {
            Power = boss.Power, Size = boss.Size, Girth = boss.Girth, Temper = boss.Temper, HasManySkins = true,
        };
        return new(id, BattleType.CLAN_BOSS, null, lair.Scene, [new(lair.Maps[0], [beast])], [party], seed);
    }
}
