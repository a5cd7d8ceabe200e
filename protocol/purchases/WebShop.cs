namespace Korvo.Payment;

/// <summary>
/// What the game asks of the web shop, over HTTP. The token says for whom, and for which purchase if it is for one.
/// </summary>
public sealed class WebShopRequest
{
    public string Token;
    public string ProjectId;

    /// <summary>Which part of the catalogue is asked for.</summary>
    public int Limit,
        Offset;
    public string Locale;
    public string Country;

    /// <summary>What a new order is for.</summary>
    public string Sku;

    /// <summary>The order whose state is asked for.</summary>
    public int OrderId;
}

public sealed class WebShopCatalogue
{
    public List<WebShopItem> Items = [];
}

/// <summary>Something that the web shop sells. One without a price is not for sale here.</summary>
public sealed class WebShopItem
{
    public string Sku;
    public string Name;
    public string Description;
    public WebShopPrice Price;
}

public sealed class WebShopPrice
{
    /// <summary>As it is to be shown.</summary>
    public string Amount;
    public decimal Value;
    public string Currency;
}

/// <summary>An order, from its making to its end.</summary>
public sealed class WebShopOrder
{
    public int Id;

    /// <summary>Where the player pays.</summary>
    public string Page;
    public WebShopOrderStatus Status;
}

public enum WebShopOrderStatus
{
    Open,
    Paid,

    /// <summary>The player has said no, or closed the page.</summary>
    Closed,

    /// <summary>Nobody has ever opened the page.</summary>
    Unseen,
}

/// <summary>Why the web shop does not do something.</summary>
public sealed class WebShopError
{
    public string Type;

    /// <summary>The payment service's own; null if the game says what is wrong.</summary>
    public string Code;
    public string Message;

    public override string ToString() => Code == null ? Message : $"({Code}) {Message}";
}
