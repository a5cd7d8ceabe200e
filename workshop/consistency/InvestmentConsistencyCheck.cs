namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Compares how much the player has put into each investment.</summary>
sealed class InvestmentConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> GetClientState(Player player) => [];

    public IEnumerable<string> GetClientState(ClientServerPair pair) =>
        pair.Get<InvestmentsController>()
            .Investments.Where(investment => investment.TotalInvested > 0)
            .Select(investment =>
                Describe(investment.Id, investment.Level, investment.CurrentStage, investment.TotalInvested)
            );

    public IEnumerable<string> GetServerState(Account account) =>
        account.Investments.Select(investment =>
            Describe(investment.TemplateId, investment.Level, investment.Stage, investment.Invested)
        );

    static string Describe(string id, int level, int stage, long invested) =>
        $"{id} at level {level}.{stage} for {invested}";
}
