namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the amount of each currency, except empty ones, which only one side may still
/// list.
/// </summary>
sealed class CurrencyConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        from currency in player.PlayerCurrencies.AllResources
        where currency.Count.Value != 0
        select $"{currency.Count.Value} {currency.Config.Id}";

    public IEnumerable<string> DescribeServerState(Account account) =>
        from record in account.Inventory
        where record is { Types: ItemType.COIN or ItemType.TOKEN_RARITY, Subtypes: not ItemType.SPELL, Count: not 0 }
        select $"{record.Count} {record.TemplateId}";
}
