/*
 * Fills a main tab with shop sub-categories, which keep special offers apart, and leaves the
 * sorting of items into sub-categories to the base class.
 */
namespace Korvo.Game.Player.Categories;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>A tab of the shop.</summary>
public sealed class ShopMainCategoryItem(string id, DynamicConfig dynamicConfig, CategoryFactory categoryFactory)
    : MainCategoryItem(id, dynamicConfig, categoryFactory)
{
    /// <summary>
    /// The base constructor may already call this, so it uses the base field, which is set by then.
    /// </summary>
    public override SubCategoryItem CreateSubCategory(string subCategoryId) =>
        (SubCategoryItem)_categoryFactory.CreateShopCategory(isMain: false, subCategoryId);

    public sealed class ShopMainCategoryFactory : Factory<string, ShopMainCategoryItem>;
}
