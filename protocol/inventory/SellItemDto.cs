namespace Korvo.Game.DTO;

/// <summary>Sells items, runes or catalysts.</summary>
public sealed class SellItemDto : RemoteRequest
{
    public List<string> ItemsToSell = [];
}

/// <summary>Sells some of a resource.</summary>
public sealed class SellCurrencyDto : RemoteRequest
{
    public string CurrencyToSell;
    public int Count;
}
