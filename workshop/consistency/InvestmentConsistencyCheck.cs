/*
 * Compares investments by id, level, stage and amount, with one formatter for both sides. The
 * client's figures come from a controller and not from the player, so the overload that takes the
 * pair does the work there.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Checks that client and server agree on how much the player has put into each investment.</summary>
sealed class InvestmentConsistencyCheck : IConsistencyCheck
{
    /// <summary>
    /// The interface requires this overload, but it has nothing to report. Without the overload
    /// below, the interface's default would call this one and the client side would be empty.
    /// </summary>
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair) =>
        pair.GetService<InvestmentsController>()
            .Investments.Where(investment => investment.TotalInvested > 0)
            .Select(investment =>
                DescribeInvestment(investment.Id, investment.Level, investment.CurrentStage, investment.TotalInvested)
            );

    public IEnumerable<string> DescribeServerState(Account account) =>
        account.Investments.Select(investment =>
            DescribeInvestment(investment.TemplateId, investment.Level, investment.Stage, investment.Invested)
        );

    /// <summary>
    /// Level 2, stage 3 and 500 invested read "at level 2.3 for 500".
    /// </summary>
    static string DescribeInvestment(string id, int level, int stage, long invested) =>
        $"{id} at level {level}.{stage} for {invested}";
}
