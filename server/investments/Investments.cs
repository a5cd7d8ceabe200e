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
        var clan = turn.FindClan();
        ApplyBonuses(turn, CountClanBonuses(turn, clan)); // also without a clan
        UpdateClanBonuses(turn, clan);
    }

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined) => UpdateClanBonuses(turn, turn.FindClan());

    /// <summary>Removes the clan's bonuses from a player who leaves. He keeps the bonuses of his own levels.</summary>
    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left)
    {
        ApplyBonuses(turn, CountClanBonuses(turn, clan: null));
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

    /// <summary>
    /// How many times the clan's bonus applies, by investment and level: if it takes three members to get it once,
    /// seven members get it twice. Contains every investment, because the client keeps the old counts of missing ones.
    /// </summary>
    static Dictionary<string, Dictionary<int, int>> CountClanBonuses(Turn turn, Clan? clan)
    {
        var members = clan?.GetMembers(turn) ?? [];
        int membersPerBonus = Math.Max(turn.Content.Tables.Investments.MembersForOne, 1);
        return turn.Config.ClanInvestmentTemplates.ToDictionary(
            investment => investment.TemplateId,
            investment =>
            {
                var memberLevels = members.ConvertAll(member => GetLevel(member, investment));
                var bonusCounts = new Dictionary<int, int>();
                foreach (var level in investment.Levels)
                {
                    int finishedCount = memberLevels.Count(reached => reached >= level.Level);
                    if (finishedCount >= membersPerBonus)
                        bonusCounts.Add(level.Level, finishedCount / membersPerBonus);
                }
                return bonusCounts;
            }
        );
    }

    /// <param name="clanBonuses">See <see cref="CountClanBonuses"/>.</param>
    static void ApplyBonuses(Turn turn, Dictionary<string, Dictionary<int, int>> clanBonuses)
    {
        foreach (var investment in turn.Config.ClanInvestmentTemplates)
        {
            // All levels have the same modifier. Each finished level adds its value once, and so does each clan bonus.
            var template = turn.Config.GetModifierConfig(investment.Levels[0].Modifier);
            int bonusCount = GetLevel(turn, investment) + clanBonuses[investment.TemplateId].Values.Sum();
            turn.SetPermanentModifier(template, bonusCount * template.MathValue);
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
            // Often negative for a weak bot, which then has not invested anything.
            float progress = strength - random.NextSingle();
            int maxLevel = investment.Levels.Count - 1; // There is always a next level, of which some stages are paid.
            int level = Math.Min((int)(progress * investment.Levels.Count), maxLevel);
            if (level <= 0)
                continue;

            int stage = random.Next(investment.Levels[level].StagesCost.Count);
            long paidForLevels = investment.Levels.Take(level).Sum(done => done.LevelCost);
            turn.Account.Investments.Add(
                new()
                {
                    TemplateId = investment.TemplateId,
                    Level = level,
                    Stage = stage,
                    Invested = paidForLevels + investment.Levels[level].GetPaidAmount(stage),
                }
            );
        }
    }
}
