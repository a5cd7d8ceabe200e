namespace Korvo.LocalServer;

/// <summary>
/// Neighbours who share a clan with a player fight its boss too, each once in a visit and at an hour of his own: a real
/// battle, only that nobody watches it.
/// </summary>
static class HuntingNeighbours
{
    /// <summary>
    /// A neighbour whose hour had passed when the first player joined the clan fights at most so much later.
    /// </summary>
    const int MostMinutesLate = 45;

    const int Boasts = 5;

    /// <summary>
    /// Sets the neighbours' hours as soon as neighbours and players share a clan, whoever of them came last.
    /// </summary>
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
        // After months without the server nobody asks how each battle went: he does as well as at the last one.
        if (turn.ServerNow < visit.End || hunter.LastWounds == null)
            hunter.LastWounds = PlayOut(turn, visit.Boss);
        int wounds = hunter.LastWounds.Value;
        hunter.Fought = visit.Number;
        turn.WoundBoss(wounds);
        if (wounds > 1 && turn.Clanmates().Any(mate => IsPerson(mate) && mate.IsAround()))
            Boast(turn, wounds, visit.Boss);
    }

    /// <summary>
    /// After months without the server the last boss that has left fills the same chest as all before him, so they are
    /// passed over.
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

    /// <summary>Nobody says what the one before him has said.</summary>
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
