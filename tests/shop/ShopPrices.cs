namespace Korvo.Tests.Shop;

using System.Globalization;

/// <summary>The current prices of goods, for tests that are not about the prices.</summary>
static class ShopPrices
{
    public static long GetPrice(string id) =>
        BuiltContent.Game.Tables.Shop.Goods.Find(good => good.Record.StoreKey == id).Record.Price[0].Value;

    /// <summary>The price as it is written on the button.</summary>
    public static string GetPriceText(string id) => GetPrice(id).ToString("N0", CultureInfo.InvariantCulture);
}
