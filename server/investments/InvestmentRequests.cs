namespace Korvo.LocalServer;

/// <summary>
/// Requests about investments. Each finished level gives a permanent bonus, which the player keeps when he leaves his
/// clan.
/// </summary>
static class InvestmentRequests
{
    /// <summary>Includes investments without a contribution, because the client has no list of its own.</summary>
    [View(RemoteEventName.player_clan_investment_list)]
    static ClanInvestmentsModel GetInvestments(Turn turn) =>
        new()
        {
            ClanInvestments =
            [
                .. turn.Config.ClanInvestmentTemplates.Select(investment =>
                    turn.Account.Investments.Find(own => own.TemplateId == investment.TemplateId)
                    ?? new() { TemplateId = investment.TemplateId }
                ),
            ],
        };

    [Request(RemoteEventName.other_player_clan_investment_list)]
    static ClanInvestmentsModel GetPlayerInvestments(Turn turn, OtherPlayerClanInvestmentsRequestModel request) =>
        new() { ClanInvestments = turn.ForPlayer(request.TargetId).Account.Investments };

    /// <summary>Pays for the next stages of the current level, or for the rest of it and more whole levels.</summary>
    [Request(RemoteEventName.clan_investment_donate, RepliesWithChanges = true, ChangesOtherPlayers = true)]
    static ClanInvestmentDonateCallbackModel Invest(Turn turn, StageInvestmentRequestDto request)
    {
        var investment = turn.Config.ClanInvestmentTemplates.Find(template =>
            template.TemplateId == request.TemplateId
        );
        turn.Require(investment != null && request.Value > 0 && Enum.IsDefined(request.Type));
        turn.Require(turn.Account.Meets(InvestmentRules.Requirement), "error_investment_closed");
        var own =
            turn.Account.Investments.Find(known => known.TemplateId == request.TemplateId)
            ?? new() { TemplateId = request.TemplateId };
        turn.Require(own.Level < investment.Levels.Count, "error_investment_finished");

        var level = investment.Levels[own.Level];
        bool paysWholeLevels = request.Type == ClanInvestmentDonationType.LEVEL;
        int left = paysWholeLevels ? investment.Levels.Count - own.Level : level.StagesCost.Count - own.Stage;
        turn.Require(request.Value <= left, "error_investment_too_much");

        long price;
        int finishedLevels;
        if (paysWholeLevels)
        {
            var furtherLevels = investment.Levels.Skip(own.Level + 1).Take(request.Value - 1);
            price = level.LevelCost - level.GetPaidAmount(own.Stage) + furtherLevels.Sum(next => next.LevelCost);
            finishedLevels = request.Value;
        }
        else
        {
            price = level.StagesCost.Skip(own.Stage).Take(request.Value).Sum();
            finishedLevels = request.Value == left ? 1 : 0;
        }

        var spent = turn.SetPurpose(investment.TemplateId).Pay(ItemType.COIN.Of("soft", price));
        if (!turn.Account.Investments.Contains(own))
            turn.Account.Investments.Add(own);
        own.Invested += price;
        own.Level += finishedLevels;
        own.Stage = finishedLevels > 0 ? 0 : own.Stage + request.Value;

        // Without a clan, nothing is sent, because it would reset the client's clan window.
        if (turn.FindClan() != null)
            turn.RefreshClan(RemoteEventName.clan_get_member_info);
        if (finishedLevels > 0)
            turn.Publish(new InvestmentUpgraded(own.TemplateId, own.Level));
        return new() { Investment = own, SpentItems = spent.WithPositiveCounts() };
    }
}

/// <summary>The player has finished one or more levels of an investment.</summary>
public sealed record InvestmentUpgraded(string Id, int Level) : DomainEvent;
