namespace Korvo.LocalServer;

/// <summary>
/// Neighbours (bots) in a player's clan also fight its boss, each once in a period and at his own time. The battles are
/// simulated by the normal rules.
/// </summary>
static class NeighbourBossBehaviour
{
    /// <summary>
    /// The maximum delay of a bot's fight, in minutes, if the bot's usual time has already passed when the first player
    /// joins the clan.
    /// </summary>
    const int MaxDelayMinutes = 45;

    const int BoastTextCount = 5;

    /// <summary>Schedules the fights of all bots in a clan, as soon as it has at least one player.</summary>
    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined)
    {
        var members = turn.FindClan()?.GetMembers(turn) ?? [];
        if (members.Exists(IsRealPlayer))
            members.FindAll(member => !IsRealPlayer(member)).ForEach(ScheduleFight);
    }

    static bool IsRealPlayer(Turn turn) => !turn.Account.IsBot;

    static void ScheduleFight(Turn neighbourTurn)
    {
        var period = neighbourTurn.GetBossPeriod();
        var time = GetFightTime(neighbourTurn, neighbourTurn.HasFoughtBoss() ? period.End : period.Start, period);
        if (time <= neighbourTurn.Now)
            time = neighbourTurn.Now.AddMinutes(neighbourTurn.Random.Next(1, MaxDelayMinutes));
        neighbourTurn.Schedule(time, FightBoss);
    }

    static DateTimeOffset GetFightTime(Turn neighbourTurn, DateTimeOffset start, ClanBossPeriod period) =>
        start + (period.End - period.Start) * (0.05 + neighbourTurn.Account.Id * 37 % 90 / 100.0);

    [TimerHandler("neighbour_fights_clan_boss")]
    static void FightBoss(Turn turn)
    {
        if (turn.FindClan()?.GetMembers(turn).Exists(IsRealPlayer) != true)
            return;
        var period = turn.GetBossPeriod();
        turn.Schedule(GetFightTime(turn, GetNextPeriodStart(turn, period), period), FightBoss);
        if (turn.HasFoughtBoss())
            return;
        var progress = turn.Account.Hunter;
        // After a long downtime, many periods are due. Past ones are not simulated: the bot repeats his last
        // result.
        if (turn.ServerNow < period.End || progress.LastWounds == null)
            progress.LastWounds = SimulateBattle(turn, period.Boss);
        int wounds = progress.LastWounds.Value;
        progress.Fought = period.Number;
        turn.RecordBossWounds(wounds);
        if (wounds > 1 && turn.GetClanMembers().Any(member => IsRealPlayer(member) && member.IsOnline()))
            PostBoast(turn, wounds, period.Boss);
    }

    /// <summary>
    /// The start of the next period in which to fight. After a long downtime, all past periods but the last are
    /// skipped, because each of them would fill the same chest.
    /// </summary>
    static DateTimeOffset GetNextPeriodStart(Turn turn, ClanBossPeriod period)
    {
        var currentPeriod = turn.GetBossPeriodAt(turn.ServerNow);
        var last = turn.GetBossPeriodAt(currentPeriod.Start.AddSeconds(-1));
        return last.Start > period.End ? last.Start : period.End;
    }

    static int SimulateBattle(Turn turn, ClanBossTemplate boss) =>
        new Battle(
            turn.Content.CreateBattlePlan(boss, turn.CreateParty(), "hunt", turn.Random.Next()),
            turn.Content.Tables.Battle
        )
            .RunToEnd()
            .BossWounds;

    /// <summary>Posts the bot's result in the clan's chat. Consecutive posts have different texts.</summary>
    static void PostBoast(Turn turn, int wounds, ClanBossTemplate boss) =>
        turn.SendMessage(
            turn.GetClan().Channel,
            new()
            {
                Phrase = new()
                {
                    Key = $"clan_boss.boast_{turn.GetOrCreateHunt(turn.GetClan()).Wounds.Count % BoastTextCount + 1}",
                    Words = [wounds],
                    Names = [boss.Id + ".name"],
                },
            }
        );
}
