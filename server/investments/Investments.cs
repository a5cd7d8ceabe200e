namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// The bonuses of investments. Each investment is one permanent modifier. Its value depends on the levels that the
/// player has finished, and on those that enough members of his clan have finished.
/// </summary>
static class Investments
{
    /// <summary>How many times the clan's bonus applies, by investment and level.</summary>
    [View(RemoteEventName.clan_investments_list)]
    static ClanInvestmentsListModel GetClanInvestments(Turn turn) =>
        new() { AllClanInvestments = CountClanBonuses(turn, turn.FindClan()) };

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) =>
        ApplyBonuses(turn, CountClanBonuses(turn, turn.FindClan()));

    [EventHandler]
    static void OnInvestmentUpgraded(Turn turn, InvestmentUpgraded upgraded)
    {
        ApplyBonuses(turn, CountClanBonuses(turn, turn.FindClan()));
        UpdateClanBonuses(turn, turn.FindClan());
    }

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined) => UpdateClanBonuses(turn, turn.FindClan());

    /// <summary>Removes the clan's bonuses from a player who leaves. He keeps the bonuses of his own levels.</summary>
    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left)
    {
        ApplyBonuses(turn, CountClanBonuses(turn, null));
        turn.Refresh(RemoteEventName.clan_investments_list);
        UpdateClanBonuses(turn, turn.GetRecords<Clan>().Find(left.Clan));
    }

    /// <summary>
    /// Updates the bonuses of all players in a clan. Bots are skipped, because bonuses have no effect on them.
    /// </summary>
    static void UpdateClanBonuses(Turn turn, Clan? clan)
    {
        if (clan == null)
            return;
        var counts = CountClanBonuses(turn, clan);
        foreach (var member in clan.GetMembers(turn).Where(member => !member.Account.IsBot))
        {
            ApplyBonuses(member, counts);
            member.Refresh(RemoteEventName.clan_investments_list);
        }
    }

    /// <summary>Returns every investment, because the client keeps the old counts of missing investments.</summary>
    static Dictionary<string, Dictionary<int, int>> CountClanBonuses(Turn turn, Clan? clan)
    {
        var members = clan?.GetMembers(turn) ?? [];
        int forOne = Math.Max(turn.Content.Tables.Investments.MembersForOne, 1);
        return turn.Config.ClanInvestmentTemplates.ToDictionary(
            investment => investment.TemplateId,
            investment =>
            {
                var finished = members.ConvertAll(member => GetLevel(member, investment));
                return investment
                    .Levels.Select(level =>
                        (level.Level, Times: finished.Count(reached => reached >= level.Level) / forOne)
                    )
                    .Where(level => level.Times > 0)
                    .ToDictionary(level => level.Level, level => level.Times);
            }
        );
    }

    static void ApplyBonuses(Turn turn, Dictionary<string, Dictionary<int, int>> clanBonuses)
    {
        foreach (var investment in turn.Config.ClanInvestmentTemplates)
        {
            var template = turn.Config.GetModifierConfig(investment.Levels[0].Modifier);
            turn.SetPermanentModifier(
                template,
                (GetLevel(turn, investment) + clanBonuses[investment.TemplateId].Values.Sum()) * template.MathValue
            );
        }
    }

    static int GetLevel(Turn turn, InvestmentConfig investment) =>
        turn.Account.Investments.Find(own => own.TemplateId == investment.TemplateId)?.Level ?? 0;

    /// <summary>Gives a bot investments that match its progress.</summary>
    /// <param name="strength">From 0 for a beginner to 1 for the most advanced bot.</param>
    public static void AddBotInvestments(this Turn turn, float strength)
    {
        var random = new Random(turn.Account.Id);
        foreach (var investment in turn.Config.ClanInvestmentTemplates)
        {
            int level = Math.Min(
                (int)((strength - random.NextSingle()) * investment.Levels.Count),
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
                        + investment.Levels[level].GetPaidAmount(stage),
                }
            );
        }
    }
}
