namespace Korvo.Game.Shop;

using Korvo.Game.Player.Categories;
using Korvo.Game.Shop.Items;

/// <summary>What the shop offers, and where it opens.</summary>
public sealed class ShopStorage
{
    public List<MainCategoryItem> MainCategories = [];
    public MainCategoryItem SelectedMainCategory;
    public List<OfferStorePurchaseItem> Offers = [];
    public List<DoubleOfferItem> DoubleOffers = [];
    public List<BasePurchaseItem> Items = [];
    /// <summary>What is sold for the game's own currencies, by its key in the store.</summary>
    public Dictionary<string, BasePurchaseItem> InternalItems { get; } = [];

    public MainCategoryItem GetMainCategory(string id) => MainCategories.Find(c => c.Config.ID == id);

    /// <summary>The selection stays as it is if there is no such category.</summary>
    public void TrySelectMainCategory(string id) => SelectedMainCategory = GetMainCategory(id) ?? SelectedMainCategory;

    public bool TryGetByProductId(string productId, out BasePurchaseItem item) => (item = Items.Find(entry => entry.ItemId == productId)) != null;
}
