namespace Korvo.Payment;

using Korvo.Core;

/// <summary>A product of a payment service, with the price and the texts from this service.</summary>
public class VantorProduct
{
    /// <summary>The id of the product. The server's record contains the same id as one of its keys.</summary>
    public string Id { get; set; }
    public string LocalTitle { get; set; }
    public string LocalDescription { get; set; }
    public decimal PriceDecimal { get; set; }
    public string Price { get; set; }
    public string Currency { get; set; }

    [Unused]
    public string Uuid { get; set; }

    [Unused]
    public bool IsOffer { get; set; }
}

/// <summary>A product of an app store.</summary>
[Unused]
public sealed class VantorProductStore : VantorProduct
{
    public StoreProduct StoreProd { get; private init; }

    public static implicit operator VantorProductStore(StoreProduct product) =>
        new()
        {
            StoreProd = product,
            Id = product.StoreSpecificId,
            LocalTitle = product.Title,
            LocalDescription = product.Description,
            PriceDecimal = product.Price,
            Price = string.Format(Localization.Culture, "{0} {1}", product.Price, product.CurrencyCode),
            Currency = product.CurrencyCode,
        };
}

/// <summary>A product of the web shop.</summary>
public sealed class VantorProductXSolla : VantorProduct
{
    public WebShopItem XsollaProd { get; private init; }

    public static implicit operator VantorProductXSolla(WebShopItem item) =>
        new()
        {
            XsollaProd = item,
            Id = item.Sku,
            LocalTitle = item.Name,
            LocalDescription = item.Description,
            PriceDecimal = item.Price?.Value ?? 0,
            Price = item.Price == null ? "0" : $"{item.Price.Amount} {item.Price.Currency}",
            Currency = item.Price?.Currency ?? "",
        };
}

/// <summary>A product whose price comes from the server.</summary>
public sealed class VantorProductWindows : VantorProduct;
