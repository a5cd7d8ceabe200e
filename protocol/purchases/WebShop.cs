namespace Korvo.Payment;

/// <summary>A request to the web shop, over HTTP. The token identifies the player, and his purchase if any.</summary>
public sealed class WebShopRequest
{
    public string Token;
    public string ProjectId;

    /// <summary>The length and the start of the requested part of the catalogue.</summary>
    public int Limit,
        Offset;
    public string Locale;
    public string Country;

    /// <summary>The product of a new order.</summary>
    public string Sku;

    /// <summary>The order whose state is requested.</summary>
    public int OrderId;
}

public sealed class WebShopCatalogue
{
    public List<WebShopItem> Items = [];
}

/// <summary>An item in the catalogue. Without a price, the player cannot buy it.</summary>
public sealed class WebShopItem
{
    public string Sku;
    public string Name;
    public string Description;
    public WebShopPrice Price;
}

public sealed class WebShopPrice
{
    /// <summary>The price as text, formatted for the player.</summary>
    public string Amount;
    public decimal Value;
    public string Currency;
}

/// <summary>An order and its current state.</summary>
public sealed class WebShopOrder
{
    public int Id;

    /// <summary>The address of the page where the player pays. Only set in the reply to a new order.</summary>
    public string Page;
    public WebShopOrderStatus Status;
}

public enum WebShopOrderStatus
{
    Open,
    Paid,

    /// <summary>The player has cancelled the payment, or has closed the page.</summary>
    Closed,

    /// <summary>The page was not opened in time.</summary>
    Unseen,
}

/// <summary>The reason for which the web shop has refused a request.</summary>
public sealed class WebShopError
{
    public string Type;

    /// <summary>The error code of the payment service; null for errors of the game.</summary>
    public string Code;
    public string Message;

    public override string ToString() => Code == null ? Message : $"({Code}) {Message}";
}
