namespace Korvo.LocalServer;

/// <summary>
/// The schedule of the clan bosses, who take turns by the clock. At the end of a boss's period, the members of each
/// clan get the last chest that their wounds have filled, and the next boss starts without wounds.
/// </summary>
static class ClanBossSchedule
{
    static readonly DateTimeOffset FirstPeriodStart = new(2026, 1, 5, 6, 0, 0, TimeSpan.Zero);

    public static ClanBossPeriod GetBossPeriod(this Turn turn) => turn.GetBossPeriodAt(turn.Now);

    public static ClanBossPeriod GetBossPeriodAt(this Turn turn, DateTimeOffset time)
    {
        var bosses = turn.Content.Tables.ClanBoss.Bosses;
        if (bosses.Count == 0)
            return new(0, new(), FirstPeriodStart, FirstPeriodStart.AddYears(1000));
        long since = Math.Max((long)(time - FirstPeriodStart).TotalSeconds, 0);
        long round = since / bosses.Sum(boss => boss.Seconds);
        long start = round * bosses.Sum(boss => boss.Seconds);
        int index = 0;
        for (; since >= start + bosses[index].Seconds; index++)
            start += bosses[index].Seconds;
        return new(
            (int)round * bosses.Count + index,
            bosses[index],
            FirstPeriodStart.AddSeconds(start),
            FirstPeriodStart.AddSeconds(start + bosses[index].Seconds)
        );
    }

    public static int CountFilledChests(this List<ClanChestTemplate> chests, int wounds) =>
        chests.Count(chest => chest.Wounds <= wounds);

    [EventHandler]
    static void OnRealmOpened(Turn realmTurn, RealmOpened opened) =>
        realmTurn.Schedule(realmTurn.GetBossPeriod().End, EndPeriod);

    [TimerHandler("clan_boss_leaves")]
    static void EndPeriod(Turn realmTurn)
    {
        realmTurn.Schedule(realmTurn.GetBossPeriod().End, EndPeriod);
        foreach (var hunt in realmTurn.GetRecords<ClanHunt>().GetAll())
            EndHunt(realmTurn, hunt);
    }

    /// <summary>Gives the chest that a clan has filled to its players who have been active in this period.</summary>
    static void EndHunt(Turn realmTurn, ClanHunt hunt)
    {
        int level = realmTurn.Content.Tables.ClanBoss.Chests.CountFilledChests(hunt.Total);
        hunt.Wounds = [];
        if (realmTurn.GetRecords<Clan>().Find(hunt.Id) is not { } clan)
        {
            realmTurn.GetRecords<ClanHunt>().Remove(hunt);
            return;
        }
        int ended = realmTurn.GetBossPeriod().Number - 1;
        foreach (var member in clan.GetMembers(realmTurn))
        {
            if (level > 0 && !member.Account.IsBot && member.Account.Hunter.Played == ended)
                member.Account.Hunter.AddChest(level);
            member.Refresh(RemoteEventName.clan_chest);
        }
    }
}

/// <param name="Number">The number of the period, counted from 0.</param>
sealed record ClanBossPeriod(int Number, ClanBossTemplate Boss, DateTimeOffset Start, DateTimeOffset End);
