namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>How much there is of each currency. One that is used up may be forgotten by one side only.</summary>
sealed class CurrencyConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> GetClientState(Player player) =>
        from currency in player.PlayerCurrencies.AllResources
        where currency.Count.Value != 0
        select $"{currency.Count.Value} {currency.Config.Id}";

    public IEnumerable<string> GetServerState(Account account) =>
        from record in account.Inventory
        where record is { Types: ItemType.COIN or ItemType.TOKEN_RARITY, Subtypes: not ItemType.SPELL, Count: not 0 }
        select $"{record.Count} {record.TemplateId}";
}
