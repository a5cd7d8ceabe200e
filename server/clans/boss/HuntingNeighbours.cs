namespace Korvo.LocalServer;

/// <summary>
/// Neighbours (bots) in a player's clan also fight its boss, each once in a period and at his own time. The battles are
/// simulated by the normal rules.
/// </summary>
static class HuntingNeighbours
{
    /// <summary>The maximum delay for a neighbour whose time has passed when the first player joins the clan.</summary>
    const int MostMinutesLate = 45;

    const int Boasts = 5;

    /// <summary>Schedules the fights of all neighbours in a clan, as soon as it has at least one player.</summary>
    [EventHandler]
    static void Expect(Turn turn, ClanJoined joined)
    {
        var members = turn.Clan()?.Turns(turn) ?? [];
        if (members.Exists(IsPerson))
            members.FindAll(member => !IsPerson(member)).ForEach(SetOut);
    }

    static bool IsPerson(Turn turn) => !turn.Account.IsBot;

    static void SetOut(Turn neighbour)
    {
        var visit = neighbour.BossVisit();
        var hour = HourOf(neighbour, neighbour.HasFoughtBoss() ? visit.End : visit.Start, visit);
        if (hour <= neighbour.Now)
            hour = neighbour.Now.AddMinutes(neighbour.Random.Next(1, MostMinutesLate));
        neighbour.Schedule(hour, Fight);
    }

    static DateTimeOffset HourOf(Turn neighbour, DateTimeOffset start, BossVisit visit) =>
        start + (visit.End - visit.Start) * (0.05 + neighbour.Account.Id * 37 % 90 / 100.0);

    [TimerHandler("neighbour_fights_clan_boss")]
    static void Fight(Turn turn)
    {
        if (turn.Clan()?.Turns(turn).Exists(IsPerson) != true)
            return;
        var visit = turn.BossVisit();
        turn.Schedule(HourOf(turn, NextStart(turn, visit), visit), Fight);
        if (turn.HasFoughtBoss())
            return;
        var hunter = turn.Account.Hunter;
        // After a long downtime, many periods are due. Past ones are not simulated: the neighbour repeats his last
        // result.
        if (turn.ServerNow < visit.End || hunter.LastWounds == null)
            hunter.LastWounds = PlayOut(turn, visit.Boss);
        int wounds = hunter.LastWounds.Value;
        hunter.Fought = visit.Number;
        turn.WoundBoss(wounds);
        if (wounds > 1 && turn.Clanmates().Any(mate => IsPerson(mate) && mate.IsAround()))
            Boast(turn, wounds, visit.Boss);
    }

    /// <summary>
    /// The start of the next period in which to fight. After a long downtime, all past periods but the last are
    /// skipped, because each of them would fill the same chest.
    /// </summary>
    static DateTimeOffset NextStart(Turn turn, BossVisit visit)
    {
        var present = turn.BossVisitAt(turn.ServerNow);
        var last = turn.BossVisitAt(present.Start.AddSeconds(-1));
        return last.Start > visit.End ? last.Start : visit.End;
    }

    static int PlayOut(Turn turn, ClanBossTemplate boss) =>
        new Battle(turn.Content.PlanOf(boss, turn.PartyOf(), "hunt", turn.Random.Next()), turn.Content.Rules.Battle)
            .PlayOut()
            .Wounds;

    /// <summary>Posts the neighbour's result in the clan's chat. Consecutive posts have different texts.</summary>
    static void Boast(Turn turn, int wounds, ClanBossTemplate boss) =>
        turn.SendMessage(
            turn.OwnClan().Channel,
            new()
            {
                Phrase = new()
                {
                    Key = $"clan_boss.boast_{turn.Hunt(turn.OwnClan()).Wounds.Count % Boasts + 1}",
                    Words = [wounds],
                    Names = [boss.Id + ".name"],
                },
            }
        );
}
