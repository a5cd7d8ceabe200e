namespace Korvo.Game.DTO;

/// <summary>Sells items, runes or catalysts.</summary>
public sealed class SellItemDto : RemoteRequest
{
    public List<string> ItemsToSell = [];
}

/// <summary>Sells an amount of a resource.</summary>
public sealed class SellCurrencyDto : RemoteRequest
{
    /// <summary>The id of the inventory entry, not of the resource.</summary>
    public string CurrencyToSell;
    public int Count;
}
