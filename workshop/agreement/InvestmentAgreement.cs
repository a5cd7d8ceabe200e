/*
 * Compares level, stage and total of each investment, with the client's side taken from its
 * controller and the server's from the account.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>What the player has put into each investment.</summary>
sealed class InvestmentAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    /// <summary>
    /// Investments with nothing put in are left out here. The server's side has no such filter, so
    /// each of its records must have a counterpart with a total above 0.
    /// </summary>
    public IEnumerable<string> Known(Pair pair) =>
        pair.Get<InvestmentsController>()
            .Investments.Where(investment => investment.TotalInvested > 0)
            .Select(investment =>
                Tell(investment.Id, investment.Level, investment.CurrentStage, investment.TotalInvested)
            );

    public IEnumerable<string> Real(Account account) =>
        account.Investments.Select(investment =>
            Tell(investment.TemplateId, investment.Level, investment.Stage, investment.Invested)
        );

    static string Tell(string id, int level, int stage, long invested) =>
        $"{id} at level {level}.{stage} for {invested}";
}
