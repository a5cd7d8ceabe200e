namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// What investments do for a player. Each is one modifier without an end. Its worth follows from the levels that he has
/// finished, and from those that many members of his clan have.
/// </summary>
static class Investments
{
    /// <summary>How often each level of each investment counts for the player's clan.</summary>
    [View(RemoteEventName.clan_investments_list)]
    static ClanInvestmentsListModel ShowClan(Turn turn) => new() { AllClanInvestments = Count(turn, turn.Clan()) };

    [EventHandler]
    static void CatchUp(Turn turn, PlayerArrived arrived) => Apply(turn, Count(turn, turn.Clan()));

    [EventHandler]
    static void Rise(Turn turn, InvestmentRaised raised)
    {
        Apply(turn, Count(turn, turn.Clan()));
        Share(turn, turn.Clan());
    }

    [EventHandler]
    static void Join(Turn turn, ClanJoined joined) => Share(turn, turn.Clan());

    /// <summary>
    /// Whoever leaves a clan loses its bonuses, but keeps those of the levels that he has finished himself.
    /// </summary>
    [EventHandler]
    static void Leave(Turn turn, ClanLeft left)
    {
        Apply(turn, Count(turn, null));
        turn.Refresh(RemoteEventName.clan_investments_list);
        Share(turn, turn.GetRecords<Clan>().Find(left.Clan));
    }

    /// <summary>
    /// Gives the members of a clan their bonuses. Neighbours get none, since they have nothing that these would change.
    /// </summary>
    static void Share(Turn turn, Clan? clan)
    {
        if (clan == null)
            return;
        var counts = Count(turn, clan);
        foreach (var member in clan.Turns(turn).Where(member => !member.Account.IsBot))
        {
            Apply(member, counts);
            member.Refresh(RemoteEventName.clan_investments_list);
        }
    }

    /// <summary>All investments are named, because the client keeps what it knows of the others.</summary>
    static Dictionary<string, Dictionary<int, int>> Count(Turn turn, Clan? clan)
    {
        var members = clan?.Turns(turn) ?? [];
        int forOne = Math.Max(turn.Content.Rules.Investments.MembersForOne, 1);
        return turn.Config.ClanInvestmentTemplates.ToDictionary(
            investment => investment.TemplateId,
            investment =>
            {
                var finished = members.ConvertAll(member => LevelOf(member, investment));
                return investment
                    .Levels.Select(level =>
                        (level.Level, Times: finished.Count(reached => reached >= level.Level) / forOne)
                    )
                    .Where(level => level.Times > 0)
                    .ToDictionary(level => level.Level, level => level.Times);
            }
        );
    }

    static void Apply(Turn turn, Dictionary<string, Dictionary<int, int>> clan)
    {
        foreach (var investment in turn.Config.ClanInvestmentTemplates)
        {
            var template = turn.Config.GetModifierConfig(investment.Levels[0].Modifier);
            turn.SetPermanentModifier(
                template,
                (LevelOf(turn, investment) + clan[investment.TemplateId].Values.Sum()) * template.MathValue
            );
        }
    }

    static int LevelOf(Turn turn, InvestmentConfig investment) =>
        turn.Account.Investments.Find(own => own.TemplateId == investment.TemplateId)?.Level ?? 0;

    /// <summary>
    /// Gives a bot the investments of somebody who has come so far: 0 is a beginner, 1 the one furthest ahead.
    /// </summary>
    public static void FurnishInvestments(this Turn turn, float progress)
    {
        var random = new Random(turn.Account.Id);
        foreach (var investment in turn.Config.ClanInvestmentTemplates)
        {
            int level = Math.Min(
                (int)((progress - random.NextSingle()) * investment.Levels.Count),
                investment.Levels.Count - 1
            );
            if (level <= 0)
                continue;
            int stage = random.Next(investment.Levels[level].StagesCost.Count);
            turn.Account.Investments.Add(
                new()
                {
                    TemplateId = investment.TemplateId,
                    Level = level,
                    Stage = stage,
                    Invested =
                        investment.Levels.Take(level).Sum(done => done.LevelCost)
                        + investment.Levels[level].Paid(stage),
                }
            );
        }
    }
}
