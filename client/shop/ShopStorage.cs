namespace Korvo.Game.Shop;

using Korvo.Game.Player.Categories;

/// <summary>What the shop offers, and where it opens.</summary>
public sealed class ShopStorage
{
    public List<MainCategoryItem> MainCategories = [];
    public MainCategoryItem SelectedMainCategory;

    public MainCategoryItem GetMainCategory(string id) => MainCategories.Find(c => c.Config.ID == id);

    /// <summary>The selection stays as it is if there is no such category.</summary>
    public void TrySelectMainCategory(string id) => SelectedMainCategory = GetMainCategory(id) ?? SelectedMainCategory;
}
