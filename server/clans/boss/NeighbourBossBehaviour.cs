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

    /// <summary>Schedules the next fight of a bot, instead of one that may already be scheduled.</summary>
    static void ScheduleFight(Turn neighbourTurn)
    {
        var period = neighbourTurn.GetBossPeriod();
        var nextStart = neighbourTurn.HasFoughtBoss() ? period.End : period.Start;
        var time = nextStart + GetUsualDelay(neighbourTurn, period);
        bool hasPassed = time <= neighbourTurn.Now;
        if (hasPassed)
            time = neighbourTurn.Now.AddMinutes(neighbourTurn.Random.Next(1, MaxDelayMinutes));
        neighbourTurn.Schedule(time, FightBoss);
    }

    /// <summary>How long after the start of a period this bot fights. Each has his own time.</summary>
    static TimeSpan GetUsualDelay(Turn neighbourTurn, ClanBossPeriod period) =>
        (period.End - period.Start) * (0.05 + neighbourTurn.Account.Id * 37 % 90 / 100.0);

    [TimerHandler("neighbour_fights_clan_boss")]
    static void FightBoss(Turn turn)
    {
        bool hasRealPlayers = turn.FindClan()?.GetMembers(turn).Exists(IsRealPlayer) == true;
        if (!hasRealPlayers)
            return; // OnClanJoined sets this timer again

        var period = turn.GetBossPeriod();
        turn.Schedule(GetNextPeriodStart(turn, period) + GetUsualDelay(turn, period), FightBoss);
        if (turn.HasFoughtBoss())
            return;

        // After a downtime, this also runs for periods that have ended meanwhile. Their battles are not simulated: the
        // bot repeats his last result.
        var progress = turn.Account.ClanBoss;
        bool hasPeriodEnded = turn.ServerNow >= period.End;
        if (!hasPeriodEnded || progress.LastWounds == null)
            progress.LastWounds = SimulateBattle(turn, period.Boss);

        int wounds = progress.LastWounds.Value;
        progress.Fought = period.Number;
        turn.RecordBossWounds(wounds);

        bool isWorthABoast = wounds > 1;
        if (isWorthABoast && turn.GetClanMembers().Any(member => IsRealPlayer(member) && member.IsOnline()))
            PostBoast(turn, wounds, period.Boss);
    }

    /// <summary>
    /// The start of the next period in which to fight. After a long downtime, the periods between this one and the last
    /// past one are skipped: no player was active in them, so nobody would get their chests.
    /// </summary>
    static DateTimeOffset GetNextPeriodStart(Turn turn, ClanBossPeriod period)
    {
        var currentPeriod = turn.GetBossPeriodAt(turn.ServerNow);
        var lastPastPeriod = turn.GetBossPeriodAt(currentPeriod.Start.AddSeconds(-1));
        bool skipsPeriods = lastPastPeriod.Start > period.End;
        return skipsPeriods ? lastPastPeriod.Start : period.End;
    }

    static int SimulateBattle(Turn turn, ClanBossTemplate boss)
    {
        var plan = turn.Content.CreateBattlePlan(boss, turn.CreateParty(), id: "hunt", turn.Random.Next());
        return new Battle(plan, turn.Content.Tables.Battle).RunToEnd().BossWounds;
    }

    /// <summary>Posts the bot's result in the clan's chat. Consecutive posts have different texts.</summary>
    static void PostBoast(Turn turn, int wounds, ClanBossTemplate boss)
    {
        int membersWhoFought = turn.GetOrCreateHunt(turn.GetClan()).Wounds.Count;
        var phrase = new Phrase
        {
            Key = $"clan_boss.boast_{membersWhoFought % BoastTextCount + 1}",
            Words = [wounds],
            Names = [boss.Id + ".name"],
        };
        turn.SendMessage(turn.GetClan().Channel, new() { Phrase = phrase });
    }
}
