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
        Invest(turn, "invest_wagons", ClanInvestmentDonationType.LEVEL, 3);
        Invest(turn, "invest_wagons", ClanInvestmentDonationType.STAGE, 2);
        Invest(turn, "invest_drill", ClanInvestmentDonationType.STAGE, 1);
    }

    static void Invest(Turn turn, string id, ClanInvestmentDonationType type, int value) =>
        turn.ExecuteRequest(
            RemoteEventName.clan_investment_donate,
            new StageInvestmentRequestDto
            {
                TemplateId = id,
                Type = type,
                Value = value,
            }
        );
}
