namespace Korvo.Tests.Shop;

using System.Globalization;

/// <summary>What goods cost at the moment, for tests that are not about their prices.</summary>
static class Goods
{
    public static long Price(string id) =>
        BuiltContent.Game.Rules.Shop.Goods.Find(good => good.Record.StoreKey == id).Record.Price[0].Value;

    /// <summary>As it stands on the button.</summary>
    public static string Tag(string id) => Price(id).ToString("N0", CultureInfo.InvariantCulture);
}
