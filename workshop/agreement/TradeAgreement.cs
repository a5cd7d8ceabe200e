/*
 * Compares the open trades of buildings by id, building, amount and whether the price can still
 * change.
 */
namespace Korvo.Workshop;

using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Which buildings want to trade, and on what terms.</summary>
sealed class TradeAgreement : IAgreement
{
    /// <summary>
    /// A trade without a requested item counts as 0 things.
    /// </summary>
    public IEnumerable<string> Known(Player player) =>
        from house in player.Houses.AllHouses
        where house.IsHaveItemRequest
        select house.ItemRequestData into trade
        select Trade(trade.TargetId, trade.Uid, trade.RequestedItem?.BaseItemCount ?? 0, trade.IsCanChangePrice);

    /// <summary>
    /// Only trades aimed at a building count. The first entry of the request gives the amount, so
    /// there must be one, and the status Normal matches the client's changeable price.
    /// </summary>
    public IEnumerable<string> Real(Account account) =>
        from trade in account.Trades.Open
        where trade.TargetType == ItemRequestTargetType.build
        select Trade(trade.TargetId, trade.Uid, trade.Request[0].Value, trade.Status == CityRequestStatusType.Normal);

    static string Trade(string building, string uid, long count, bool isOpen) =>
        $"the wish {uid} of {building} for {count} things, {(isOpen ? "open to haggling" : "settled")}";
}
