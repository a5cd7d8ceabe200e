namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>In the late game, one investment is far advanced, and another one has just begun.</summary>
sealed class InvestmentSeeder : ISeeder
{
    public int Order => 2;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        Invest(turn, "invest_wagons", ClanInvestmentDonationType.LEVEL, count: 3);
        Invest(turn, "invest_wagons", ClanInvestmentDonationType.STAGE, count: 2);
        Invest(turn, "invest_drill", ClanInvestmentDonationType.STAGE, count: 1);
    }

    /// <summary>Pays for whole levels of an investment, or for some stages of its next level.</summary>
    static void Invest(Turn turn, string id, ClanInvestmentDonationType type, int count) =>
        turn.ExecuteRequest(
            RemoteEventName.clan_investment_donate,
            new StageInvestmentRequestDto
            {
                TemplateId = id,
                Type = type,
                Value = count,
            }
        );
}
