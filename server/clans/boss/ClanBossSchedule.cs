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
            return new(Number: 0, Boss: new(), FirstPeriodStart, End: FirstPeriodStart.AddYears(1000)); // never ends

        // In each round, all bosses come once. All times are in seconds since the first period.
        long now = Math.Max((long)(time - FirstPeriodStart).TotalSeconds, 0);
        int roundLength = bosses.Sum(boss => boss.Seconds);
        long round = now / roundLength;
        long start = round * roundLength;
        int index = 0;
        while (now >= start + bosses[index].Seconds)
        {
            start += bosses[index].Seconds;
            index++;
        }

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

    /// <summary>Runs once for each period that has ended, also after a downtime.</summary>
    [TimerHandler("clan_boss_leaves")]
    static void EndPeriod(Turn realmTurn)
    {
        var newPeriod = realmTurn.GetBossPeriod();
        realmTurn.Schedule(newPeriod.End, EndPeriod);
        foreach (var hunt in realmTurn.GetRecords<ClanHunt>().GetAll())
            EndHunt(realmTurn, hunt, endedPeriod: newPeriod.Number - 1);
    }

    /// <summary>Gives the chest that a clan has filled to its players who were active in the period.</summary>
    static void EndHunt(Turn realmTurn, ClanHunt hunt, int endedPeriod)
    {
        int chestLevel = realmTurn.Content.Tables.ClanBoss.Chests.CountFilledChests(hunt.Total);
        hunt.Wounds = [];
        if (realmTurn.GetRecords<Clan>().Find(hunt.Id) is not { } clan)
        {
            realmTurn.GetRecords<ClanHunt>().Remove(hunt);
            return;
        }

        foreach (var member in clan.GetMembers(realmTurn))
        {
            bool wasActive = member.Account.ClanBoss.Played == endedPeriod;
            if (chestLevel > 0 && !member.Account.IsBot && wasActive)
                member.Account.ClanBoss.AddChest(chestLevel);
            member.Refresh(RemoteEventName.clan_chest);
        }
    }
}

/// <param name="Number">The number of the period, counted from 0.</param>
sealed record ClanBossPeriod(int Number, ClanBossTemplate Boss, DateTimeOffset Start, DateTimeOffset End);
