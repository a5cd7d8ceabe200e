/*
 * Describes the open trade of each building by building, id, amount and whether the price can
 * change. The client walks the houses and the server filters its open trades, then both use the
 * same formatter.
 */
namespace Korvo.Workshop;

using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the trades of the buildings, and whether their price can still be negotiated.
/// </summary>
sealed class TradeConsistencyCheck : IConsistencyCheck
{
    /// <summary>
    /// Houses without a request are skipped before their data is read. A missing requested item
    /// counts as 0.
    /// </summary>
    public IEnumerable<string> DescribeClientState(Player player) =>
        from house in player.Houses.AllHouses
        where house.IsHaveItemRequest
        select house.ItemRequestData into trade
        select DescribeTrade(
            trade.TargetId,
            trade.Uid,
            trade.RequestedItem?.BaseItemCount ?? 0,
            trade.IsCanChangePrice
        );

    /// <summary>
    /// Trades with other kinds of target are left out, as the client query sees only houses. The
    /// first entry of the request supplies the amount, so there must be one.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        from trade in account.Trades.Open
        where trade.TargetType == ItemRequestTargetType.build
        select DescribeTrade(
            trade.TargetId,
            trade.Uid,
            trade.Request[0].Value,
            trade.Status == CityRequestStatusType.Normal
        );

    static string DescribeTrade(string building, string uid, long count, bool isOpen) =>
        $"the wish {uid} of {building} for {count} things, {(isOpen ? "open to haggling" : "settled")}";
}
